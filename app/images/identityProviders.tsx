import { Path } from 'react-native-svg';
import type { Drawing } from '../ui/Picture';

const SQUARE = { width: 24, height: 24 };

export const googleIcon: Drawing = {
  ...SQUARE,
  Shapes: () => (
    <>
      {GOOGLE_PARTS.map(({ color, path }) => (
        <Path key={color} d={path} fill="none" stroke={color} strokeWidth={4} />
      ))}
    </>
  ),
};

const GOOGLE_PARTS = [
  { color: '#EA4335', path: 'M4.75 8.62a8 8 0 0 1 12.91-2.28' },
  { color: '#FBBC05', path: 'M4.75 15.38a8 8 0 0 1 0-6.76' },
  { color: '#34A853', path: 'M17.14 18.13a8 8 0 0 1-12.39-2.75' },
  { color: '#4285F4', path: 'M12.2 12H20a8 8 0 0 1-2.86 6.13' },
];

export const appleIcon: Drawing = {
  ...SQUARE,
  Shapes: ({ tint }) => (
    <>
      <Path
        d="M12.2 7.6c1.4-.7 2.7-1.1 4.2-.8 1.3.2 2.3.9 3 1.9-1.7 1.1-2.5 2.5-2.4 4.2 0 1.9 1 3.2 2.7 3.9-.9 2.5-2.4 5-4.3 5-1.2 0-1.7-.7-3.2-.7s-2.1.7-3.2.7c-2.5 0-5-4.6-5-8.5s2.5-6.5 5.1-6.5c1.2 0 2.2.4 3.1.8z"
        fill={tint}
      />
      <Path d="M12 6c-.1-2.2 1.5-4.1 3.7-4.4C16 3.9 14.3 6 12 6z" fill={tint} />
    </>
  ),
};
