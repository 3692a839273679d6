import { Alert } from 'react-native';
import type { Alerts } from './alerts.types';
import { defineService } from './service';

export const alerts = defineService<Alerts>(() => ({
  show: (title, message, buttons) => Alert.alert(title, message, buttons, { cancelable: false }),
  setHost: () => () => {},
}));
