import { once } from 'node:events';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { type IncomingMessage, type Server, type ServerResponse, createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { text } from 'node:stream/consumers';
import { gzipSync } from 'node:zlib';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { PageServer } from './page-server';
import { TerminalConfig } from './terminal-config';

let folder: string;
let service: Server;
let address: string;
let pages: PageServer;
let answer: (request: IncomingMessage, response: ServerResponse) => unknown;

beforeEach(async () => {
  service = createServer((request, response) => void answer(request, response)).listen(0, 'localhost');
  await once(service, 'listening');
  address = `http://localhost:${(service.address() as AddressInfo).port}`;
  folder = mkdtempSync(path.join(tmpdir(), 'dadez-services-'));
  const file = path.join(folder, 'terminal.json');
  const settings = { coreUrl: `${address}/core/`, localProxyUrl: 'http://localhost:1/proxy/', h5pUrl: `${address}/h5p/`, aiUrl: 'http://' };
  writeFileSync(file, JSON.stringify({ ...settings, operatorNotice: 'Haus 3' }));
  pages = await PageServer.start({ port: 0, applicationFolder: folder, config: new TerminalConfig(file) });
});
afterEach(async () => {
  await pages.close();
  service.closeAllConnections();
  service.close();
  rmSync(folder, { recursive: true });
});

function ask(place: string, { headers, ...options }: RequestInit = {}): Promise<Response> {
  return fetch(`${pages.origin}/services/${place}`, { ...options, headers: { 'sec-fetch-site': 'same-origin', ...headers } });
}

it('gives the application addresses of its own in place of those of the services', async () => {
  expect(await (await fetch(`${pages.origin}/assets/appsettings.json`)).json()).toEqual({
    coreUrl: `${pages.origin}/services/coreUrl/`,
    localProxyUrl: `${pages.origin}/services/localProxyUrl/`,
    h5pUrl: `${pages.origin}/services/h5pUrl/`,
    aiUrl: 'http://',
    operatorNotice: 'Haus 3',
  });
});

it('passes on uploads and parts of files as they are, without what only browsers know', async () => {
  let asked: string[] = [];
  answer = async (request, response) => {
    const { method = '', url = '', headers } = request;
    asked = [method, url, String(headers.range), await text(request)];
    for (const name of ['origin', 'cookie', 'sec-fetch-site']) expect(headers[name]).toBeUndefined();
    expect(headers.host).toBe(new URL(address).host);
    response.writeHead(method === 'POST' ? 201 : 206, { location: '/core/files/7', 'content-range': 'bytes 0-1/9', 'set-cookie': 'a=b' });
    response.end('ab');
  };
  const film = 'x'.repeat(3_000_000);
  const headers = { origin: pages.origin, cookie: 'a=b', 'content-type': 'video/mp4' };
  const stored = await ask('coreUrl/files//videos?name=a%2Fb', { method: 'POST', body: film, headers });
  expect([stored.status, stored.headers.get('location')]).toEqual([201, `${pages.origin}/services/coreUrl/files/7`]);
  expect(asked).toEqual(['POST', '/core/files//videos?name=a%2Fb', 'undefined', film]);

  const part = await ask('coreUrl/files/7', { headers: { range: 'bytes=0-1' } });
  expect([part.status, part.headers.get('content-range'), part.headers.get('set-cookie'), await part.text()]).toEqual([
    206,
    'bytes 0-1/9',
    null,
    'ab',
  ]);
  expect(asked[2]).toBe('bytes=0-1');
});

it('asks nothing but the configured services, and only for pages of the application', async () => {
  answer = (_request, response) => response.end();
  const headers = (site: string, mode = 'cors') => ({ headers: { 'sec-fetch-site': site, 'sec-fetch-mode': mode } });
  const cases: [string, RequestInit, number][] = [
    ['coreUrl/grids/1', headers('same-origin'), 200],
    ['coreUrl/grids/1', headers('same-site'), 403],
    ['coreUrl/grids/1', headers('cross-site', 'no-cors'), 403],
    ['coreUrl/grids/1', headers(''), 403],
    ['coreUrl/%2e%2e/h5p/1', {}, 404],
    ['aiUrl/texts', {}, 404],
    ['operatorNotice/', {}, 404],
    [`${address}/core/`, {}, 404],
  ];
  for (const [place, options, status] of cases)
    expect([place, options, (await ask(place, options)).status]).toEqual([place, options, status]);
});

it('tells a service that is down from one that fails half-way', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => undefined);
  expect((await ask('localProxyUrl/status')).status).toBe(503);
  answer = (_request, response) => response.writeHead(200, { 'content-length': 9 }).write('half', () => response.destroy());
  await expect(ask('coreUrl/grids/1').then((cut) => cut.text())).rejects.toThrow();
});

it('ends requests that keep the next page waiting, but none that changes something', async () => {
  const ended: string[] = [];
  let arrived = 0;
  let finish = () => {};
  answer = (request, response) => {
    request.resume().on('end', () => arrived++);
    response.on('close', () => ended.push(`${request.method}`));
    finish = () => response.end('late');
  };
  const asked = [ask('coreUrl/grids/1')];
  await vi.waitUntil(() => arrived === 1);
  asked.push(ask('coreUrl/logs', { method: 'POST', body: '{}' }));
  await vi.waitUntil(() => arrived === 2);
  pages.leavePage();
  expect((await Promise.all(asked)).map(({ status }) => status)).toEqual([503, 503]);
  await vi.waitUntil(() => ended.length > 0);
  expect(ended).toEqual(['GET']);
  finish();
  await vi.waitUntil(() => ended.length === 2);
});

it('translates the addresses by which exercises name their files', async () => {
  const content = (base: string) => JSON.stringify({ integration: { url: base }, scripts: [`${base}/runtime.js`, 'choice.js'] });
  answer = (_request, response) => {
    response.writeHead(200, { 'content-type': 'application/json', 'content-encoding': 'gzip' }).end(gzipSync(content(`${address}/h5p`)));
  };
  expect(await (await ask('h5pUrl/7/play')).text()).toBe(content(`${pages.origin}/services/h5pUrl`));
  expect(await (await ask('coreUrl/7')).text()).toBe(content(`${address}/h5p`));
});
