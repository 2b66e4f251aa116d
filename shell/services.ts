import { type IncomingHttpHeaders, type IncomingMessage, Agent as PlainAgent, type ServerResponse, request as askPlainly } from 'node:http';
import { Agent as SecureAgent, request as askSecurely } from 'node:https';
import { PassThrough, pipeline } from 'node:stream';
import { text } from 'node:stream/consumers';
import { createGunzip } from 'node:zlib';
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { reasonOf } from './local-proxy';
import type { TerminalConfig } from './terminal-config';

/** Those settings of the application that name a service. */
const serviceKeys = ['coreUrl', 'adminUrl', 'aiUrl', 'h5pUrl', 'converterUrl', 'localProxyUrl'] as const;
type ServiceKey = (typeof serviceKeys)[number];

export const servicesFolder = '/services/';

/** Milliseconds that a service may be silent. Who asks has less patience; this is for requests that nobody ends. */
const patience = 6 * 60_000;

/** Belongs to one connection, or tells of the page: a service is asked by the terminal, and needn't know of its pages. */
const notForServices = /^(host|connection|keep-alive|upgrade|cookie|origin|referer|(sec|proxy)-.*)$/;
/** What one service stores in the browser would go to all, and to sites on this machine. */
const notForPages = /^(connection|keep-alive|transfer-encoding|set-cookie|clear-site-data)$/;

const agents = { plain: new PlainAgent({ keepAlive: true }), secure: new SecureAgent({ keepAlive: true }) };

/**
 * Passes requests of the application on to the terminal's services. Browsers let a page read only what comes from its own
 * address, or from services that admit it; ours needn't.
 */
export class Services {
  private readonly underWay = new Set<ServerResponse>();
  /** Until then (milliseconds) requests come from a page that is about to go. */
  private leavingUntil = 0;
  private rescue: NodeJS.Timeout | undefined;

  constructor(private readonly config: Pick<TerminalConfig, 'settings'>) {}

  /** The terminal's settings as the application reads them: with addresses of ours in place of the services' own. */
  settingsFor(origin: string): Record<string, unknown> {
    const settings = { ...this.config.settings };
    for (const key of serviceKeys) if (this.addressOf(key)) settings[key] = ourAddress(origin, key);
    return settings;
  }

  /** @param mayAsk whether a request comes from one of the application's own pages */
  addRoutes(server: FastifyInstance, mayAsk: (request: FastifyRequest) => boolean): void {
    void server.register(async (scope) => {
      // Before anybody reads the body, which may be a film.
      scope.addHook('onRequest', async (request, reply) => {
        if (!mayAsk(request)) return reply.code(403).send('Not for this page');
        if (Date.now() < this.leavingUntil) return reply.code(503).send();
        const [key = '', rest = ''] = splitAtSlash(request.raw.url?.slice(servicesFolder.length) ?? '');
        const target = this.targetOf(key, rest);
        if (!target) return reply.code(404).send('No such service');
        reply.hijack();
        this.passOn(request.raw, reply.raw, { key: key as ServiceKey, target, origin: `http://${request.host}` });
        return undefined;
      });
      scope.all(`${servicesFolder}*`, () => undefined);
    });
  }

  /**
   * The window asks for its next page. Browsers have six connections to us: while silent services hold them all, it doesn't
   * get through, and the page that waits for those answers is about to go.
   */
  leavePage(): void {
    clearTimeout(this.rescue);
    this.rescue = setTimeout(() => this.endRequests(), 1000).unref();
  }

  /** The window's wish has got through, whatever becomes of it. */
  enterPage(): void {
    clearTimeout(this.rescue);
    this.leavingUntil = 0;
  }

  private endRequests(): void {
    this.leavingUntil = Date.now() + 2000; // also for those that have waited for a connection
    // Browsers send a request again when its connection breaks: those that are unanswered get an answer.
    for (const response of this.underWay) {
      if (response.headersSent) response.destroy();
      else response.writeHead(503).end();
    }
  }

  private addressOf(key: string): string | undefined {
    const address = serviceKeys.some((known) => known === key) ? this.config.settings[key] : undefined;
    return typeof address === 'string' && /^https?:/.test(address) && URL.canParse(address) ? address : undefined;
  }

