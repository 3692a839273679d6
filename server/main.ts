import { startServer } from './server';
import { readSettings } from './settings';

try {
  const settings = readSettings(process.env);
  const server = await startServer(settings).catch((error: NodeJS.ErrnoException) => {
    throw error.code === 'EADDRINUSE'
      ? new Error(
          `Port ${settings.port} is taken; perhaps Jorvela runs already. Stop the other program, or choose another port: JORVELA_PORT=${settings.port + 1} npm start`,
        )
      : error;
  });
  console.log(`Jorvela is ready: ${server.address.replace(/127\.0\.0\.1|0\.0\.0\.0/, 'localhost')}`);
  console.log('Press Ctrl-C to stop.');
  for (const signal of ['SIGINT', 'SIGTERM']) {
    process.once(signal, () => server.stop().then(() => process.exit(0)));
  }
} catch (error) {
  console.error(error instanceof Error ? error.message : error);
  process.exit(1);
}
