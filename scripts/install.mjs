import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { root, run, runNpm } from './run.mjs';

/**
 * Installs the packages unless those that the lock file names are there already. Only tests need those for developers,
 * which an installation for production leaves out.
 */
export async function installPackages({ forTests = false } = {}) {
  const [major, minor] = process.versions.node.split('.').map(Number);
  if (major < 20 || (major === 20 && minor < 19)) {
    console.error(`Jorvela needs Node 20.19 or newer; this is ${process.versions.node}.`);
    process.exit(1);
  }
  if (areInstalled(forTests) && (await fitThisNode())) {
    return;
  }
  console.log('Installing packages (a minute or two, once) ...');
  const options = ['--no-audit', '--no-fund', ...(forTests ? ['--include=dev'] : [])];
  const { code, output } = await runNpm(['ci', ...options], { quiet: true });
  // Without a network, the npm of Node 20 and 22 can end as if all were well.
  if (code !== 0 || !areInstalled(forTests)) {
    console.error(output);
    console.error('The packages could not be installed. Check the network, then try again.');
    process.exit(1);
  }
}

/** npm notes at the end of each installation what it put into node_modules. */
function areInstalled(forTests) {
  const note = join(root, 'node_modules/.package-lock.json');
  if (!existsSync(note)) {
    return false;
  }
  const { packages: installed } = JSON.parse(readFileSync(note, 'utf8'));
  const { packages: wanted } = JSON.parse(readFileSync(join(root, 'package-lock.json'), 'utf8'));
  return Object.entries(wanted).every(
    // Optional packages are left out on systems that they are not for.
    ([path, { version, optional, dev }]) =>
      path === '' || optional || (dev && !forTests) || installed[path]?.version === version,
  );
}

/**
 * The server's database is compiled for one major version of Node. Tried in a process of its own, since a process that
 * failed to load it cannot load a new one.
 */
async function fitThisNode() {
  const { code } = await run(process.execPath, ['-e', "new (require('better-sqlite3'))(':memory:')"], { quiet: true });
  return code === 0;
}
