/*
 * Answers address searches from a list of towns, and draws the pieces of the map as PNG pictures.
 * Nothing is stored.
 */
import type { FastifyInstance } from 'fastify';
import { mapTile } from '../map/tile';
import { findTowns, type Town, towns } from '../map/towns';

/** Finds addresses, and where somebody is. */
export function placeRoutes(core: FastifyInstance): void {
  // A town's name becomes `city`, and the readable address is put together from its name and
  // region.
  const answer = ({ name: city, region, latitude, longitude }: Town) => ({
    city,
    latitude,
    longitude,
    formatted: `${city}, ${region}, Deutschland`,
  });
  core.get<{ Querystring: { text?: string } }>('/address/geocoding', ({ query }) => findTowns(query.text ?? '').map(answer));
  // Everybody is said to be in the first town of the list.
  core.get('/address/location', () => answer(towns[0]));
}

interface TileAddress {
  Params: { zoom: string; column: string; row: string };
}

/** The map that boards' editors look at, in pieces. */
export function mapRoutes(server: FastifyInstance): void {
  server.get<TileAddress>('/map/:zoom/:column/:row.png', async ({ params }, reply) => {
    // Loaded with the first tile and not when the server starts; later requests get the same
    // module from the cache.
    const { default: sharp } = await import('sharp');
    const drawing = mapTile(Number(params.zoom), Number(params.column), Number(params.row));
    return reply
      .type('image/png')
      .header('cache-control', 'max-age=86400')
      .send(await sharp(Buffer.from(drawing)).png().toBuffer());
  });
}
