import { DefaultTheme } from '@react-navigation/native';
import { Color } from './colors';

export const NavigationTheme = {
  ...DefaultTheme,
  colors: {
    ...DefaultTheme.colors,
    background: Color.backgroundScreenPrimary,
    card: Color.backgroundElevated,
    text: Color.contentPrimary,
    border: Color.borderNeutral,
    primary: Color.interactivePrimary,
  },
};
