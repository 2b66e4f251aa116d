import { existsSync } from 'node:fs';
import type { AddressInfo } from 'node:net';
import { fileURLToPath } from 'node:url';
import { gzipSync } from 'node:zlib';
import multipart from '@fastify/multipart';
import staticFiles from '@fastify/static';
import fastify, { type FastifyError, type FastifyInstance, type onRequestAsyncHookHandler, type onSendAsyncHookHandler } from 'fastify';
import { checkAccess } from './people/access';
import { Identity } from './people/identity';
import { Refusal } from './store/refusal';
import { accessibilityRoutes } from './routes/accessibility';
import { aiRoutes } from './routes/ai';
import { calendarViewRoutes } from './routes/calendar-views';
import { calendarRoutes } from './routes/calendars';
import { contentRoutes } from './routes/contents';
import { conversionRoutes } from './routes/conversions';
import { exerciseCopyRoutes, exerciseRoutes } from './routes/exercises';
import { fileRoutes } from './routes/files';
import { gridRoutes } from './routes/grids';
import { imageSetRoutes } from './routes/image-sets';
import { layoutTemplateRoutes } from './routes/layout-templates';
import { learningPathRoutes } from './routes/learning-paths';
import { learningProgressRoutes } from './routes/learning-progress';
import { listRoutes } from './routes/lists';
import { localRoutes } from './routes/local';
import { historyRoutes } from './routes/history';
import { cardLoginRoutes, loginRoutes } from './routes/login';
import { pageTemplateRoutes } from './routes/page-templates';
import { panelLogRoutes } from './routes/panel-logs';
import { panelPackageRoutes } from './routes/panel-packages';
import { panelRoutes } from './routes/panels';
import { peopleRoutes } from './routes/people';
import { mapRoutes, placeRoutes } from './routes/places';
import { policyRoutes } from './routes/policies';
import { rightRoutes } from './routes/rights';
import { mediaPoolRoutes } from './routes/media-pool';
import { newsRoutes, pretendedSites, siteAddress } from './routes/pretended-sites';
import { sitePictureRoutes } from './routes/site-pictures';
import { resumeConversions } from './media/video';
import { speechRoutes } from './routes/speech';
import { statisticRoutes } from './routes/statistics';
import { storageRoutes } from './routes/storage';
import { studentTemplateRoutes } from './routes/student-templates';
import { surveyRoutes } from './routes/surveys';
import { systemVariableRoutes } from './routes/system-variables';
import { marketplaceRoutes } from './routes/marketplace';
import { openAnswerRoutes } from './routes/open-answers';
import { spottedErrorRoutes } from './routes/spotted-errors';
import { taskGuessRoutes } from './routes/task-guesses';
import { administrationRoutes, proxyRoutes } from './routes/terminals';
import { userRoutes } from './routes/user';
import { weatherRoutes } from './routes/weather';
import { Store } from './store/store';
import { answerStrictly } from './testing/strict-service';
import { type Terminal, terminalViewer } from './people/terminal';
import { fillWorld } from './world/world';

export interface BackendSettings {
  /** 0, or none: any free port. */
  port?: number;
  dataFolder: string;
  /** Pages on other ports of this machine that people may log in to. */
  otherOrigins?: string[];
  /** Of an access token, in seconds. */
  tokenLifetime?: number;
  /** How many new texts somebody who isn't an editor may have spoken a day. */
  dailySpeechLimit?: number;
  /** Bytes; larger uploads are refused. */
  largestFile?: number;
  /** The example terminal's PIN on its first day. */
  terminalPin?: string;
  /** For tests: admits no foreign pages, and answers as `testing/strict-service.ts` says. */
  isStrict?: boolean;
  /** For tests: pages run no scripts but the application's own, as in the strictest houses. */
  hasStrictPages?: boolean;
}

/** What the routes work with. */
export interface Services {
  readonly store: Store;
  readonly identity: Identity;
  /** Without a final slash. */
  readonly address: string;
  /** Where people open the application: while it is developed, at another port. */
  readonly pageAddress: string;
  readonly dailySpeechLimit: number;
}

export interface Backend extends Services {
  close(): Promise<void>;
}

type Resource = (scope: FastifyInstance, services: Services) => void;

const coreResources: Resource[] = [
  rightRoutes,
  cardLoginRoutes,
  userRoutes,
  peopleRoutes,
  accessibilityRoutes,
  policyRoutes,
  gridRoutes,
  panelRoutes,
  panelPackageRoutes,
  marketplaceRoutes,
  historyRoutes,
  statisticRoutes,
  studentTemplateRoutes,
  contentRoutes,
  fileRoutes,
  storageRoutes,
  conversionRoutes,
  mediaPoolRoutes,
  calendarRoutes,
  calendarViewRoutes,
  learningPathRoutes,
  learningProgressRoutes,
  listRoutes,
  layoutTemplateRoutes,
  pageTemplateRoutes,
  imageSetRoutes,
  speechRoutes,
  surveyRoutes,
  systemVariableRoutes,
  panelLogRoutes,
  taskGuessRoutes,
  exerciseCopyRoutes,
  spottedErrorRoutes,
  openAnswerRoutes,
  newsRoutes,
  sitePictureRoutes,
  placeRoutes,
  weatherRoutes,
];

