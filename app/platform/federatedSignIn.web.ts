import type { FederatedSignIn } from './federatedSignIn.types';
import { defineService } from './service';
import { askForIdentity } from './simulation/identityDialog';

export const federatedSignIn = defineService<FederatedSignIn>(() => ({
  signInWithGoogle: () => askForIdentity('google'),
  signInWithApple: () => askForIdentity('apple'),
}));
