import { spawn } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';

/** The programs of one browser, with a folder for what they leave behind: all of it is gone when the browser ends, or we do. */
export class Programs {
  folder = mkdtempSync(path.join(tmpdir(), 'dadez-browser-'));
  env = { ...process.env, HOME: this.folder, XDG_RUNTIME_DIR: this.folder, LANG: 'de_DE.UTF-8', LANGUAGE: 'de', TZ: 'Europe/Berlin' };
  #running = [];

  constructor() {
    process.once('exit', this.end);
  }

  start(name, args, env = {}) {
    const program = spawn(name, args, { env: { ...this.env, ...env }, stdio: ['ignore', 'pipe', 'ignore'] });
    program.on('error', () => undefined); // whoever waits for it says so
    this.#running.push(program);
    return program;
  }

  end = () => {
    process.off('exit', this.end);
    for (const program of this.#running.splice(0)) program.kill();
    rmSync(this.folder, { recursive: true, force: true, maxRetries: 5 });
  };
}
