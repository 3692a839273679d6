import { StyleSheet, View } from 'react-native';
import { toggleAutoTrackingController } from '../autotracking/autoTrackingToggle';
import { AutoTrackingState } from '../database/schemas/appInstallation';
import { doesReviewedOrPendingItemsExist } from '../edits/tripReview';
import { donePicture, trackingOffPicture, trackingPausedPicture } from '../images/pictures';
import { hindrancePicture } from '../images/setupPictures';
import { navigate } from '../navigation/navigation';
import { RouteNames } from '../navigation/routeNames';
import { logButtonPressedEvent } from '../telemetry/analytics';
import { TrackingHealthIndicatorContainer } from '../trackingHealth/TrackingHealthIndicatorContainer';
import { useTrackingHealthProblem } from '../trackingHealth/useTrackingHealthProblem';
import { EmptyScreen } from '../ui/EmptyScreen';
import type { Drawing } from '../ui/Picture';
import { getHomeTripInboxEmptyStateCardString } from '../ui/tripTexts';
import { useAutoTrackingState } from '../ui/useRecords';
import { useSingleRun } from '../ui/useSingleRun';

interface HomeScreenProps {
  navigation: { addListener(event: 'focus', listener: () => void): () => void };
}

type EmptyInboxMode = 'tracking-off' | 'tracking-paused' | 'almost-ready' | 'ready' | 'inbox-zero';

const PICTURES: Record<EmptyInboxMode, Drawing> = {
  'tracking-off': trackingOffPicture,
  'tracking-paused': trackingPausedPicture,
  'almost-ready': hindrancePicture,
  ready: donePicture,
  'inbox-zero': donePicture,
};

/** The inbox, in which new trips wait for a review. */
export function HomeScreen({ navigation }: HomeScreenProps) {
  const { autoTrackingState } = useAutoTrackingState();
  const hasProblem = useTrackingHealthProblem(navigation, autoTrackingState);
  const { run: switchOn } = useSingleRun(() => toggleAutoTrackingController(false));
  const mode = getMode(autoTrackingState, hasProblem);
  const actions: Partial<Record<EmptyInboxMode, () => void>> = {
    'tracking-off': switchOn,
    'almost-ready'() {
      logButtonPressedEvent('almost_ready_cta', 'home');
      navigate(RouteNames.TrackingHealthConfiguration);
    },
  };
  const getText = (part: string) => getHomeTripInboxEmptyStateCardString(mode, part);
  return (
    <View style={styles.screen}>
      <TrackingHealthIndicatorContainer
        navigation={navigation}
        // The picture below it says the rest.
        compactMode
        isEligable={autoTrackingState === AutoTrackingState.ON}
        context="home"
      />
      <EmptyScreen
        image={PICTURES[mode]}
        headline={getText('heading') ?? ''}
        description={getText('body')}
        actionText={getText('button')}
        onActionPress={actions[mode]}
      />
    </View>
  );
}

function getMode(autoTrackingState: string, hasProblem: boolean): EmptyInboxMode {
  if (autoTrackingState === AutoTrackingState.OFF) {
    return 'tracking-off';
  }
  if (autoTrackingState === AutoTrackingState.PAUSED) {
    return 'tracking-paused';
  }
  if (hasProblem) {
    return 'almost-ready';
  }
  return doesReviewedOrPendingItemsExist() ? 'inbox-zero' : 'ready';
}

const styles = StyleSheet.create({ screen: { flex: 1 } });
