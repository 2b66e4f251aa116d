/** `npm run kiosk`: shows the kiosk window on a desk; the local back end stands in for the terminal's services. */
import { spawn } from 'node:child_process';
import { mkdirSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { ensureReady } from './build.mjs';
import { ensureInstalled, fail, projectFolder, run } from './support.mjs';

const { env, platform } = process;
if (platform === 'linux' && !env.DISPLAY && !env.WAYLAND_DISPLAY) {
  fail('Das Kioskfenster braucht einen Bildschirm, und DISPLAY ist nicht gesetzt. Bitte an einem Gerät mit grafischer Oberfläche starten.');
}
if (process.getuid?.() === 0) fail('Als „root“ startet der Browser nicht. Bitte „npm run kiosk“ als gewöhnlicher Benutzer ausführen.');

ensureInstalled();
await ensureReady();

// A back end that is already running is used, with whatever has been built in it. Ours takes the usual place, so that there
// is never a second one at work on the same data.
const backend = `http://localhost:${env.PORT ?? 4200}`;
const ownBackend = (await answers(backend))
  ? undefined
  : spawn(process.execPath, ['--import', 'tsx', 'backend/main.ts'], { cwd: projectFolder, env, stdio: ['ignore', 'ignore', 'inherit'] });

const dataFolder = path.join(projectFolder, '.data', 'kiosk');
const configFile = path.join(dataFolder, 'appsettings.json');
mkdirSync(dataFolder, { recursive: true });
const services = { coreUrl: `${backend}/terminal/core/`, h5pUrl: `${backend}/terminal/h5p/`, localProxyUrl: `${backend}/proxy/` };
writeFileSync(configFile, JSON.stringify(services, null, 2));

console.log('Das Kioskfenster öffnet sich. Beenden mit Alt+F4 oder hier mit Strg+C.');
const { code } = await run(process.execPath, ['--import', 'tsx', 'shell/main.ts'], {
  env: { DADEZ_CONFIG: configFile, DADEZ_DATA: dataFolder },
});
ownBackend?.kill();
process.exit(code === 10 ? 0 : code); // on a terminal the closed window has to come back; here it was enough

async function answers(address) {
  try {
    return (await fetch(`${address}/proxy/status`, { signal: AbortSignal.timeout(2000) })).ok;
  } catch {
    return false;
  }
}
