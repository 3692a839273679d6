import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { getBuildInfo } from './buildInfo.mjs';
import { writeFileList } from './fileList.mjs';
import { root, run } from './run.mjs';

const SOURCES = [
  'app',
  'assets',
  'public',
  'index.ts',
  'app.json',
  'metro.config.js',
  'package-lock.json',
  'scripts/fileList.mjs',
];

/** Exports the app for one platform into `folder`, unless that holds an export of the same sources already. */
export async function exportApp(platform, folder) {
  const buildInfo = getBuildInfo();
  const sources = hashSources({ ...buildInfo, ...process.env });
  const stamp = join(root, folder, '.sources');
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === sources) {
    return { code: 0, output: '' };
  }
  const result = await run(
    process.execPath,
    [join(root, 'node_modules/expo/bin/cli'), 'export', '--platform', platform, '--output-dir', folder],
    { quiet: true, env: { ...buildInfo, ...process.env, EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', CI: '1' } },
  );
  if (result.code === 0) {
    if (platform === 'web') {
      writeFileList(join(root, folder));
    }
    writeFileSync(stamp, sources);
  }
  return result;
}

/** Settings that the bundler writes into the app count as sources too. */
function hashSources(settings) {
  const hash = createHash('sha256');
  for (const name of Object.keys(settings).sort()) {
    if (name.startsWith('EXPO_PUBLIC_')) {
      hash.update(`${name}=${settings[name]}\n`);
    }
  }
  const add = (path) => {
    const full = join(root, path);
    if (!existsSync(full)) {
      return;
    }
    if (statSync(full).isDirectory()) {
      for (const name of readdirSync(full).sort()) {
        add(join(path, name));
      }
    } else if (!/\.test\.tsx?$/.test(path)) {
      hash.update(path).update(readFileSync(full));
    }
  };
  SOURCES.forEach(add);
  return hash.digest('hex');
}
