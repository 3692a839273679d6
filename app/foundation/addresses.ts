/**
 * Where texts send people: whoever runs a server of their own sets these when the app is built. The bundler puts each
 * value in place of its name, which therefore has to stand here in full.
 */
export const SUPPORT_EMAIL = process.env.EXPO_PUBLIC_JORVELA_SUPPORT_EMAIL || 'support@jorvela.example';
export const INFO_EMAIL = process.env.EXPO_PUBLIC_JORVELA_INFO_EMAIL || 'info@jorvela.example';
export const CANADIAN_INFO_EMAIL = process.env.EXPO_PUBLIC_JORVELA_CANADIAN_INFO_EMAIL || INFO_EMAIL;
export const WEB_SITE = process.env.EXPO_PUBLIC_JORVELA_WEB_SITE || 'jorvela.example';
