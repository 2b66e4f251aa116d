/*
 * Lists offered panels, hands out their packages and inserts them as new panels. Downloading and
 * inserting both get the package through `bookedPackage`, which refuses locked offers, while the
 * list shows neither package nor lock. Inserting reads the package first and then creates, unpacks
 * and relinks the panels in one transaction.
 */
import type { FastifyInstance } from 'fastify';
import type { MarketplaceCategoryRecord } from '../../app/model/mappers/records/marketplace.record';
import { searchFor } from '../../app/model/texts/comparing';
import { Boards, knownGrids, newPanel } from '../boards/boards';
import { Copies, readPackage, relink, unpackPanel } from '../boards/panel-packages';
import type { StoredFile } from '../media/files';
import { type ListRules, pagedList } from '../store/paged-list';
import { found, Refusal } from '../store/refusal';
import { type Numbered, numbered } from '../store/schema';
import type { Services } from '../server';
import type { OfferedPanel } from '../world/marketplace';
import { sendFile } from './files';

/** Panels that others offer, ready to be used. */
export function marketplaceRoutes(core: FastifyInstance, { store }: Services): void {
  const boards = new Boards(store);
  const categories = store.records<MarketplaceCategoryRecord>('marketplace categories');
  const panels = store.records<OfferedPanel>('marketplace panels');

  core.get('/panel-marketplace/categories/roots', async () => categories.all());

  // Searches the tree for the wanted category and returns its id with those of everything below
  // it. If 2 contains 5 and 6, the result for 2 is [2, 5, 6]; an unknown id gives an empty list
  // and thus no panels.
  const idsWithin = (wanted: number, among = categories.all()): number[] =>
    among.flatMap(({ id, categories: inner }) => (id === wanted ? allIds([{ id, categories: inner }]) : idsWithin(wanted, inner)));
  const rules: ListRules<OfferedPanel> = {
    filters: {
      searchQuery: ({ name, description }, [text = '']) => searchFor(text)(name, description),
      // Only the exact text "true" hides locked offers; without the flag they are listed as well.
      onlyWithAccess: ({ isLocked }, [flag]) => flag !== 'true' || !isLocked,
    },
  };
  pagedList(
    core,
    '/panel-marketplace/panels',
    (_asker, { categoryId, includePanelsFromSubCategories }) => {
      if (categoryId === undefined) return panels.all();
      // Without the flag for subcategories, a panel must carry the category's own id.
      const wanted = includePanelsFromSubCategories === 'true' ? idsWithin(Number(categoryId)) : [Number(categoryId)];
      return panels.all().filter(({ categoryIds }) => categoryIds.some((id) => wanted.includes(id)));
    },
    ({ ksp: _ksp, isLocked: _isLocked, ...panel }) => panel,
    rules,
  );

  core.get<{ Params: { id: string } }>('/panel-marketplace/pictures/:id', async ({ params }, reply) => {
    const file = store.records<StoredFile>('files').get(params.id);
    // Files of another kind are treated as if they didn't exist, so this route gives out pictures
    // only.
    return sendFile(store, reply, found(file?.kind === 'pictures' ? file : undefined));
  });

  const bookedPackage = (id: number): string => {
    const { ksp, isLocked } = found(panels.get(id));
    if (isLocked) throw new Refusal(403, 'Diese Taste gehört zu einem Angebot, das nicht gebucht ist.');
    return ksp;
  };
  core.get<Numbered>('/panel-marketplace/panels/:id/ksp', { schema: numbered }, async ({ params }, reply) =>
    reply.type('application/octet-stream').send(Buffer.from(bookedPackage(params.id))),
  );
  // It lies where no participant comes by, until somebody has chosen its place.
  core.post<Numbered>('/panel-marketplace/panels/:id/insert', { schema: numbered }, async (request) => {
    // Lock and package are checked before the transaction begins, so a refusal here has written
    // nothing.
    const packed = readPackage(bookedPackage(request.params.id), request);
    const place = { parentGridId: knownGrids.calendarPanels, row: 0, column: 0 };
    return store.transaction(() => {
      const target = newPanel({ ...place, id: boards.panels.nextId() }, request.asker);
      const copies = new Copies();
      // `copies` is shared by both steps: unpacking has to come first, because links can be set
      // only when it is known which panels were copied.
      unpackPanel(boards, packed, target, copies);
      relink(boards, copies, () => false);
      return target.id;
    });
  });
}

/**
 * Puts a category before its descendants, down to any depth.
 */
function allIds(categories: Pick<MarketplaceCategoryRecord, 'id' | 'categories'>[]): number[] {
  return categories.flatMap(({ id, categories: inner }) => [id, ...allIds(inner)]);
}
