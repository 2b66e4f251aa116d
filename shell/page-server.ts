import { existsSync } from 'node:fs';
import type { AddressInfo } from 'node:net';
import path from 'node:path';
import { fileURLToPath } from 'node:url';
import staticFiles from '@fastify/static';
import fastify, { type FastifyInstance, type FastifyRequest } from 'fastify';
import { Services, servicesFolder } from './services';
import type { ShellPages } from './start-up';
import { SetupFault, type TerminalConfig } from './terminal-config';

export interface PageSettings {
  port: number;
  /** The built application. */
  applicationFolder: string;
  config: TerminalConfig;
}

const serverName = 'dadez-shell';
const ownFolder = fileURLToPath(new URL('.', import.meta.url));
const fontFolder = fileURLToPath(new URL('files/', import.meta.resolve('@fontsource/roboto/package.json')));

export class AlreadyRunning extends Error {}

/** Serves the loading page and the application to this machine's kiosk window. */
export class PageServer implements ShellPages {
  private constructor(
    private readonly server: FastifyInstance,
    private readonly settings: PageSettings,
    private readonly services: Services,
  ) {}

  /** @throws AlreadyRunning when the port belongs to another shell */
  static async start(settings: PageSettings): Promise<PageServer> {
    const services = new Services(settings.config);
    const server = await createServer(settings, services);
    try {
      await server.listen({ port: settings.port, host: 'localhost' });
    } catch (error) {
      if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error;
      if (await isShell(settings.port)) throw new AlreadyRunning();
      // Any other port does to tell people what is wrong; the application would miss there what it has stored.
      await server.listen({ port: 0, host: 'localhost' });
    }
    return new PageServer(server, settings, services);
  }

  get origin(): string {
    return `http://localhost:${this.port}`;
  }

  get loadingPage(): string {
    return `${this.origin}/shell/loading.html`;
  }

  get startPage(): string {
    return `${this.origin}/`;
  }

  ensureUsable(): void {
    const { port, applicationFolder } = this.settings;
    if (port !== 0 && this.port !== port) {
      throw new SetupFault(`Ein anderes Programm belegt den Anschluss ${port}. Bitte das Gerät neu starten.`);
    }
    if (!existsSync(path.join(applicationFolder, 'index.html'))) {
      throw new SetupFault(`Die Dateien der Anwendung fehlen. Bitte das Dadez neu installieren: ${applicationFolder}`);
    }
  }

  /** The window is about to show another page, or the same one anew. */
  leavePage(): void {
    this.services.leavePage();
  }

  close(): Promise<void> {
    return this.server.close();
  }

  private get port(): number {
    return (this.server.server.address() as AddressInfo).port;
  }
}

async function createServer({ applicationFolder }: PageSettings, services: Services): Promise<FastifyInstance> {
  const server = fastify({
    forceCloseConnections: true,
    // Pages may put "./" before absolute paths, which gives two slashes.
    rewriteUrl: ({ url = '/' }) => (url.startsWith(servicesFolder) ? url : url.replace(/^[^?]*/, (place) => place.replace(/\/{2,}/g, '/'))),
  });
  server.addHook('onRequest', async (request, reply) => {
    reply.header('server', serverName);
    // A foreign site can't reach these pages through a name of its own.
    if (request.hostname !== 'localhost') return reply.code(403).send('Unknown host');
    if (isDocument(request)) services.enterPage();
    // An embedded site may send the window elsewhere. With an empty answer it stays where it is.
    if (isDocument(request) && isFromOtherSite(request)) return reply.code(204).send();
    return undefined;
  });
  server.get('/assets/appsettings.json', async ({ host }, reply) => {
    reply.header('cache-control', 'no-cache');
    return services.settingsFor(`http://${host}`);
  });
  // An embedded site, be it on this machine, is never of the same origin, and no answer may become a page of ours.
  services.addRoutes(server, (request) => request.headers['sec-fetch-site'] === 'same-origin' && !isDocument(request));
  // The window's icon is that of its page.
  for (const address of ['/shell/icon.png', '/favicon.ico']) {
    server.get(address, (_request, reply) => reply.type('image/png').sendFile('icon.png', ownFolder));
  }
  await server.register(staticFiles, { root: fontFolder, prefix: '/shell/fonts/', decorateReply: false });
  await server.register(staticFiles, { root: path.join(ownFolder, 'loading'), prefix: '/shell/', decorateReply: false });
  await server.register(staticFiles, { root: applicationFolder, prefix: '/' });
  // The application's own routes: it finds its way from the start page.
  server.setNotFoundHandler((request, reply) => {
    const isRoute = request.method === 'GET' && !path.extname(new URL(request.url, 'http://localhost').pathname);
    return isRoute ? reply.sendFile('index.html') : reply.code(404).send('Not found');
  });
  return server;
}

function isDocument({ headers }: FastifyRequest): boolean {
  return headers['sec-fetch-mode'] === 'navigate';
}

/** "none" is the shell's own wish. */
function isFromOtherSite({ headers }: FastifyRequest): boolean {
  return ['cross-site', 'same-site'].includes(String(headers['sec-fetch-site']));
}

async function isShell(port: number): Promise<boolean> {
  try {
    const answer = await fetch(`http://localhost:${port}/shell/loading.html`, { signal: AbortSignal.timeout(3000) });
    return answer.headers.get('server') === serverName;
  } catch {
    return false;
  }
}
