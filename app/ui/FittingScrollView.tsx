import type { ReactNode } from 'react';
import { ScrollView, useWindowDimensions } from 'react-native';

/** As high as its content, up to a share of the window; then it scrolls. For what lies over a screen. */
export function FittingScrollView({ share, children }: { share: number; children: ReactNode }) {
  const { height } = useWindowDimensions();
  return (
    <ScrollView keyboardShouldPersistTaps="handled" style={{ flexGrow: 0, flexShrink: 0, maxHeight: share * height }}>
      {children}
    </ScrollView>
  );
}
