import { AnimatedCarStyle } from '../ui/componentStyles';
import { DrivingScene } from './DrivingScene';
import { Car } from './scenery';

/** For work that takes a while. */
export function AnimatedCar({ isPlaying }: { isPlaying: boolean }) {
  return (
    <DrivingScene aspectRatio={AnimatedCarStyle.aspectRatio} isPlaying={isPlaying} style={{ width: '100%' }}>
      <Car x={200} y={186} />
    </DrivingScene>
  );
}
