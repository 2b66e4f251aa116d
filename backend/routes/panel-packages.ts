/*
 * Hands out a panel as one downloadable package and fills an existing panel from such a package.
 * The download collects the panel, the records it names, the files and an id of this installation
 * into JSON. The upload reads that JSON, stores the files, and then writes the content and its
 * links in one transaction. The installation id decides whether links that lead out of the package
 * can be kept at all.
 */
import { randomUUID } from 'node:crypto';
import type { FastifyInstance } from 'fastify';
import type { Asker } from '../people/access';
import { Boards } from '../boards/boards';
import { createdBy, editedBy } from '../boards/history';
import { namedIn, withOwnNames } from '../boards/named-records';
import { Copies, packPanel, readPackage, relink, unpackPanel } from '../boards/panel-packages';
import { packFiles, unpackFiles } from '../media/packed-files';
import { Rights } from '../people/rights';
import { found } from '../store/refusal';
import { type Numbered, numbered } from '../store/schema';
import type { Store } from '../store/store';
import type { Services } from '../server';

export function panelPackageRoutes(core: FastifyInstance, { store }: Services): void {
  const boards = new Boards(store);

  /** What leads out of a package: who imports it may not get further than by a link of his own. */
  const mayLeadTo = (asker: Asker) => {
    const rights = new Rights(store, asker);
    // The panel is asked first, and the grid counts only if no such panel exists here. For panel
    // 12 and grid 4, an existing panel 12 alone decides; without it, grid 4 must exist and be
    // readable. With neither, the answer is no.
    return ({ panel, grid }: { panel?: number; grid?: number }) => {
      const linked = panel ? boards.panels.get(panel) : undefined;
      return linked ? rights.may('Read', linked) : !!grid && !!boards.grids.get(grid) && rights.mayOnBoard('Read', grid);
    };
  };

  core.get<Numbered & { Querystring: { includeAll?: string } }>(
    '/panels/:id/data',
    { schema: numbered },
    async ({ params, query, asker }, reply) => {
      const rights = new Rights(store, asker);
      const packed = packPanel(boards, found(boards.panels.get(params.id)), query.includeAll === 'true', (panel) =>
        rights.may('Read', panel),
      );
      // Built in steps, because each needs the one before: the named records are found from the
      // packed panel, and the files from the panel and the named records together.
      const whole = { ...packed, machine: machineId(store), named: namedIn(store, packed) };
      return reply.type('application/octet-stream').send(Buffer.from(JSON.stringify({ ...whole, files: packFiles(store, whole) })));
    },
  );
  core.put<Numbered>('/panels/:id/data', { schema: numbered }, async (request) => {
    const packed = readPackage(await (await request.file())?.toBuffer(), request);
    const target = found(boards.panels.get(request.params.id)); // only now: the upload took its time
    unpackFiles(store, packed.files ?? []);
    store.transaction(() => {
      // Packages without named records are taken as they are.
      const own = packed.named ? withOwnNames(store, packed, packed.named, createdBy(request.asker)) : packed;
      const copies = new Copies();
      // Here it is new, however old the original.
      const changed = { lastSignificantChange: new Date().toISOString(), meta: editedBy(request.asker, target.meta) };
      // The target is spread first, so the new dates win over its old ones.
      unpackPanel(boards, own, { ...target, ...changed }, copies);
      // Comes after unpacking, with the same copies object, so that both steps work on one list of
      // what was copied. For a package from another installation no link outwards is allowed,
      // since its ids would hit unrelated panels here.
      relink(boards, copies, packed.machine === machineId(store) ? mayLeadTo(request.asker) : () => false);
    });
  });
}

/** Elsewhere the same ids mean something else. */
function machineId(store: Store): string {
  // The first call makes a random id and stores it; later calls find that one. If it were
  // replaced, packages made before would count as foreign.
  const machines = store.records<{ id: string }>('machine');
  return machines.ids()[0] ?? machines.put({ id: randomUUID() }).id;
}
