/** Where texts send people. A company that runs its own server puts its own addresses here. */
export const SUPPORT_EMAIL = 'support@jorvela.example';
export const INFO_EMAIL = 'info@jorvela.example';
export const CANADIAN_INFO_EMAIL = 'info@jorvela.example';
export const WEB_SITE = 'jorvela.example';
