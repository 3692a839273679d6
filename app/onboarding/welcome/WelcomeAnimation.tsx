import { StyleSheet } from 'react-native';
import { Path } from 'react-native-svg';
import { DrivingScene } from '../../images/DrivingScene';
import { Car, CheckMark, Phone, PictureColor, Pin, Sun } from '../../images/scenery';
import { CornerRadius, Spacing } from '../../ui/sizes';

const ASPECT_RATIO = 0.85;

/** Shows a phone that writes the log while its owner drives. */
export function WelcomeAnimation({ maxWidth, maxHeight }: { maxWidth: number; maxHeight: number }) {
  const width = Math.min(maxWidth, maxHeight * ASPECT_RATIO);
  return (
    <DrivingScene aspectRatio={ASPECT_RATIO} isPlaying style={[styles.scene, { width }]}>
      <Sun x={318} y={-196} scale={1.6} />
      <Phone x={200} y={112} scale={2.4}>
        <Path
          d="M-16 40c-6-18 34-12 30-28-4-14-32-8-26-24"
          fill="none"
          stroke={PictureColor.middle}
          strokeWidth={5}
          strokeLinecap="round"
        />
        <Pin x={-12} y={-12} scale={0.6} />
      </Phone>
      <CheckMark x={274} y={-100} scale={1.5} />
      <Car x={200} y={188} scale={1.3} />
    </DrivingScene>
  );
}

const styles = StyleSheet.create({
  scene: { alignSelf: 'center', marginTop: Spacing.s05, borderRadius: CornerRadius.xlarge },
});
