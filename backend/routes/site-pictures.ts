/*
 * Fetches a web page and lists its pictures, or fetches a single picture and passes it on. Both
 * routes go through `open`, which decides what may be fetched and turns failures into a refusal.
 */
import type { FastifyInstance } from 'fastify';
import type { Services } from '../server';
import { Refusal } from '../store/refusal';
import { fields } from '../store/schema';
import { siteAddress } from './pretended-sites';

interface Address {
  Body: { url: string };
}

/** The pictures of web pages. Only the pretended sites are read: a machine without internet has no others. */
export function sitePictureRoutes(core: FastifyInstance, services: Services): void {
  const address = { schema: { body: fields({ url: 'string' }) } };

  const open = async (url: string): Promise<Response> => {
    // Text that isn't an address ends in the same 404 as a foreign page, since the URL constructor
    // would throw.
    const { origin, pathname } = URL.canParse(url) ? new URL(url) : { origin: '', pathname: '' };
    // Compares the parsed parts, in which dot segments like "/sites/../" are already resolved.
    const isOurs = [siteAddress(services), services.address].includes(origin) && pathname.startsWith('/sites/');
    const response = isOurs ? await fetch(url) : undefined;
    if (!response?.ok) throw new Refusal(404, 'Diese Seite ist nicht erreichbar.');
    return response;
  };

  core.post<Address>('/files/htmls/websites', address, async ({ body }) => picturesIn(await (await open(body.url)).text(), body.url));

  core.post<Address>('/files/htmls/image', address, async ({ body }, reply) => {
    const response = await open(body.url);
    const type = response.headers.get('content-type') ?? '';
    // The type comes from the response, not from the ending of the address.
    if (!type.startsWith('image/')) throw new Refusal(415, 'Das ist kein Bild.');
    return reply.type(type).send(Buffer.from(await response.arrayBuffer()));
  });
}

/** Addresses of pictures, and drawings as addresses that hold them whole. */
function picturesIn(html: string, pageAddress: string): string[] {
  // For an `img` the group holds its source, which is resolved against the page: "a.png" on
  // /sites/x.html becomes /sites/a.png. For an `svg` the group is undefined and the whole match is
  // encoded.
  return [...html.matchAll(/<img\b[^>]*?\ssrc="([^"]+)"|<svg\b.*?<\/svg>/gs)].map(([drawing, source]) =>
    source ? new URL(source, pageAddress).href : `data:image/svg+xml,${encodeURIComponent(drawing)}`,
  );
}
