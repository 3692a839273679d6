// What leads to an account, in one file of the web app, for the same reason as the screens of a signed-in person.

export { ForgotPasswordContainer } from '../onboarding/login/ForgotPasswordContainer';
export { LoginStepEmailContainer } from '../onboarding/login/LoginStepEmailContainer';
export { LoginStepOneTimeKeyContainer } from '../onboarding/login/LoginStepOneTimeKeyContainer';
export { LoginStepPasswordContainer } from '../onboarding/login/LoginStepPasswordContainer';
export { SignupStepEmailContainer } from '../onboarding/signup/SignupStepEmailContainer';
export { SignupStepNameContainer } from '../onboarding/signup/SignupStepNameContainer';
export { WelcomeContainer } from '../onboarding/welcome/WelcomeContainer';
