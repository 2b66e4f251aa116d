/** Starts the kiosk on a terminal. Settings come from the environment, see README.md. */
import { homedir } from 'node:os';
import path from 'node:path';
import { fileURLToPath } from 'node:url';
import { AlreadyRunning } from './page-server';
import { runShell } from './shell';
import { findChromium } from './window/find-chromium';

const { env, platform } = process;

/**
 * An empty XDG_CONFIG_HOME counts as unset, hence `||` there.
 */
function userFolder(): string {
  if (platform === 'win32') return env['APPDATA'] ?? homedir();
  if (platform === 'darwin') return path.join(homedir(), 'Library', 'Application Support');
  return env['XDG_CONFIG_HOME'] || path.join(homedir(), '.config');
}

/**
 * Counts from the folder above this file, so the defaults below hold in whatever directory the
 * kiosk is started.
 */
function projectFile(name: string): string {
  return fileURLToPath(new URL(`../${name}`, import.meta.url));
}

/**
 * The return type `never` tells the compiler that `browser` is set once the check below has
 * passed.
 */
function fail(message: string): never {
  console.error(message);
  process.exit(1);
}

const browser = env['DADEZ_BROWSER'] || findChromium();
if (!browser) {
  fail(
    'Kein Browser gefunden. Bitte Chromium, Google Chrome oder Microsoft Edge installieren oder DADEZ_BROWSER auf sein Programm setzen.',
  );
}

try {
  // Relative paths in DADEZ_CONFIG and DADEZ_DATA count from the working directory. Empty
  // variables give the defaults, such as port 4210.
  const exitCode = await runShell({
    port: Number(env['DADEZ_PORT'] || 4210),
    configFile: path.resolve(env['DADEZ_CONFIG'] || projectFile('shell/appsettings.json')),
    applicationFolder: projectFile('dist/app'),
    dataFolder: path.resolve(env['DADEZ_DATA'] || path.join(userFolder(), 'dadez-shell')),
    browser,
    browserArguments: env['DADEZ_DEBUG_PORT'] ? [`--remote-debugging-port=${env['DADEZ_DEBUG_PORT']}`] : [],
  });
  // Ends the process even if something still keeps it busy.
  process.exit(exitCode);
} catch (error) {
  if (error instanceof AlreadyRunning) fail('Das Dadez läuft auf diesem Gerät schon.');
  // Printed before `fail`, which doesn't return. Windows has no `getuid`, hence the `?.`.
  if (process.getuid?.() === 0) console.error('Als „root“ startet der Browser nicht: bitte das Dadez als gewöhnlicher Benutzer starten.');
  fail(`Das Fenster des Dadez lässt sich nicht öffnen: ${error instanceof Error ? error.message : String(error)}`);
}
