import fastify from 'fastify';
import { currentUser } from './accounts/currentUser';
import { Sessions } from './accounts/sessions';
import { appPlatforms } from './appPlatforms';
import { checkOrigins } from './cors';
import { openDatabase } from './database';
import { defaultTags } from './defaultTags';
import { answerFailures, createRequestId } from './failures';
import { type Fault, simulateFaults } from './faults';
import { serveGraphql } from './graphql';
import { mapQueries } from './map/mapQueries';
import { serveTiles } from './map/tileRoutes';
import { rollout } from './rollout';
import type { ServerSettings } from './settings';
import { serveStorage } from './storage';
import { latestTranslations, serveTranslations, Translations } from './translations';
import { serveWebApp } from './webApp';

export interface RunningServer {
  /** Such as "http://127.0.0.1:8080". */
  address: string;
  stop(): Promise<void>;
}

/** Tests pass `faults`, and change the list while the server runs. */
export async function startServer(settings: ServerSettings, faults?: readonly Fault[]): Promise<RunningServer> {
  const server = fastify({ forceCloseConnections: true, genReqId: createRequestId });
  const database = openDatabase(settings.dataFolder);
  server.addHook('onClose', async () => {
    database.close();
  });

  answerFailures(server);
  checkOrigins(server, settings.allowedOrigins ?? []);
  if (faults) {
    simulateFaults(server, faults);
  }
  server.get('/health', async () => ({ status: 'ok' }));
  const translations = new Translations(settings.dataFolder);
  serveTranslations(server, translations);
  const sessions = new Sessions(database);
  serveGraphql(server, sessions, [
    currentUser(),
    latestTranslations(translations),
    appPlatforms(),
    rollout(settings.dataFolder),
    defaultTags(),
    mapQueries(server),
  ]);
  serveTiles(server);
  serveStorage(server, database, settings);
  serveWebApp(server, settings.webFolder);

  try {
    const address = await server.listen({ port: settings.port, host: settings.host });
    return { address, stop: () => server.close() };
  } catch (error) {
    await server.close();
    throw error;
  }
}
