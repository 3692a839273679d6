import { getVersionNumberFromName } from '../app/foundation/versions';
import packageJson from '../package.json';
import type { GraphqlPart } from './graphql';

/** The latest version of the app for each platform. It is the version that this server came with. */
export function appPlatforms(): GraphqlPart {
  const currentVersion = { version: getVersionNumberFromName(packageJson.version) };
  return {
    types: `
      type AppVersion { version: Int! launchedAt: String }
      type AppPlatform { name: String! currentVersion: AppVersion }`,
    queries: 'appPlatforms: [AppPlatform!]!',
    resolvers: { appPlatforms: () => ['android', 'ios'].map((name) => ({ name, currentVersion })) },
  };
}
