import { useCallback, useEffect, useImperativeHandle, useRef } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { RecaptchaPageProps } from '../recaptcha.types';
import { getDialogTexts } from './dialogTexts';
import { recaptchaSimulation } from './recaptcha';

export function RecaptchaPage({ ref, kind, onToken, onLoad }: RecaptchaPageProps) {
  const latest = useRef({ onToken, onLoad });
  latest.current = { onToken, onLoad };
  const isShown = useRef(false);

  const refresh = useCallback(async () => {
    const token = await recaptchaSimulation().createToken();
    if (isShown.current) {
      latest.current.onToken(token);
    }
  }, []);
  useImperativeHandle(ref, () => ({ refresh }), [refresh]);
  useEffect(() => {
    isShown.current = true;
    latest.current.onLoad?.();
    if (kind === 'invisible') {
      refresh();
    }
    return () => {
      isShown.current = false;
    };
  }, [kind, refresh]);

  return kind === 'invisible' ? null : (
    <View style={styles.page}>
      <Pressable role="button" onPress={refresh} style={styles.button}>
        <Text style={styles.text}>{getDialogTexts().person}</Text>
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  button: { padding: 20, borderWidth: 1, borderColor: '#757575', borderRadius: 4 },
  text: { fontSize: 16 },
});
