import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import Svg, { Circle, Path } from 'react-native-svg';
import { getTextFactor } from '../../ui/fontScaling';

/**
 * Hills as wide as the screen, with a road in the middle that keeps its shape. In a low window, such as on a laptop,
 * the picture shrinks to make room for the buttons.
 */
export function Landscape({ children }: { children: ReactNode }) {
  const { height } = useWindowDimensions();
  return (
    // Shrinks when the user enlarges the texts, so that the buttons stay visible.
    <View style={[styles.landscape, { maxHeight: Math.min(320, 0.36 * height) / getTextFactor() }]}>
      <View style={styles.layer} aria-hidden>
        <Svg style={[styles.layer]} viewBox="0 0 390 320" preserveAspectRatio="none">
          {HILLS.map(({ color, path }) => (
            <Path key={color} d={path} fill={color} />
          ))}
        </Svg>
        <Svg style={[styles.layer]} viewBox="0 0 390 320" preserveAspectRatio="xMidYMax meet">
          <Path d={ROAD} fill="#fff" />
          <Path d={LANE_MARK} fill="none" stroke="#8FD3BA" strokeWidth={2.5} strokeDasharray="9 8" />
          <Path d={PIN} fill="#003328" />
          <Circle cx={226} cy={126} r={8.5} fill="#5fe0b0" />
        </Svg>
      </View>
      {children}
    </View>
  );
}

/** From the farthest to the nearest. */
const HILLS = [
  { color: '#CFEBE0', path: 'M0 150C60 96 120 98 180 134c50-44 130-52 210-6v192H0z' },
  { color: '#8FD3BA', path: 'M0 196c70-40 150-46 220-12 60-30 110-28 170-10v146H0z' },
  { color: '#008568', path: 'M0 236c90-34 190-30 260-8 50-14 90-12 130-4v96H0z' },
  { color: '#003328', path: 'M0 292c80-30 200-36 390-12v40H0z' },
];
const ROAD =
  'M118 321C150 282 262 284 258 252 254 226 150 236 152 208c2-22 66-18 72-40h5c0 26-56 24-56 42 2 20 126 8 130 44 4 34-60 40-78 67z';
const LANE_MARK = 'M172 322c24-32 108-34 108-70 0-30-118-20-118-44';
const PIN = 'M226 103a23 23 0 0 1 23 23c0 15-13 25-23 42-10-17-23-27-23-42a23 23 0 0 1 23-23z';

const styles = StyleSheet.create({
  // Takes all spare height, so that the texts above it don't spread out.
  landscape: { flexGrow: 1000, flexBasis: 64 },
  layer: { position: 'absolute', width: '100%', height: '100%' },
});
