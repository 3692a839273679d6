import { useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { t } from '../../localization/translations';
import { Button } from '../../ui/Button';
import { Font } from '../../ui/fonts';
import { getAppWidth } from '../../ui/screenFacts';
import { LineHeight, Spacing } from '../../ui/sizes';
import { Text } from '../../ui/Text';
import { SignupSheet } from './SignupSheet';
import type { WelcomeActions } from './Welcome';
import { WelcomeAnimation } from './WelcomeAnimation';

export function WelcomeNewVariant(actions: WelcomeActions) {
  const { onGooglePress, onApplePress, onSignupPress, onLoginPress } = actions;
  const hasOtherProviders = Boolean(onGooglePress || onApplePress);
  const { height, width } = useWindowDimensions();
  const [isSheetOpen, setSheetOpen] = useState(false);
  return (
    <>
      <ScrollView contentContainerStyle={styles.screen} aria-hidden={isSheetOpen}>
        <WelcomeAnimation maxHeight={0.55 * height} maxWidth={getAppWidth(width) - 2 * Spacing.s07} />
        <View role="main" style={styles.greeting}>
          <Text role="heading" aria-level={1} align="center" text={t('welcome_v2.title')} style={styles.title} />
          <Text align="center" text={t('welcome_v2.subtitle')} />
        </View>
        <View style={styles.buttons}>
          <Button
            text={t('login.sign_up_action')}
            onPress={hasOtherProviders ? () => setSheetOpen(true) : onSignupPress}
          />
          <Button
            type="secondary"
            borderWidth={0}
            text={t('login.sign_in')}
            disabled={actions.signupInProgress}
            onPress={onLoginPress}
          />
        </View>
      </ScrollView>
      <SignupSheet {...actions} isOpen={isSheetOpen} onClose={() => setSheetOpen(false)} />
    </>
  );
}

const styles = StyleSheet.create({
  screen: { flexGrow: 1, justifyContent: 'space-between', paddingHorizontal: Spacing.s07, gap: Spacing.s06 },
  greeting: { gap: Spacing.s03 },
  title: { ...Font.headline3, lineHeight: LineHeight.h34 },
  buttons: { gap: Spacing.s05, paddingBottom: Spacing.s06 },
});
