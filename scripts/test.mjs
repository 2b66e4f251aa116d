/** `npm test`: installs what is missing, then types, lint, unit tests and browser tests. */
import { spawnSync } from 'node:child_process';
import { existsSync, mkdirSync, readFileSync, rmSync } from 'node:fs';
import path from 'node:path';
import { buildSettings } from './build.mjs';
import { ensureInstalled, fail, findProgram, projectFolder, run } from './support.mjs';

const resultFolder = path.join(projectFolder, 'dist', 'test-results');

/**
 * Browser tests need these programs; their names are those of Debian's packages. The browser without windows halves the
 * processor time of most tests, which otherwise take the usual one.
 */
function ensureBrowser() {
  const needed = {
    chromium: ['chromium', 'chromium-browser', 'google-chrome'],
    xvfb: ['Xvfb'],
    openbox: ['openbox'],
    xdotool: ['xdotool'],
  };
  const missing = Object.keys(needed).filter((name) => !findProgram(...needed[name]));
  const canInstall = process.getuid?.() === 0 && findProgram('apt-get');
  if (canInstall && !findProgram('chromium-headless-shell')) install('chromium-headless-shell');
  if (missing.length === 0) return;
  if (!canInstall) fail(`Für die Browsertests fehlen Programme. Bitte einmal ausführen:\n  sudo ${installation(...missing)}`);
  if (!install(...missing)) {
    fail(`Die Systempakete konnten nicht installiert werden. Bitte ausführen:\n  sudo ${installation(...missing)}`);
  }
}

const installation = (...packages) => `apt-get install -y --no-install-recommends ${packages.join(' ')}`;

function install(...packages) {
  console.log(`Systempakete werden installiert: ${packages.join(' ')}`);
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
  spawnSync('apt-get', ['update', '-qq'], { stdio: 'ignore', env });
  return spawnSync(installation(...packages), { shell: true, stdio: ['ignore', 'ignore', 'inherit'], env }).status === 0;
}

const counts = { passed: 0, failed: 0 };

/** Adds up what a runner wrote; a runner that wrote nothing counts as one failure. */
function count(file, read) {
  try {
    const { passed, failed } = read(JSON.parse(readFileSync(file, 'utf8')));
    counts.passed += passed;
    counts.failed += failed;
  } catch {
    counts.failed += 1;
  }
}
const vitestCounts = (result) => ({ passed: result.numPassedTests, failed: result.numFailedTests });
const playwrightCounts = ({ stats }) => ({ passed: stats.expected + stats.flaky, failed: stats.unexpected });

let broken = false;

/** Runs one check; what it printed is shown only when it fails. */
async function step(name, args, options = {}) {
  const start = Date.now();
  const { code, output } = await run('npx', args, { quiet: true, ...options });
  if (code !== 0) {
    broken = true;
    console.log(output);
  }
  console.log(`${code === 0 ? '✓' : '✗'} ${name} (${Math.round((Date.now() - start) / 1000)} s)`);
  return code === 0;
}

ensureInstalled();
ensureBrowser();
rmSync(resultFolder, { recursive: true, force: true });
mkdirSync(resultFolder, { recursive: true });
console.log('Alles wird geprüft. Das dauert eine Weile; was fertig ist, steht hier mit seinem Ergebnis.');
const appResults = path.join(resultFolder, 'app.json');
const nodeResults = path.join(resultFolder, 'node.json');
const browserResults = path.join(resultFolder, 'browser.json');

// The build checks the templates' types, too; browser tests use what it makes. They come last, alone: what they do takes time
// as it does for people.
const [built] = await Promise.all([
  step('build', ['ng', 'build'], { env: buildSettings }),
  step('types', ['tsc', '-p', 'tsconfig.node.json']),
  step('lint', ['eslint', '--max-warnings', '0', '.']),
  step('format', ['prettier', '--check', '--log-level', 'warn', '.']),
  // Several workers would each load the whole application: twice the work for nearly the same time.
  step('unit tests: application', ['ng', 'test', '--reporters=default', '--reporters=json', `--output-file=${appResults}`], {
    env: { VITEST_MAX_WORKERS: '1' },
  }),
  step('unit tests: shell, back end', ['vitest', 'run', '--reporter=default', '--reporter=json', `--outputFile=${nodeResults}`]),
]);
count(appResults, vitestCounts);
count(nodeResults, vitestCounts);
if (built && existsSync(path.join(projectFolder, 'playwright.config.ts'))) {
  await step('browser tests', ['playwright', 'test', '--reporter=list,json'], { env: { PLAYWRIGHT_JSON_OUTPUT_FILE: browserResults } });
  count(browserResults, playwrightCounts);
}

console.log(`\nTests passed: ${counts.passed}\nTests failed: ${counts.failed}`);
process.exit(broken || counts.failed > 0 ? 1 : 0);
