import { useState } from 'react';
import { getConfig } from '../foundation/config';
import { t } from '../localization/translations';
import { ServerPageModal } from '../onboarding/signup/ServerPageModal';
import { logLinkPressedEvent } from '../telemetry/analytics';
import { LinkButton } from '../ui/LinkButton';
import { Text } from '../ui/Text';

/** The pages that the person has agreed to. */
export function LegalLinks() {
  const [page, setPage] = useState<{ title: string; path: string }>();
  const open = (name: string, title: string, path: string) => () => {
    setPage({ title, path });
    logLinkPressedEvent(name, 'settings');
  };
  const { TERMS_OF_SERVICE_PAGE, PRIVACY_POLICY_PAGE } = getConfig();
  const terms = t('signup.terms_and_conditions');
  const privacy = t('signup.privacy_policy');
  return (
    <>
      <Text type="onSecondary" size="caption" align="center">
        <LinkButton type="embedded" text={terms} onPress={open('terms_of_service', terms, TERMS_OF_SERVICE_PAGE)} />
        {` ${t('settings.and')} `}
        <LinkButton type="embedded" text={privacy} onPress={open('privacy_policy', privacy, PRIVACY_POLICY_PAGE)} />
      </Text>
      {page && <ServerPageModal {...page} onClose={() => setPage(undefined)} />}
    </>
  );
}
