import { defineService } from '../service';

interface RecaptchaSimulation {
  /** Returns a made-up token, since the page can't load Google's script. The local server accepts any token. */
  createToken(): Promise<string>;
}

export const recaptchaSimulation = defineService<RecaptchaSimulation>(() => ({
  createToken: async () => `simulated-${Date.now()}`,
}));
