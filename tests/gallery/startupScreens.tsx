import { KeyboardAvoidingBottomButton } from '../../app/ui/setup/KeyboardAvoidingBottomButton';
import { SetupScreen } from '../../app/ui/setup/SetupScreen';
import { StartupHeadline } from '../../app/ui/setup/StartupHeadline';
import { StartupInput } from '../../app/ui/setup/StartupInput';
import { StartupScreen } from '../../app/ui/setup/StartupScreen';
import { TextDivider } from '../../app/ui/setup/TextDivider';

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
