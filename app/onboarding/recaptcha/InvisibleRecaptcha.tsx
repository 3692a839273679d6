import type { Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import { getConfig } from '../../foundation/config';
import { RecaptchaPage } from '../../platform/RecaptchaPage';
import type { RecaptchaPageHandle } from '../../platform/recaptcha.types';
import { useBaseUrl } from './useBaseUrl';

interface InvisibleRecaptchaProps {
  ref?: Ref<RecaptchaPageHandle>;
  onReceiveToken: (token: string) => void;
}

export function InvisibleRecaptcha({ ref, onReceiveToken }: InvisibleRecaptchaProps) {
  const baseUrl = useBaseUrl();
  return (
    <View style={styles.hidden} aria-hidden>
      <RecaptchaPage
        ref={ref}
        kind="invisible"
        siteKey={getConfig().GOOGLE_RECAPTCHA_SITE_KEYS[baseUrl] ?? ''}
        baseUrl={baseUrl}
        onToken={onReceiveToken}
      />
    </View>
  );
}

// Web views without a size do not load.
const styles = StyleSheet.create({ hidden: { position: 'absolute', width: 1, height: 1, opacity: 0 } });
