import { View } from 'react-native';

interface HitAreaProps {
  vertical: number;
  horizontal?: number;
  /** 0 for a control at the right edge of the window: what lies beyond it lets the screen slide sideways. */
  right?: number;
}

/** Put into a small control it takes presses beyond the control's edges, which browsers know no setting for. */
export function HitArea({ vertical, horizontal = vertical, right = horizontal }: HitAreaProps) {
  return (
    <View
      aria-hidden
      style={{ position: 'absolute', top: -vertical, bottom: -vertical, left: -horizontal, right: -right }}
    />
  );
}
