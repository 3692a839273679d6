const { request: ask } = require('node:http');
const { getDefaultConfig } = require('expo/metro-config');
const { getBuildInfo } = require('./scripts/buildInfo.mjs');

// Gradle and Xcode ask for the bundle themselves, and know nothing of what the app wants to know about its build.
Object.assign(process.env, { ...getBuildInfo(), ...process.env });

const config = getDefaultConfig(__dirname);

// SQLite's WebAssembly build is an asset; its worker variants are never loaded, the database runs on the main thread.
config.resolver.assetExts.push('wasm');
const LEFT_OUT = /sqlite3-(worker1|opfs).*js$/;
// Packages import them in one form and require them in another, which would put both into the app.
const IN_ONE_FORM = /^(immer|(redux-saga|@redux-saga\/core)\/effects)$/;
config.resolver.resolveRequest = (context, name, platform) => {
  if (LEFT_OUT.test(name)) {
    return { type: 'empty' };
  }
  return IN_ONE_FORM.test(name)
    ? { type: 'sourceFile', filePath: require.resolve(name, { paths: [context.originModulePath] }) }
    : context.resolveRequest(context, name, platform);
};

// A module runs when something of it is first used, so that a start runs only what its screen needs.
config.transformer.getTransformOptions = async () => ({ transform: { inlineRequires: true } });

// Settings of the build are written into the transformed files, so files of another build's cache won't do.
config.cacheVersion = JSON.stringify(
  Object.entries(process.env)
    .filter(([name]) => name.startsWith('EXPO_PUBLIC_'))
    .sort(),
);

// While somebody develops: what the bundler doesn't know comes from the server, so that the page has one address for all.
if (process.env.JORVELA_BUNDLER) {
  config.server.enhanceMiddleware = (bundler) => (request, response, next) =>
    bundler(request, response, () => askServer(request, response, next));
}

function askServer(request, response, next) {
  const { method, url: path, headers } = request;
  const question = ask({ port: process.env.JORVELA_PORT, method, path, headers }, (answer) => {
    if (answer.statusCode === 404) {
      answer.resume();
      next();
    } else {
      response.writeHead(answer.statusCode, answer.headers);
      answer.pipe(response);
    }
  });
  question.on('error', next);
  request.pipe(question);
}

module.exports = config;
