import { readdirSync, readFileSync } from 'node:fs';
import { posix, sep } from 'node:path';

/**
 * The folders of `app/` stand on each other in the order in which `app/README.md` lists them: at run time a file needs
 * only its own folder and those below. Types may come from anywhere, and tests use what they like. What is fetched
 * later, with `import()`, counts as well.
 */
const floors = [...readFileSync('app/README.md', 'utf8').matchAll(/^\| `([a-zA-Z]+)\/`/gm)].map(([, name]) => name);
const problems = [];

for (const { name } of readdirSync('app', { withFileTypes: true }).filter((entry) => entry.isDirectory())) {
  if (!floors.includes(name)) {
    problems.push(`app/${name}/ has no place in the list of app/README.md`);
  }
}

const files = readdirSync('app', { recursive: true })
  .map((file) => file.split(sep).join('/'))
  .filter((file) => /\.tsx?$/.test(file) && !/\.test\.|(^|\/)testing\//.test(file));
for (const file of files) {
  for (const imported of findImports(readFileSync(`app/${file}`, 'utf8'))) {
    const target = posix.join(posix.dirname(file), imported);
    if (getFloor(target) > getFloor(file)) {
      problems.push(`app/${file} imports ${imported}, which lies above it`);
    }
  }
}

function getFloor(file) {
  return file.includes('/') ? floors.indexOf(file.split('/')[0]) : floors.length;
}

/** Those that are left when the types are gone. */
function findImports(text) {
  const found = [];
  for (const [, names, path] of text.matchAll(/^(?:import|export)\s+(?:([^;']*?)\s+from\s+)?'(\.[^']+)'/gm)) {
    const members = /^\{([\s\S]*)\}$/.exec(names ?? '')?.[1].split(',') ?? [];
    const areAllTypes = members.length > 0 && members.every((member) => /^\s*(type\s|$)/.test(member));
    if (!names?.startsWith('type ') && !areAllTypes) {
      found.push(path);
    }
  }
  for (const [, path] of text.matchAll(/(?<!typeof )\bimport\('(\.[^']+)'\)/g)) {
    found.push(path);
  }
  return found;
}

if (problems.length > 0) {
  console.log(problems.join('\n'));
  process.exit(1);
}
