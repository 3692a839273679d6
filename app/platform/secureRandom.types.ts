export interface SecureRandom {
  getBytes(count: number): Uint8Array;
}
