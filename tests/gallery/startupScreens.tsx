import { KeyboardAvoidingBottomButton } from '../../app/onboarding/startup/KeyboardAvoidingBottomButton';
import { SetupScreen } from '../../app/onboarding/startup/SetupScreen';
import { StartupHeadline } from '../../app/onboarding/startup/StartupHeadline';
import { StartupInput } from '../../app/onboarding/startup/StartupInput';
import { StartupScreen } from '../../app/onboarding/startup/StartupScreen';
import { TextDivider } from '../../app/onboarding/startup/TextDivider';

const ignore = () => {};

export const startupScreens = {
  'startup-inputs': (
    <StartupScreen goBack={ignore}>
      <StartupHeadline text="Your details" subtitle="They stand in your reports." center marginBottom={24} />
      <StartupInput labelText="Name" value="Anna" />
      <StartupInput labelText="Email" value="anna@example.org" isAcceptableInput />
      <StartupInput labelText="Password" value="secret" textContentType="password" validationInfoText="6 or more" />
      <StartupInput labelText="Email" value="anna@" validationErrorText="Invalid email format" />
      <StartupInput placeholder="Code" formValidated={false} />
      <TextDivider text="OR" />
      <KeyboardAvoidingBottomButton onPress={ignore} />
    </StartupScreen>
  ),
  'setup-frame': (
    <SetupScreen onSkipPress={ignore}>
      <StartupHeadline text="Create your password" />
      <KeyboardAvoidingBottomButton disabled onPress={ignore} />
    </SetupScreen>
  ),
};
