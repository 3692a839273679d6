import { type FlexStyle, StyleSheet, View } from 'react-native';
import type { UserOnboardingStepRecord } from '../database/schemas/userOnboardingStep';
import { userOnboardingStepsCount, userOnboardingStepsFinishedPercent } from '../edits/userOnboardingSteps';
import { t } from '../localization/translations';
import { PercentProgressIndicator } from '../ui/SegmentedBar';
import { Spacing } from '../ui/sizes';
import { Text } from '../ui/Text';

interface UserOnboardingStepsStatusProps {
  steps: readonly UserOnboardingStepRecord[];
  justifyContent?: FlexStyle['justifyContent'];
}

/** How much of the checklist is done. */
export function UserOnboardingStepsStatus({ steps, justifyContent = 'flex-start' }: UserOnboardingStepsStatusProps) {
  const percent = userOnboardingStepsFinishedPercent(steps);
  const status = t('user_onboarding_steps.status', userOnboardingStepsCount(steps));
  return (
    <View style={styles.status}>
      <PercentProgressIndicator percent={percent} label={status} />
      <View style={[styles.line, { justifyContent }]}>
        <Text size="caption" type="onSecondary" align={justifyContent === 'center' ? 'center' : undefined}>
          {status}
          {getEncouragement(percent)}
        </Text>
      </View>
    </View>
  );
}

function getEncouragement(percent: number): string {
  if (percent === 0) {
    return '';
  }
  if (percent === 100) {
    return t('user_onboarding_steps.status_completed');
  }
  return t(percent <= 50 ? 'user_onboarding_steps.status_ongoing' : 'user_onboarding_steps.status_nearly_completed');
}

const styles = StyleSheet.create({ status: { gap: Spacing.s03 }, line: { flexDirection: 'row' } });
