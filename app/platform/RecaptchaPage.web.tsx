export { RecaptchaPage } from './simulation/RecaptchaPage';
