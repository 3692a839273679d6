import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { getConfig } from '../../foundation/config';
import { t } from '../../localization/translations';
import { logLinkPressedEvent } from '../../telemetry/analytics';
import { LinkButton } from '../../ui/LinkButton';
import { Spacing } from '../../ui/sizes';
import { Text } from '../../ui/Text';
import type { TextSize } from '../../ui/textStyles';
import { ServerPageModal } from './ServerPageModal';

/** What a person agrees to by going on, with both pages at hand. */
export function InlineTermsAndPrivacy({ textSize = 'caption' }: { textSize?: TextSize }) {
  const [page, setPage] = useState<{ title: string; path: string }>();
  const open = (name: string, title: string, path: string) => () => {
    setPage({ title, path });
    logLinkPressedEvent(name, 'consent');
  };
  const { TERMS_OF_SERVICE_PAGE, PRIVACY_POLICY_PAGE } = getConfig();
  const terms = t('signup.terms_and_conditions');
  const privacy = t('signup.privacy_policy');
  return (
    <>
      <Text type="onSecondary" size={textSize} removeLineheight marginStyle={styles.text}>
        {`${t('signup.terms_of_service_accept_by_proceeding')} `}
        <LinkButton type="embedded" text={terms} onPress={open('terms-of-service', terms, TERMS_OF_SERVICE_PAGE)} />
        {` ${t('settings.and')} `}
        <LinkButton type="embedded" text={privacy} onPress={open('privacy-policy', privacy, PRIVACY_POLICY_PAGE)} />.
      </Text>
      {page && <ServerPageModal {...page} onClose={() => setPage(undefined)} />}
    </>
  );
}

const styles = StyleSheet.create({ text: { marginTop: Spacing.s03 } });
