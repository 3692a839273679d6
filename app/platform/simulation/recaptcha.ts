import { defineService } from '../service';

interface RecaptchaSimulation {
  /** Google's own script has no place in the page, so the tokens are made up. The local server takes any. */
  createToken(): Promise<string>;
}

export const recaptchaSimulation = defineService<RecaptchaSimulation>(() => ({
  createToken: async () => `simulated-${Date.now()}`,
}));
