import { type ChildProcess, execFileSync, spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync } from 'node:fs';
import { chmod, mkdir, mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { type IncomingMessage, type Server, type ServerResponse, createServer } from 'node:http';
import type { Readable } from 'node:stream';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { fileURLToPath } from 'node:url';
import { gzipSync } from 'node:zlib';
import { type Page, test as base, chromium, expect } from '@playwright/test';
import type { Settings } from '../../app/core/platform/config/app-config';
import { type Backend, startBackend } from '../../backend/server';
import { findProgram } from '../../scripts/support.mjs';
import type { ShellSettings } from '../../shell/shell';
import { freePort } from './free-port';
import type { ServiceProcess } from './service-process';

export { expect } from '@playwright/test';

/** Pretends to be the terminal's local proxy, on its good and bad days, and the sites that boards embed. */
export class Surroundings {
  status: object | string = { hasIdentification: true, hasToken: true };
  commands: object[] = [];
  readonly executed: string[] = [];
  /** Pages of foreign sites by their path. Those without a body never come. */
  readonly pages: Record<string, { status?: number; headers?: Record<string, string>; body?: string }> = {};
  readonly visited: string[] = [];
  private server: Server | undefined;
  private port = 0;

  /** Another site than the shell's pages, which come from "localhost". */
  get site(): string {
    return `http://127.0.0.1:${this.port}`;
  }

  /** Another port of the same site, which the browser draws in the same process as the shell's pages. */
  get neighbour(): string {
    return `http://localhost:${this.port}`;
  }

  get proxy(): string {
    return `${this.neighbour}/proxy/`;
  }

  async start(): Promise<void> {
    this.port ||= await freePort();
    this.server = createServer((request, response) => this.answer(request, response));
    this.server.listen(this.port);
    await once(this.server, 'listening');
  }

  async stop(): Promise<void> {
    this.server?.closeAllConnections();
    this.server?.close();
    if (this.server?.listening) await once(this.server, 'close');
  }

  private answer({ method, url = '' }: IncomingMessage, response: ServerResponse): void {
    const place = url.replace(/^\/proxy\//, '');
    if (place === url) {
      this.visited.push(url);
      const page = this.pages[url];
      if (page && page.body === undefined) return;
      response.writeHead(page ? (page.status ?? 200) : 404, { 'content-type': 'text/html', 'content-encoding': 'gzip', ...page?.headers });
      response.end(gzipSync(page?.body ?? ''));
    } else if (place === 'status') {
      response.end(typeof this.status === 'string' ? this.status : JSON.stringify(this.status));
    } else if (place === 'commands') {
      response.end(JSON.stringify(this.commands));
    } else {
      this.executed.push(`${method} ${place}`);
      response.end();
    }
  }
}

export interface Kiosk {
  /** What the window shows. */
  page: Page;
  /** Real touches and keys, which also reach what else is on the screen; in the words of `xdotool`. */
  input(...command: string[]): void;
  /** Gives the page anew after it has crashed. */
  connect(): Promise<Page>;
  /** Of the shell. */
  processId: number;
  /** Where the browser's developer tools answer. */
  devTools: string;
  /** The shell's exit code. */
  ended: Promise<unknown>;
  log(): Promise<string>;
  /** Only behind the real application. */
  backend?: Backend;
}

interface Fixtures {
  surroundings: Surroundings;
  /**
   * Starts the shell in a real window on a display of its own. `application` is the text of a start page; without
   * it the window shows the real application, with a back end for its boards and its proxy: `services`, if given.
   */
  openKiosk: (application?: string, services?: ServiceProcess) => Promise<Kiosk>;
  /** What else its browser is started with. */
  browserArguments: string[];
}

const isRoot = process.getuid?.() === 0;

export const test = base.extend<Fixtures, { display: string }>({
  browserArguments: [[], { option: true }],

  display: [
    async ({}, use) => {
      // The server picks a display that is free: other test runs may be going on.
      const screen = spawn('Xvfb', ['-displayfd', '3', '-screen', '0', '1920x1080x24', '-nolisten', 'tcp'], {
        stdio: ['ignore', 'ignore', 'ignore', 'pipe'],
      });
      const [number] = (await once(screen.stdio[3] as Readable, 'data')) as [Buffer];
      const display = `:${number.toString().trim()}`;
      // Without a window manager nothing fills the screen.
      const manager = spawn('openbox', { stdio: 'ignore', env: { ...process.env, DISPLAY: display } });
      await use(display);
      manager.kill();
      if (screen.kill()) await once(screen, 'exit');
    },
    { scope: 'worker' },
  ],

  surroundings: async ({}, use) => {
    const surroundings = new Surroundings();
    await surroundings.start();
    await use(surroundings);
    await surroundings.stop();
  },

  openKiosk: async ({ display, surroundings, browserArguments }, use) => {
    const folder = await mkdtemp(path.join(tmpdir(), 'dadez-kiosk-'));
    const inFolder = (name: string) => path.join(folder, name);
    let shell: ChildProcess | undefined;
    let backend: Backend | undefined;
    let running: Pick<Backend, 'close'> | undefined;

    await use(async (application, services) => {
      let shellPort = 0;
      let addresses: Settings = { coreUrl: `${surroundings.site}/`, localProxyUrl: surroundings.proxy };
      if (application === undefined) {
        shellPort = await freePort();
        const settings = { dataFolder: inFolder('backend'), isStrict: true };
        const { address } = (running = services ? await services.start(settings) : (backend = await startBackend(settings)));
        const terminal = `${address}/terminal`;
        addresses = { coreUrl: `${terminal}/core/`, h5pUrl: `${terminal}/h5p/`, localProxyUrl: services?.proxy ?? `${address}/proxy/` };
      } else {
        await mkdir(inFolder('app'));
        await writeFile(inFolder('app/index.html'), `<!doctype html><title>Boards</title>${application}`);
      }
      await writeFile(inFolder('appsettings.json'), JSON.stringify(addresses));
      // A profile of earlier days: the shell's settings hold there, too.
      await mkdir(inFolder('browser/Default'), { recursive: true });
      await writeFile(inFolder('browser/Default/Preferences'), JSON.stringify({ printing: { enabled: true } }));
      // The maintenance VPN of the machine that runs the tests is left alone.
      await mkdir(inFolder('bin'));
      await writeFile(inFolder('bin/sudo'), '#!/bin/sh\necho "sudo was asked for: $@" >&2\n');
      await chmod(inFolder('bin/sudo'), 0o755);

      const settings: ShellSettings = {
        port: shellPort,
        configFile: inFolder('appsettings.json'),
        applicationFolder: application === undefined ? fileURLToPath(new URL('../../dist/app', import.meta.url)) : inFolder('app'),
        dataFolder: folder,
        browser: findProgram('chromium', 'chromium-browser', 'google-chrome') ?? '',
        browserArguments: ['--remote-debugging-port=0', ...(isRoot ? ['--no-sandbox'] : []), ...browserArguments],
      };
      const program = fileURLToPath(new URL('kiosk-shell.ts', import.meta.url));
      shell = spawn(process.execPath, ['--import', 'tsx', program, JSON.stringify(settings)], {
        stdio: 'ignore',
        env: { ...process.env, DISPLAY: display, PATH: `${inFolder('bin')}:${process.env['PATH']}` },
      });

      const ended = once(shell, 'exit').then(([code]: unknown[]) => code);

      const portFile = inFolder('browser/DevToolsActivePort');
      await expect.poll(() => existsSync(portFile), { intervals: [50], timeout: 30_000 }).toBe(true);
      const [port] = (await readFile(portFile, 'utf8')).split('\n');
      const devTools = `http://127.0.0.1:${port}`;
      const connect = async () => {
        const browser = await chromium.connectOverCDP(devTools);
        const page = browser.contexts()[0]?.pages()[0];
        if (!page) throw new Error('The kiosk has no window');
        return page;
      };
      const processId = shell.pid ?? 0;
      return {
        page: await connect(),
        input: (...command) => void execFileSync('xdotool', command, { env: { ...process.env, DISPLAY: display } }),
        connect,
        processId,
        devTools,
        ended,
        backend,
        log: () => readFile(inFolder('logs/main.log'), 'utf8'),
      };
    });

    if (shell?.exitCode === null) {
      shell.kill('SIGKILL');
      await once(shell, 'exit');
    }
    await running?.close();
    await rm(folder, { recursive: true, force: true, maxRetries: 10 });
  },
});