const applicationFolder = fileURLToPath(new URL('../dist/app', import.meta.url));

/** Starts a back end for the pages of this machine, and of no other. */
export async function startBackend({
  port = 0,
  dataFolder,
  otherOrigins = [],
  tokenLifetime = 15 * 60,
  dailySpeechLimit = 500,
  largestFile = 512 * 1024 * 1024,
  terminalPin = '1234',
  isStrict = false,
  hasStrictPages = false,
}: BackendSettings): Promise<Backend> {
  const store = new Store(dataFolder);
  fillWorld(store, terminalPin);

  const server = fastify({
    forceCloseConnections: true,
    bodyLimit: 64 * 1024 * 1024,
    routerOptions: { maxParamLength: 500 },
    http: { maxHeaderSize: 256 * 1024 }, // addresses may name all participants of a house
  });
  let identity: Identity | undefined;
  const services: Services = {
    store,
    dailySpeechLimit,
    get address() {
      return `http://localhost:${(server.server.address() as AddressInfo).port}`;
    },
    get pageAddress() {
      return otherOrigins[0] ?? this.address;
    },
    get identity() {
      return (identity ??= new Identity(store, this.address, [this.address, ...otherOrigins], tokenLifetime));
    },
  };

  server.addHook('onRequest', async (request, reply) => {
    // Only this machine's own names: a foreign site can't reach us through a name of its own.
    const { hostname } = new URL(`http://${request.headers.host}`);
    if (hostname !== 'localhost' && hostname !== '127.0.0.1') throw new Refusal(403, 'Unbekannter Rechnername.');

    const { origin } = request.headers;
    if (!origin || origin === services.address || request.url.startsWith('/realms/')) return; // the identity server checks itself
    if (isStrict) return; // the browser keeps the answer from a page that isn't admitted
    const isOfTerminal = /^\/(terminal|proxy)\//.test(request.url); // there nobody logs in; the shell asks for its pages
    if (isOfTerminal || !otherOrigins.includes(origin)) throw new Refusal(403, 'Diese Seite darf hier nicht fragen.');
    reply.header('access-control-allow-origin', origin).header('access-control-expose-headers', 'location').header('vary', 'origin');
    if (request.method !== 'OPTIONS') return;
    await reply
      .code(204)
      .header('access-control-allow-methods', 'GET, POST, PUT, PATCH, DELETE')
      .header('access-control-allow-headers', request.headers['access-control-request-headers'] ?? '*')
      .header('access-control-max-age', '600')
      .send();
  });

  // The rest of a refused upload is read nevertheless: the connection's next request lies behind it.
  server.addHook('onResponse', async ({ raw }) => {
    raw.unpipe();
    raw.resume();
  });

  server.setErrorHandler<FastifyError | Refusal>((error, _request, reply) => {
    const status = error.statusCode ?? 500;
    if (status >= 500) console.error(error);
    const message = error instanceof Refusal ? error.message : status < 500 ? 'Die Anfrage war fehlerhaft.' : 'Ein Fehler ist aufgetreten.';
    return reply.code(status).send(errorBody(message, error.message, error.name));
  });

  acceptBodies(server);
  await server.register(multipart, { limits: { fileSize: largestFile, files: 10_000, parts: 10_000 } });

  loginRoutes(server, services);
  localRoutes(server, services);
  mapRoutes(server);
  const add = (prefix: string, resources: Resource[], onRequest: onRequestAsyncHookHandler) =>
    server.register(
      async (scope) => {
        scope.addHook('onRequest', onRequest);
        for (const routes of resources) routes(scope, services);
        if (isStrict) answerStrictly(scope);
        scope.addHook('onSend', compress); // last, since other hooks read what is sent
      },
      { prefix },
    );
  const withToken: onRequestAsyncHookHandler = async (request) => {
    const asker = await services.identity.asker(request.headers.authorization);
    checkAccess(request, asker);
    if (asker) request.asker = asker;
  };
  const onTerminal: onRequestAsyncHookHandler = async (request) => {
    const terminal = store.records<Terminal>('terminals').get(terminalViewer.id);
    if (!terminal?.accessAllowed) throw new Refusal(403, 'Dieses Terminal ist gesperrt.');
    request.asker = terminalViewer;
    checkAccess(request, terminalViewer);
  };
  await add('/core', coreResources, withToken);
  await add('/terminal/core', coreResources, onTerminal);
  await add('/h5p', [exerciseRoutes], withToken);
  await add('/terminal/h5p', [exerciseRoutes], onTerminal);
  await add('/admin', [administrationRoutes], withToken);
  await add('/ai', [aiRoutes], withToken);
  await add('/proxy', [proxyRoutes], withToken);
  await pretendedSites(server);
  await application(server, services, hasStrictPages);

  await server.listen({ port, host: 'localhost' });
  resumeConversions(store);
  return Object.assign(services, {
    async close() {
      await server.close();
      store.close();
    },
  });
}

