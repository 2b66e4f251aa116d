/** What the scripts share. Plain Node: it runs before anything is installed. */
import { spawn, spawnSync } from 'node:child_process';
import { copyFileSync, existsSync, lstatSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import path from 'node:path';

export const projectFolder = path.dirname(path.dirname(fileURLToPath(import.meta.url)));

/** Ends the program with a message instead of a stack trace. */
export function fail(message) {
  console.error(`\n${message}\n`);
  process.exit(1);
}

/** Installs the packages when they are absent or the lock file has changed since. */
export function ensureInstalled() {
  const [major, minor] = process.versions.node.split('.').map(Number);
  if (major < 20 || (major === 20 && minor < 19) || major === 21 || (major === 22 && minor < 12)) {
    fail(`Node 20.19, 22.12 oder neuer wird gebraucht, hier läuft ${process.versions.node}.`);
  }
  const lockFile = path.join(projectFolder, 'package-lock.json');
  const packagesFolder = path.join(projectFolder, 'node_modules');
  // Linked from another clone: installing here would empty the folder that it works with.
  if (lstatSync(packagesFolder, { throwIfNoEntry: false })?.isSymbolicLink()) return;
  const installedLock = path.join(packagesFolder, '.lock-copy');
  if (existsSync(installedLock) && readFileSync(installedLock, 'utf8') === readFileSync(lockFile, 'utf8')) return;
  console.log('Pakete werden installiert …');
  const { status } = spawnSync('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'], {
    cwd: projectFolder,
    stdio: 'inherit',
    shell: process.platform === 'win32',
  });
  if (status !== 0) fail('Die Pakete konnten nicht installiert werden. Besteht eine Verbindung zur Paketquelle?');
  copyFileSync(lockFile, installedLock);
}

/** The first of these programs that is on the PATH. */
export function findProgram(...names) {
  const folders = (process.env.PATH ?? '').split(path.delimiter);
  for (const name of names) {
    const found = folders.map((folder) => path.join(folder, name)).find((file) => existsSync(file));
    if (found) return found;
  }
  return undefined;
}

/** Runs a program in the project's folder; resolves with its exit code and, when quiet, what it printed. */
export function run(command, args, { env = {}, quiet = false } = {}) {
  return new Promise((resolve) => {
    const child = spawn(command, args, {
      cwd: projectFolder,
      env: { ...process.env, ...env },
      stdio: quiet ? ['ignore', 'pipe', 'pipe'] : 'inherit',
      shell: process.platform === 'win32' && command !== process.execPath, // npm and npx are batch files there
    });
    let output = '';
    child.stdout?.on('data', (data) => (output += data));
    child.stderr?.on('data', (data) => (output += data));
    child.on('error', (error) => resolve({ code: 1, output: String(error) }));
    child.on('close', (code) => resolve({ code: code ?? 1, output }));
  });
}
