import { AnimatedCarStyle } from '../ui/componentStyles';
import { DrivingScene } from './DrivingScene';
import { Car } from './scenery';

interface AnimatedCarProps {
  isPlaying: boolean;
  /** Leaves the road empty. */
  isGone?: boolean;
}

/** For work that takes a while. */
export function AnimatedCar({ isPlaying, isGone }: AnimatedCarProps) {
  return (
    <DrivingScene aspectRatio={AnimatedCarStyle.aspectRatio} isPlaying={isPlaying} style={{ width: '100%' }}>
      {!isGone && <Car x={200} y={186} />}
    </DrivingScene>
  );
}
