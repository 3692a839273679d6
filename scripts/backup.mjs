import { cpSync, existsSync, mkdirSync } from 'node:fs';
import { join } from 'node:path';
import Database from 'better-sqlite3';
import { loadSettings, root } from './run.mjs';

const [target] = process.argv.slice(2);
if (!target || existsSync(target)) {
  console.error(
    target
      ? `${target} exists already. Name another folder for the copy.`
      : 'Name a new folder for the copy: npm run backup -- ../jorvela-backup',
  );
  process.exit(1);
}
// It tells where people have been.
process.umask(0o077);
loadSettings();
const source = process.env.JORVELA_DATA || join(root, 'data');
const database = new Database(join(source, 'server.sqlite'), { fileMustExist: true });
mkdirSync(target, { recursive: true });
// As it is at one moment: the server goes on writing, and a plain copy would mix earlier and later parts.
database.prepare('VACUUM INTO ?').run(join(target, 'server.sqlite'));
// Links too: the folder may be one to another disk.
cpSync(source, target, {
  recursive: true,
  dereference: true,
  filter: (path) => !/\.sqlite(-\w+)?$/.test(path),
});
console.log(`Copied ${source} to ${target}`);
