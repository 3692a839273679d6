import type { TextStyle } from 'react-native';

/** In points, like every size here. */
export const Spacing = {
  s01: 2,
  s02: 4,
  s03: 8,
  s04: 12,
  s05: 16,
  s06: 24,
  s07: 32,
  s08: 40,
  s09: 48,
  s10: 56,
} as const;

export const CornerRadius = { small: 4, default: 8, large: 12, xlarge: 16, pill: 50 } as const;

export const Font = {
  headline3: { fontFamily: 'OpenSans', fontWeight: '600', fontSize: 24 },
  headline5: { fontFamily: 'OpenSans', fontWeight: '600', fontSize: 17 },
  body: { fontFamily: 'OpenSans', fontWeight: 'normal', fontSize: 14 },
  bodyEmphasis: { fontFamily: 'OpenSans', fontWeight: '600', fontSize: 14 },
  caption: { fontFamily: 'OpenSans', fontWeight: 'normal', fontSize: 12 },
  displayTitle: { fontFamily: 'PlayfairDisplay-Bold', fontWeight: '700', fontSize: 40 },
} as const satisfies Record<string, TextStyle>;
