import { useEffect, useState } from 'react';
import { Animated, Easing, StyleSheet, View } from 'react-native';
import Svg from 'react-native-svg';
import { Car, CheckMark, SCENE, Scenery, Sun, Tree } from '../images/scenery';
import { motion } from '../platform/motion';

const DRIVE_MILLIS = 1100;
const VIEW_BOX = `0 0 ${SCENE.width} ${SCENE.height}`;

/** A car drives in from the left, and a check mark appears above it. Played once. */
export function ArrivalAnimation() {
  const [progress] = useState(() => new Animated.Value(motion().isReduced() ? 1 : 0));
  useEffect(() => {
    const drive = Animated.timing(progress, {
      toValue: 1,
      duration: DRIVE_MILLIS,
      easing: Easing.out(Easing.cubic),
      useNativeDriver: true,
    });
    drive.start();
    return () => drive.stop();
  }, [progress]);

  const translateX = progress.interpolate({ inputRange: [0, 0.8, 1], outputRange: [-260, 0, 0] });
  const opacity = progress.interpolate({ inputRange: [0, 0.85, 1], outputRange: [0, 0, 1] });
  return (
    <View style={styles.scene} aria-hidden>
      <Svg style={[styles.layer]} viewBox={VIEW_BOX}>
        <Scenery>
          <Sun x={250} y={48} />
          <Tree x={70} y={166} />
        </Scenery>
      </Svg>
      <Animated.View style={[styles.layer, { transform: [{ translateX }] }]}>
        <Svg width="100%" height="100%" viewBox={VIEW_BOX}>
          <Car x={160} y={184} scale={1.2} />
        </Svg>
      </Animated.View>
      <Animated.View style={[styles.layer, { opacity }]}>
        <Svg width="100%" height="100%" viewBox={VIEW_BOX}>
          <CheckMark x={160} y={104} scale={1.2} />
        </Svg>
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  scene: { width: '100%', aspectRatio: SCENE.width / SCENE.height, overflow: 'hidden', borderRadius: 16 },
  layer: { ...StyleSheet.absoluteFill, width: '100%', height: '100%' },
});
