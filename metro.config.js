const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

// SQLite's WebAssembly build is an asset; its worker variants are never loaded, the database runs on the main thread.
config.resolver.assetExts.push('wasm');
config.resolver.resolveRequest = (context, name, platform) =>
  /sqlite3-(worker1|opfs).*js$/.test(name) ? { type: 'empty' } : context.resolveRequest(context, name, platform);

module.exports = config;
