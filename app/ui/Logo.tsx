import Svg, { Circle, Path, Rect } from 'react-native-svg';

/** A road in the shape of a J that leads to its destination. `assets/logo.svg` is the same drawing. */
export function Logo({ size }: { size: number }) {
  return (
    <Svg width={size} height={size} viewBox="0 0 64 64" aria-hidden>
      <Rect width={64} height={64} rx={15} fill="#003328" />
      <Path d="M40 30v9a12 12 0 0 1-24 0" fill="none" stroke="#fff" strokeWidth={9.5} strokeLinecap="round" />
      <Path d={PIN} fill="none" stroke="#003328" strokeWidth={4} strokeLinejoin="round" />
      <Path d={PIN} fill="#5fe0b0" />
      <Circle cx={40} cy={19.5} r={4.4} fill="#003328" />
    </Svg>
  );
}

const PIN =
  'M40 8a11.5 11.5 0 0 1 11.5 11.5c0 7.13-6.33 12.65-11.5 18.63-5.17-5.98-11.5-11.5-11.5-18.63a11.5 11.5 0 0 1 11.5-11.5z';
