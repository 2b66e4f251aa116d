/** Builds the application when its sources have changed since the last time. */
import { existsSync, readdirSync, readFileSync, rmSync, statSync, utimesSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { fileURLToPath } from 'node:url';
import { brotliCompressSync, constants, gzipSync } from 'node:zlib';
import { ensureInstalled, fail, projectFolder, run } from './support.mjs';

const sources = ['app', 'assets', 'angular.json', 'tsconfig.json', 'tsconfig.app.json', 'package-lock.json'];
const outputFolder = path.join(projectFolder, 'dist', 'app');
const startPage = path.join(outputFolder, 'index.html');

/** Of `ng build`: fewer and larger files, which browsers load in less time. */
export const buildSettings = { NG_BUILD_OPTIMIZE_CHUNKS: '1' };

/** With small copies of the files for the way over a network. */
export async function ensureReady() {
  await ensureBuilt();
  if (!existsSync(`${startPage}.br`)) compress();
}

/** Enough for browser tests, which call it first: they load everything from this machine. */
export default async function ensureBuilt() {
  if (!isCurrent()) {
    const start = new Date();
    console.log('Die Anwendung wird gebaut …');
    const { code, output } = await run('npx', ['ng', 'build'], { quiet: true, env: buildSettings });
    if (code !== 0) {
      rmSync(startPage, { force: true }); // so that the next start tries again
      console.error(output);
      fail('Die Anwendung konnte nicht gebaut werden. Die Meldungen darüber sagen, woran es liegt.');
    }
    utimesSync(startPage, start, start); // sources saved during the build count as newer
  }
}

function isCurrent() {
  if (!existsSync(startPage)) return false;
  const built = statSync(startPage).mtimeMs;
  return sources.every((source) => newest(path.join(projectFolder, source)) <= built);
}

/** When something in it was last changed, added or removed; tests don't count. */
function newest(file) {
  const stats = statSync(file);
  if (!stats.isDirectory()) return file.endsWith('.spec.ts') ? 0 : stats.mtimeMs;
  return Math.max(stats.mtimeMs, ...readdirSync(file).map((name) => newest(path.join(file, name))));
}

/** Beside each text file, what a web server would send of it. Only for what everybody waits for is the best worth its time. */
function compress() {
  const firstDownload = readFileSync(startPage, 'utf8');
  for (const entry of readdirSync(outputFolder, { recursive: true, withFileTypes: true })) {
    const file = path.join(entry.parentPath ?? entry.path, entry.name);
    if (!entry.isFile() || !/\.(js|css|html|svg|json|wasm|mjs|txt)$/.test(file)) continue;
    const content = readFileSync(file);
    if (content.length < 1024 && file !== startPage) continue;
    const quality = firstDownload.includes(entry.name) ? 11 : content.length > 1_000_000 ? 5 : 9;
    writeFileSync(`${file}.br`, brotliCompressSync(content, { params: { [constants.BROTLI_PARAM_QUALITY]: quality } }));
    writeFileSync(`${file}.gz`, gzipSync(content));
  }
}

// `npm run build`: for whoever puts the application on a web server, or on a terminal.
if (process.argv[1] === fileURLToPath(import.meta.url)) {
  ensureInstalled();
  await ensureReady();
  console.log(`Die Anwendung liegt in ${path.relative(process.cwd(), outputFolder)}.`);
}
