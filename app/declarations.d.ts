declare module '*.css';
declare module '*.wasm' {
  const asset: string;
  export default asset;
}

/** Set by the bundler: true in a debug build. */
declare const __DEV__: boolean;
