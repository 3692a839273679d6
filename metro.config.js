const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

// SQLite's WebAssembly build is an asset; its worker variants are never loaded, the database runs on the main thread.
config.resolver.assetExts.push('wasm');
config.resolver.resolveRequest = (context, name, platform) =>
  /sqlite3-(worker1|opfs).*js$/.test(name) ? { type: 'empty' } : context.resolveRequest(context, name, platform);

// A module runs when something of it is first used, so that a start runs only what its screen needs.
config.transformer.getTransformOptions = async () => ({ transform: { inlineRequires: true } });

// Settings of the build are written into the transformed files, so files of another build's cache won't do.
config.cacheVersion = JSON.stringify(
  Object.entries(process.env)
    .filter(([name]) => name.startsWith('EXPO_PUBLIC_'))
    .sort(),
);

module.exports = config;
