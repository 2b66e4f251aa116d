import type { FastifyInstance } from 'fastify';
import { Boards } from '../boards/boards';
import { createdBy, editedBy } from '../boards/history';
import { namedIn, withOwnNames } from '../boards/named-records';
import { packPanel, readPackage, unpackPanel } from '../boards/panel-packages';
import { packFiles, unpackFiles } from '../media/packed-files';
import { Rights } from '../people/rights';
import { found } from '../store/refusal';
import { type Numbered, numbered } from '../store/schema';
import type { Services } from '../server';

export function panelPackageRoutes(core: FastifyInstance, { store }: Services): void {
  const boards = new Boards(store);

  core.get<Numbered & { Querystring: { includeAll?: string } }>(
    '/panels/:id/data',
    { schema: numbered },
    async ({ params, query, asker }, reply) => {
      const rights = new Rights(store, asker);
      const packed = packPanel(boards, found(boards.panels.get(params.id)), query.includeAll === 'true', (panel) =>
        rights.may('Read', panel),
      );
      const whole = { ...packed, named: namedIn(store, packed) };
      return reply.type('application/octet-stream').send(Buffer.from(JSON.stringify({ ...whole, files: packFiles(store, whole) })));
    },
  );
  core.put<Numbered>('/panels/:id/data', { schema: numbered }, async (request) => {
    const packed = readPackage(await (await request.file())?.toBuffer(), request);
    const target = found(boards.panels.get(request.params.id)); // only now: the upload took its time
    unpackFiles(store, packed.files ?? []);
    store.transaction(() => {
      const own = packed.named ? withOwnNames(store, packed, packed.named, createdBy(request.asker)) : packed;
      unpackPanel(boards, own, { ...target, meta: editedBy(request.asker, target.meta) });
    });
  });
}
