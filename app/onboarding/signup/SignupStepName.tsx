import { useState } from 'react';
import { t } from '../../localization/translations';
import { KeyboardAvoidingBottomButton } from '../../ui/setup/KeyboardAvoidingBottomButton';
import { StartupHeadline } from '../../ui/setup/StartupHeadline';
import { StartupInput } from '../../ui/setup/StartupInput';
import { StartupScreen } from '../../ui/setup/StartupScreen';
import { Spacing } from '../../ui/sizes';
import { InlineTermsAndPrivacy } from './InlineTermsAndPrivacy';

interface SignupStepNameProps {
  name: string;
  isFocused: boolean;
  signupInProgress: boolean;
  showTermsAndPrivacy: boolean;
  setName: (name: string) => void;
  goBack: () => void;
  nextStep: () => void;
}

export function SignupStepName({
  name,
  isFocused,
  signupInProgress,
  showTermsAndPrivacy,
  setName,
  goBack,
  nextStep,
}: SignupStepNameProps) {
  const [isValid, setValid] = useState(name !== '');
  const isDisabled = !isValid || signupInProgress;
  const headline = t('signup.steps.name.headline');
  return (
    <StartupScreen goBack={goBack}>
      <StartupHeadline center text={headline} marginBottom={Spacing.s08} />
      <StartupInput
        aria-label={headline}
        value={name}
        textContentType="name"
        autoCapitalize="words"
        autoFocus
        onChangeTextValue={(text) => {
          setName(text);
          setValid(text !== '');
        }}
        onSubmitEditing={() => !isDisabled && nextStep()}
      />
      {showTermsAndPrivacy && <InlineTermsAndPrivacy />}
      {isFocused && (
        <KeyboardAvoidingBottomButton
          disabled={!isValid}
          whyDisabled={t('signup.steps.name.missing_value')}
          isLoading={signupInProgress}
          onPress={nextStep}
        />
      )}
    </StartupScreen>
  );
}
