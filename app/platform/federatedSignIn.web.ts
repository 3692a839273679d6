import type { FederatedSignIn } from './federatedSignIn.types';
import { defineService } from './service';
import { askForIdentity } from './simulation/identityDialog';

export const federatedSignIn = defineService<FederatedSignIn>(() => ({
  isOffered: (_, isSimulated) => isSimulated,
  signInWithGoogle: () => askForIdentity('google'),
  signInWithApple: () => askForIdentity('apple'),
}));
