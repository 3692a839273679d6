import type { FastifyInstance } from 'fastify';

/** What the app sends beside the headers that a browser always lets through. */
const APP_HEADERS = [
  'Authorization',
  'Content-Type',
  'Content-Encoding',
  'JV-Content-Encoding',
  'jv-schema-version',
  'Os',
  'Os-Version',
  'App-Version',
  'Phone-Model',
  'MetaUpdatedAt',
  'MetaLowPowerMode',
  'MetaTranslationUpdates',
  'MetaAppState',
  'MetaActivityState',
  'MetaBluetoothState',
  'MetaBackgroundRefreshStatus',
  'MetaIgnoreBatteryOptimizations',
  'MetaMonitoringInitiated',
  'MetaPermissionNotifications',
  'MetaPermissionMotion',
  'MetaPermissionStorage',
  'MetaPermissionLocation',
  'MetaPermissionBluetooth',
  'MetaPermissionPreciseLocation',
].join(', ');

/**
 * Lets the app call this server from a page that another address served. Any page may: who is asking is told by the
 * Authorization header, never by a cookie that the browser adds by itself.
 */
export function allowOtherOrigins(server: FastifyInstance): void {
  server.addHook('onRequest', async (request, reply) => {
    reply.header('Access-Control-Allow-Origin', '*');
    if (request.method === 'OPTIONS') {
      reply.header('Access-Control-Allow-Headers', APP_HEADERS);
      reply.header('Access-Control-Allow-Methods', 'GET, HEAD, POST, PUT, PATCH, DELETE');
      reply.header('Access-Control-Max-Age', '86400');
      return reply.code(204).send();
    }
  });
}