function errorBody(errorMessage: string, Message: string, OriginalExceptionName: string) {
  return { ApiResponse: { errorMessage }, Message, OriginalExceptionName };
}

const compress: onSendAsyncHookHandler = async (request, reply, payload) => {
  const isWanted = typeof payload === 'string' && payload.length > 1024 && request.headers['accept-encoding']?.includes('gzip');
  if (!isWanted) return payload;
  reply.header('content-encoding', 'gzip').removeHeader('content-length');
  return gzipSync(payload, { level: 3 });
};

function acceptBodies(server: FastifyInstance): void {
  const parseJson = server.getDefaultJsonParser('error', 'error');
  server.removeContentTypeParser('application/json');
  server.addContentTypeParser('application/json', { parseAs: 'string' }, (request, body, done) => {
    if (body === '') done(null, undefined);
    else parseJson(request, body as string, done);
  });
  server.addContentTypeParser('application/x-www-form-urlencoded', { parseAs: 'string' }, async (_request: unknown, body: string) =>
    Object.fromEntries(new URLSearchParams(body)),
  );
}

/**
 * What web servers send with the application's pages: see docs/operating.md. `others` is the address of the pretended
 * sites, which lack the certificate of real ones. The strictest servers admit no scripts but the application's own.
 */
function contentPolicy(others: string, hasStrictPages: boolean): string {
  const contents = `default-src 'self' https: data: blob: ${others} 'unsafe-inline' 'unsafe-eval'`;
  const scripts = hasStrictPages ? "; script-src 'self' 'wasm-unsafe-eval'; worker-src 'self' blob:" : '';
  return `${contents}${scripts}; object-src 'none'; base-uri 'self'; frame-ancestors 'self'`;
}

/** The built application, and the page for each of its own addresses. */
async function application(server: FastifyInstance, services: Services, hasStrictPages: boolean): Promise<void> {
  server.get('/assets/appsettings.json', () => {
    const { address, pageAddress } = services;
    return {
      coreUrl: `${address}/core/`,
      adminUrl: `${address}/admin/`,
      aiUrl: `${address}/ai/`,
      h5pUrl: `${address}/h5p/`,
      converterUrl: `${address}/core/convert/`,
      localProxyUrl: `${address}/proxy/`,
      keycloakUrl: `${address}/`,
      keycloakRealm: 'dadez',
      qrLoginUrl: `${pageAddress}/qr-login`,
      marketplaceUrl: `${address}/marketplace/`,
      videoPlatformUrl: `${siteAddress(services)}/`,
      mapTilesUrl: `${siteAddress(services)}/map/`,
      gameRepUrl: `${siteAddress(services)}/sites/games`,
      remoteMaintenanceUrl: `${siteAddress(services)}/sites/remote-maintenance.html`,
    };
  });
  const isBuilt = existsSync(applicationFolder);
  let policy: string | undefined;
  if (isBuilt) {
    await server.register(staticFiles, {
      root: applicationFolder,
      preCompressed: true,
      cacheControl: false,
      setHeaders: (reply, path) => {
        const isHashed = !path.includes('assets') && /-[\w-]{8}\.\w+(\.(br|gz))?$/.test(path);
        reply.setHeader('cache-control', isHashed ? 'public, max-age=31536000, immutable' : 'no-cache');
        // Once: a server that is closing has no address any more.
        policy ??= contentPolicy(siteAddress(services), hasStrictPages);
        reply.setHeader('content-security-policy', policy);
        // Only HTTPS isn't asked for: this machine does without.
        reply.setHeader('x-content-type-options', 'nosniff');
        reply.setHeader('referrer-policy', 'strict-origin-when-cross-origin');
      },
    });
  }
  server.setNotFoundHandler((request, reply) => {
    const isPage = request.method === 'GET' && request.headers.accept?.includes('text/html');
    if (!isPage) return reply.code(404).send(errorBody('Das gibt es nicht.', `${request.method} ${request.url}`, 'NotFound'));
    // People are known by the address "localhost" only.
    if (!request.headers.host?.startsWith('localhost')) return reply.redirect(services.address + request.url);
    if (isBuilt) return reply.sendFile('index.html');
    return reply.type('text/html; charset=utf-8').send('<p>Die Anwendung ist noch nicht gebaut. Das erledigt <code>npm start</code>.</p>');
  });
}
