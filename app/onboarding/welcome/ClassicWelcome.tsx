import { ScrollView, StyleSheet, View } from 'react-native';
import { getAppName } from '../../foundation/config';
import { t } from '../../localization/translations';
import { getVersionName } from '../../platform/buildInfo';
import { Color } from '../../ui/colors';
import { Font } from '../../ui/fonts';
import { Headline } from '../../ui/Headline';
import { LinkButton } from '../../ui/LinkButton';
import { Logo } from '../../ui/Logo';
import { isLargeScreen } from '../../ui/screenFacts';
import { LineHeight, Spacing } from '../../ui/sizes';
import { Text } from '../../ui/Text';
import { AppleButton, GoogleButton, SignupWithEmailButton } from '../IdentityButtons';
import { Landscape } from './Landscape';
import type { WelcomeActions } from './Welcome';

export function ClassicWelcome(actions: WelcomeActions) {
  return (
    <ScrollView contentContainerStyle={styles.screen}>
      <View role="main" style={[styles.greeting, { marginTop: isLargeScreen() ? 0 : Spacing.s05 }]}>
        <View style={styles.brand}>
          <Logo size={40} />
          <Text text={getAppName()} maxFontSizeMultiplier={1} style={styles.name} />
        </View>
        <View style={styles.title}>
          {/* Large enough for everyone; any larger, it would push the buttons off the screen. */}
          <Text
            role="heading"
            aria-level={1}
            align="center"
            maxFontSizeMultiplier={1}
            text={t('welcome.title')}
            style={styles.titleText}
          />
          <Headline size={5} align="center" text={t('welcome.subtitle')} />
        </View>
      </View>
      <Landscape>
        <Text size="caption" type="onPrimary" text={getVersionName()} style={styles.version} />
      </Landscape>
      <WelcomeButtonGroup {...actions} />
    </ScrollView>
  );
}

function WelcomeButtonGroup({
  signupInProgress,
  onGooglePress,
  onApplePress,
  onSignupPress,
  onLoginPress,
}: WelcomeActions) {
  const state = { isLoading: signupInProgress, disabled: signupInProgress };
  return (
    <View style={styles.buttons}>
      <GoogleButton {...state} onPress={onGooglePress} />
      <AppleButton {...state} onPress={onApplePress} />
      <SignupWithEmailButton {...state} onPress={onSignupPress} />
      <View style={styles.login}>
        <Text align="center" text={`${t('login.already_have_account')} `} />
        <LinkButton
          type="primary"
          size="body"
          text={t('login.sign_in')}
          disabled={signupInProgress}
          onPress={onLoginPress}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flexGrow: 1 },
  greeting: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'space-evenly',
    gap: Spacing.s05,
    padding: Spacing.s05,
  },
  brand: { flexDirection: 'row', alignItems: 'center', gap: Spacing.s04 },
  name: { ...Font.headline3, lineHeight: LineHeight.h34, color: Color.interactivePrimary },
  title: { alignItems: 'center', gap: Spacing.s05 },
  titleText: { ...Font.displayTitle, lineHeight: LineHeight.h48 },
  version: { position: 'absolute', right: Spacing.s05, bottom: Spacing.s04 },
  buttons: {
    paddingHorizontal: Spacing.s07,
    paddingVertical: Spacing.s05,
    backgroundColor: Color.backgroundScreenSecondary,
  },
  login: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'center',
    marginTop: Spacing.s05,
    marginBottom: Spacing.s04,
  },
});
