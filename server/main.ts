import { startServer, toLocalAddress } from './server';
import { readSettings } from './settings';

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
        `Stop the other program, or choose another port: JORVELA_PORT=${settings.port + 1} npm start`,
    );
  });
  console.log(`Jorvela is ready: ${toLocalAddress(server.address)}`);
  if (!settings.tilesAddress && !settings.photonAddress && !settings.osrmAddress) {
    console.log('Its map has streets only in Gothenburg. “Start it” in README.md tells how to get those of the world.');
  }
  if (settings.mail && !settings.publicAddress) {
    console.log('Links in its e-mails open on this machine only. JORVELA_ADDRESS tells where others reach it.');
  }
  console.log('Press Ctrl-C to stop.');
  for (const signal of ['SIGINT', 'SIGTERM']) {
    process.once(signal, () => server.stop().then(() => process.exit(0)));
  }
}

main().catch((error) => {
  console.error(error instanceof Error ? error.message : error);
  process.exitCode = 1;
});
