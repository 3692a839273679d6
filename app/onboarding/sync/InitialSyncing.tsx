import { ScrollView, StyleSheet, View } from 'react-native';
import { AnimatedCar } from '../../images/AnimatedCar';
import { t } from '../../localization/translations';
import { getSyncingText, getSyncingTitle } from '../../ui/accountTexts';
import { Button } from '../../ui/Button';
import { Color } from '../../ui/colors';
import { Headline } from '../../ui/Headline';
import { LinkButton } from '../../ui/LinkButton';
import { ScreenView } from '../../ui/ScreenView';
import { Spacing } from '../../ui/sizes';
import { Text } from '../../ui/Text';

interface InitialSyncingProps {
  status: 'loading' | 'done' | 'sync_error';
  /** From 0 to 1; without it only the words say that something happens. */
  progress?: number;
  isFinishing: boolean;
  finish: () => void;
  restart: () => void;
  contactSupport: () => void;
}

export function InitialSyncing({
  status,
  progress,
  isFinishing,
  finish,
  restart,
  contactSupport,
}: InitialSyncingProps) {
  return (
    <ScreenView type="secondary" fullscreen scrollable={false}>
      <ScrollView contentContainerStyle={styles.screen}>
        <View role="status" style={styles.message}>
          {status !== 'sync_error' && <AnimatedCar isPlaying={status === 'loading'} />}
          <View style={styles.texts}>
            <Headline size={4} align="center" text={getSyncingTitle(status)} />
            <Text align="center" text={getSyncingText(status)} />
          </View>
        </View>
        <View style={styles.bottom}>
          {status === 'loading' && <Progress value={progress} />}
          {status === 'done' && (
            <Button
              text={t('buttons.lets_get_started').toUpperCase()}
              isLoading={isFinishing}
              onPress={finish}
              setTestID="login-lets-go-button-testID"
            />
          )}
          {status === 'sync_error' && (
            <>
              <Button text={t('syncing.restart_sync_after_error').toUpperCase()} onPress={restart} />
              <LinkButton size="body" align="center" text={t('syncing.notify_us')} onPress={contactSupport} />
            </>
          )}
        </View>
      </ScrollView>
    </ScreenView>
  );
}

function Progress({ value }: { value?: number }) {
  const label = t('syncing.loading_progress');
  return (
    <>
      <View style={styles.bar}>
        {value !== undefined && (
          <View
            role="progressbar"
            aria-label={label}
            aria-valuenow={Math.round(100 * value)}
            aria-valuemin={0}
            aria-valuemax={100}
            style={styles.track}
          >
            <View style={[styles.done, { width: `${100 * value}%` }]} />
          </View>
        )}
      </View>
      <Text align="center" type="placeholder" text={label} />
    </>
  );
}

const styles = StyleSheet.create({
  screen: { flexGrow: 1 },
  message: { flexGrow: 1, justifyContent: 'center' },
  texts: { gap: Spacing.s05, paddingHorizontal: Spacing.s07, paddingVertical: Spacing.s07 },
  bottom: { minHeight: 120, gap: Spacing.s05, paddingHorizontal: Spacing.s07, paddingBottom: Spacing.s07 },
  bar: { width: '80%', height: 6, alignSelf: 'center' },
  track: { height: 6, borderRadius: 3, overflow: 'hidden', backgroundColor: Color.borderNeutral },
  done: { height: 6, backgroundColor: Color.interactiveAccent },
});
