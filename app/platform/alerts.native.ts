import { Alert } from 'react-native';
import type { Alerts } from './alerts.types';
import { defineService } from './service';

export const alerts = defineService<Alerts>(() => {
  let hear: (() => void) | undefined;
  return {
    show(title, message, buttons) {
      const heard = buttons?.map((button) => ({
        ...button,
        onPress() {
          hear?.();
          button.onPress?.();
        },
      }));
      Alert.alert(title, message, heard, { cancelable: false });
    },
    setHost(_, onAnswer) {
      hear = onAnswer;
      return () => {
        hear = undefined;
      };
    },
  };
});