  /** Nothing outside the configured address. */
  private targetOf(key: string, rest: string): URL | undefined {
    const address = this.addressOf(key);
    if (!address || !URL.canParse(address + rest)) return undefined;
    const target = new URL(address + rest);
    return target.href.startsWith(new URL(address).href) ? target : undefined;
  }

  private passOn(request: IncomingMessage, response: ServerResponse, way: Way): void {
    const { method = 'GET', headers } = request;
    const isReading = method === 'GET' || method === 'HEAD';
    const isSecure = way.target.protocol === 'https:';
    const question = (isSecure ? askSecurely : askPlainly)(way.target, {
      method,
      headers: { ...without(headers, notForServices), ...(headers['accept-encoding']?.includes('gzip') && { 'accept-encoding': 'gzip' }) },
      // A kept connection may just be ending. What only reads can be sent again.
      agent: isReading && agents[isSecure ? 'secure' : 'plain'],
      timeout: patience,
    });
    const end = () => {
      this.underWay.delete(response);
      // What has been sent whole is for the service to finish.
      if (isReading || !request.complete) question.destroy();
    };
    this.underWay.add(response);
    response.once('close', end);
    question.once('response', (answer) => this.giveBack(answer, response, way));
    question.once('timeout', () => question.destroy(new Error('The service is silent')));
    question.on('error', (error: NodeJS.ErrnoException) => {
      if (response.headersSent || response.destroyed) return;
      if (isReading && question.reusedSocket && ['ECONNRESET', 'EPIPE'].includes(error.code ?? '')) {
        response.off('close', end);
        this.passOn(request, response, way);
        return;
      }
      console.warn(`${method} ${way.target.href} failed: ${reasonOf(error)}`);
      response.writeHead(503).end();
    });
    request.pipe(question);
  }

  private giveBack(answer: IncomingMessage, response: ServerResponse, { key, target, origin }: Way): void {
    if (response.headersSent || response.destroyed) {
      answer.resume(); // nobody waits for it any more
      return;
    }
    const { statusCode = 502 } = answer;
    const headers = without(answer.headers, notForPages);
    const { location } = headers;
    if (location && URL.canParse(location, target.href)) headers.location = this.locationFor(new URL(location, target).href, origin);
    // Exercises and films name their further files by the service's own address.
    const type = headers['content-type'] ?? '';
    const namesFiles = statusCode === 200 && (/mpegurl/i.test(type) || (key === 'h5pUrl' && type.includes('json')));
    // A failure half-way cuts the connection: the page must not take the rest for the whole.
    const done = () => undefined;
    if (!namesFiles) {
      response.writeHead(statusCode, headers);
      pipeline(answer, response, done);
      return;
    }
    const unpack = headers['content-encoding'] === 'gzip' ? createGunzip() : new PassThrough();
    response.writeHead(statusCode, without(headers, /^content-(length|encoding)$/));
    const theirs = withoutSlash(String(this.config.settings[key]));
    const ours = withoutSlash(ourAddress(origin, key));
    const translate = async function* (content: AsyncIterable<Buffer>) {
      yield (await text(content)).split(theirs).join(ours);
    };
    pipeline(answer, unpack, translate, response, done);
  }

  private locationFor(location: string, origin: string): string {
    for (const key of serviceKeys) {
      const address = this.addressOf(key);
      const base = address && new URL(address).href;
      if (base && location.startsWith(base)) return ourAddress(origin, key) + location.slice(base.length);
    }
    return location;
  }
}

interface Way {
  key: ServiceKey;
  target: URL;
  /** Where the asking page comes from. */
  origin: string;
}

function ourAddress(origin: string, key: ServiceKey): string {
  return `${origin}${servicesFolder}${key}/`;
}

function splitAtSlash(place: string): string[] {
  const end = place.indexOf('/');
  return end < 0 ? [place] : [place.slice(0, end), place.slice(end + 1)];
}

function withoutSlash(address: string): string {
  return address.replace(/\/$/, '');
}

function without(headers: IncomingHttpHeaders, names: RegExp): IncomingHttpHeaders {
  return Object.fromEntries(Object.entries(headers).filter(([name]) => !names.test(name)));
}
