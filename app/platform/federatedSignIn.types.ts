export interface FederatedAuthResult {
  token: string;
  federationType: 'google' | 'apple';
  email: string;
  name?: string;
}

/** Both reject when the sign-in fails, with the message "user_cancelled" when the person gave up. */
export interface FederatedSignIn {
  signInWithGoogle(clientId: string, nonce: string): Promise<FederatedAuthResult>;
  /** Only on iOS. */
  signInWithApple(): Promise<FederatedAuthResult>;
}
