import { Keyboard as PhoneKeyboard } from 'react-native';
import type { Keyboard } from './keyboard.types';
import { defineService } from './service';

export const keyboard = defineService<Keyboard>(() => ({
  addListener(name, listener) {
    const subscription = PhoneKeyboard.addListener(name, ({ endCoordinates, duration }) =>
      listener({ height: endCoordinates.height, duration: duration ?? 0 }),
    );
    return () => subscription.remove();
  },
  addEscapeListener: () => () => {},
  getHeight: () => PhoneKeyboard.metrics()?.height ?? 0,
  isEnteringText: () => PhoneKeyboard.isVisible(),
  dismiss: () => PhoneKeyboard.dismiss(),
}));
