import { startServer, toLocalAddress } from './server';
import { readSettings } from './settings';
import { offerStreets } from './streets';

async function main(): Promise<void> {
  // Whatever the server stores is nobody else's on this machine.
  process.umask(0o077);
  // Whoever closes the terminal of a server in the background ends its log, not the server.
  for (const output of [process.stdout, process.stderr]) {
    output.on('error', () => {});
  }
  const settings = readSettings(process.env);
  const server = await startServer(settings).catch((error: NodeJS.ErrnoException) => {
    if (error.code !== 'EADDRINUSE') {
      throw error;
    }
    throw new Error(
      `Port ${settings.port} is taken; perhaps Jorvela runs already. ` +
        `Stop the other program, or choose another port: write JORVELA_PORT=${settings.port + 1} into the file .env.local.`,
    );
  });
  console.log(`Jorvela is ready: ${toLocalAddress(server.address)}`);
  if (settings.mail && !settings.publicAddress) {
    console.log('Links in its e-mails open on this machine only. JORVELA_ADDRESS tells where others reach it.');
  }
  for (const signal of ['SIGINT', 'SIGTERM']) {
    process.once(signal, () => server.stop().then(() => process.exit(0)));
  }
  offerStreets(settings);
  console.log('Press Ctrl-C to stop.');
}

main().catch((error) => {
  console.error(error instanceof Error ? error.message : error);
  process.exitCode = 1;
});
