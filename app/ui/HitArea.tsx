import { View } from 'react-native';

/** Put into a small control it takes presses beyond the control's edges, which browsers know no setting for. */
export function HitArea({ vertical, horizontal = vertical }: { vertical: number; horizontal?: number }) {
  return (
    <View
      aria-hidden
      style={{ position: 'absolute', top: -vertical, bottom: -vertical, left: -horizontal, right: -horizontal }}
    />
  );
}
