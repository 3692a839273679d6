export interface FacebookSdk {
  initialize(): void;
}
