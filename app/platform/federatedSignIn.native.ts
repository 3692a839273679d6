import { AppleAuthenticationScope, signInAsync } from 'expo-apple-authentication';
import { NativeModules } from 'react-native';
import type { FederatedSignIn } from './federatedSignIn.types';
import { defineService } from './service';
import { getSettings } from './settings';

export const federatedSignIn = defineService<FederatedSignIn>(() => ({
  isOffered: (provider) =>
    provider === 'google'
      ? Boolean(getSettings().production.googleClientId && NativeModules.NativeGoogleSignInModule)
      : getSettings().hasAppleSignIn,
  signInWithGoogle: (clientId, nonce) => NativeModules.NativeGoogleSignInModule.signIn(clientId, nonce),
  async signInWithApple() {
    try {
      const { identityToken, email, fullName } = await signInAsync({
        requestedScopes: [AppleAuthenticationScope.FULL_NAME, AppleAuthenticationScope.EMAIL],
      });
      if (!identityToken) {
        throw new Error('Apple gave no token');
      }
      // Apple provides the name and email address only at the user's first sign-in.
      const name = [fullName?.givenName, fullName?.familyName].filter(Boolean).join(' ');
      return { token: identityToken, federationType: 'apple', email: email ?? '', name: name || undefined };
    } catch (error) {
      const isCancelled = (error as { code?: string }).code === 'ERR_REQUEST_CANCELED';
      throw isCancelled ? new Error('user_cancelled') : error;
    }
  },
}));
