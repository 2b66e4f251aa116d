import { type ChildProcess, spawn } from 'node:child_process';
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { isDeepStrictEqual } from 'node:util';

export interface ChromiumOptions {
  program: string;
  /** Kept from start to start; no other browser may use it. */
  profileFolder: string;
  extraArguments?: string[];
}

type Preferences = { [name: string]: unknown };

/** Settings that no switch offers. Without them a terminal would ask its visitors whether to save a password. */
const preferences: Preferences = {
  autofill: { profile_enabled: false },
  browser: { enable_spellchecking: false },
  credentials_enable_service: false,
  custom_handlers: { enabled: false },
  intl: { accept_languages: 'de-DE,de' },
  // Addresses that would start another program, or show the browser's own pages.
  policy: {
    url_blocklist: ['*'],
    url_allowlist: ['http://*', 'https://*', 'about:*', 'blob:*', 'data:*', 'devtools://*'],
  },
  // With the first alone the reader of PDFs still opens the print window, from where touches lead to the system's settings.
  printing: { enabled: false, print_preview_disabled: true },
  // Embedded sites need their cookies to log people in.
  profile: { cookie_controls_mode: 0, default_content_setting_values: { geolocation: 2, notifications: 2 } },
  translate: { enabled: false },
};

/** The same, for the browser as a whole. Sites that ask for a password in the browser's own dialog would stop the window. */
const browserState: Preferences = { auth: { schemes: 'negotiate' } };

const switches = [
  '--remote-debugging-pipe',
  '--kiosk',
  '--app=data:text/html,<body>',
  '--window-position=0,0',
  '--window-size=1920,1080',
  '--js-flags=--max-old-space-size=4096',
  '--autoplay-policy=no-user-gesture-required',
  '--touch-events=enabled',
  '--disable-pinch',
  '--overscroll-history-navigation=0',
  '--no-first-run',
  '--no-default-browser-check',
  '--hide-crash-restore-bubble',
  '--noerrdialogs',
  '--password-store=basic',
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-sync',
  '--lang=de',
];

/** Starts the browser with one kiosk window. It ends by itself when this process does. */
export function startChromium({ program, profileFolder, extraArguments = [] }: ChromiumOptions): ChildProcess {
  writePreferences(path.join(profileFolder, 'Default', 'Preferences'), preferences);
  writePreferences(path.join(profileFolder, 'Local State'), browserState);
  // Without its relaunch Edge would leave our pipes behind.
  const edge = /edge/i.test(path.basename(program)) ? ['--edge-skip-compat-layer-relaunch'] : [];
  return spawn(program, [...switches, `--user-data-dir=${profileFolder}`, ...edge, ...extraArguments], {
    stdio: ['ignore', 'pipe', 'pipe', 'pipe', 'pipe'],
    env: { ...process.env, LANGUAGE: 'de' },
  });
}

/** Ours hold at every start, whatever the profile has gathered; the rest of it stays. */
function writePreferences(file: string, ours: Preferences): void {
  let gathered: unknown;
  try {
    gathered = JSON.parse(readFileSync(file, 'utf8'));
  } catch {
    // A new profile, or a damaged file, which the browser would leave aside, too.
  }
  const merged = merge(gathered, ours);
  if (isDeepStrictEqual(merged, gathered)) return; // the power may go at any moment, and with it a file being written
  mkdirSync(path.dirname(file), { recursive: true });
  writeFileSync(file, JSON.stringify(merged));
}

function merge(gathered: unknown, ours: Preferences): Preferences {
  const merged: Preferences = isGroup(gathered) ? { ...gathered } : {};
  for (const [name, value] of Object.entries(ours)) merged[name] = isGroup(value) ? merge(merged[name], value) : value;
  return merged;
}

function isGroup(value: unknown): value is Preferences {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}
