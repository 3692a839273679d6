import { useIsFocused } from '@react-navigation/native';
import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import { syncMessagesMinimallyThrottled } from '../sync/messageSync';
import { Alert } from '../ui/Alert';
import { Spacing } from '../ui/sizes';
import { handleAppMessageAction, useAppMessages } from './appMessages';

/** Shows the newest message that the user can't dismiss. It stays until the server withdraws it. */
export function AppMessageAlert() {
  const [message] = useAppMessages('alert');
  const isFocused = useIsFocused();
  const isShown = isFocused && message !== undefined;
  useEffect(() => {
    if (isShown) {
      syncMessagesMinimallyThrottled();
    }
  }, [isShown]);
  useEffect(() => {
    if (isFocused && message) {
      handleAppMessageAction('shownAt', message);
    }
  }, [isFocused, message]);
  return (
    message && (
      <Alert
        marginStyle={styles.alert}
        type="danger"
        emphasis
        text={message.body ?? ''}
        actionText={message.actionText ?? undefined}
        onPress={() => handleAppMessageAction('actedAt', message)}
      />
    )
  );
}

const styles = StyleSheet.create({ alert: { marginTop: Spacing.s05 } });
