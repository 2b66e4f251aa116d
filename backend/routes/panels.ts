/*
 * Serves the panels of the boards: reading and listing, links between them, creating, copying and
 * moving, their content, the board behind them, the recycle bin and attachments. Each group of
 * routes makes its own Boards over the one shared store, so what one route writes the others read
 * from there. Changes mostly run through boards.changePanel, and steps that belong together are
 * wrapped in a transaction. Rights are made per request for the asker.
 */
import type { FastifyInstance } from 'fastify';
import type { ContentDescriptorRequest } from '../../app/model/mappers/records/content-descriptor.record';
import type { AttachmentRecord, PanelLinkRequest, PanelSettingsRecord } from '../../app/model/mappers/records/panel.record';
import { searchFor } from '../../app/model/texts/comparing';
import { type Asker, isStaff } from '../people/access';
import { Boards, knownGrids, newGrid, newPanel, type StoredPanel } from '../boards/boards';
import { pageShape, storePages } from '../boards/contents';
import { copyPanel } from '../boards/panel-packages';
import { receiveFile } from '../media/files';
import { type Person, startBoard } from '../people/people';
import { privateBoards } from '../people/private-boards';
import { Rights } from '../people/rights';
import { editedBy } from '../boards/history';
import { nameTree } from '../boards/name-tree';
import { type ListRules, pagedList } from '../store/paged-list';
import { found, Refusal } from '../store/refusal';
import { fields, type Numbered, numbered } from '../store/schema';
import type { Records, Store } from '../store/store';
import type { Services } from '../server';
import { defaultPanelSettings, systemVariable } from './system-variables';

interface Place {
  parentGridId: number;
  row: number;
  column: number;
}

/**
 * Shared by the requests that need a whole place: creating, copying and moving. Routes that change
 * only a part of it list their fields themselves.
 */
const place = { parentGridId: 'integer', row: 'integer', column: 'integer' } as const;

/** The tiles of boards with their pages, and those that were deleted. */
export function panelRoutes(core: FastifyInstance, services: Services): void {
  for (const routes of [readingRoutes, linkRoutes, placeRoutes, contentRoutes, boardBehindRoutes, deletionRoutes, attachmentRoutes])
    routes(core, services);
}

/** Tells whether somebody may see a panel. */
function readableBy(store: Store, asker: Asker) {
  // Made once for the asker and used for every panel that the returned function is given, so
  // callers should make it once per list and not once per panel.
  const rights = new Rights(store, asker);
  return (panel: Pick<StoredPanel, 'id' | 'parentGridId'>) => rights.may('Read', panel);
}

/** Lists of panels, and each for itself. */
function readingRoutes(core: FastifyInstance, { store }: Services): void {
  const boards = new Boards(store);
  const { panels, deletedPanels, pages } = boards;

  // These filters run on what candidates has already narrowed down. Those for ids and gridId
  // therefore mostly confirm the choice, but they still count when several of these parameters
  // come together, as only one of them picks the candidates.
  const rules: ListRules<StoredPanel> = {
    filters: {
      // Takes the parameter repeated, separated by commas, or both: ids=4,7&ids=9 names three
      // panels.
      ids: ({ id }, ids) => ids.some((text) => text.split(',').includes(String(id))),
      name: ({ name }, [text = '']) => searchFor(text)(name),
      gridId: ({ parentGridId }, [id]) => parentGridId === Number(id),
      creatorId: ({ meta }, [id]) => meta.createInformation.creatorId === id,
      editorId: ({ meta }, [id]) => meta.lastEditInformation.editorId === id,
    },
    orders: {
      panelName: ({ name }) => name,
      creationTime: ({ meta }) => meta.createInformation.createdAt,
      lastEditedTime: ({ meta }) => meta.lastEditInformation.editedAt,
    },
  };
  /** Only those that the query names, or those of the boards that it names: walking up from every panel there is takes seconds. */
  const candidates = (all: Records<StoredPanel>, { ids, gridId, recursiveParentGridId }: Record<string, unknown>) => {
    // The first parameter present decides: the boards below one, then a single board, then ids,
    // and without any of them all panels.
    if (recursiveParentGridId) return boards.gridsBelow(Number(recursiveParentGridId)).flatMap((id) => all.where('parentGridId', id));
    if (gridId) return all.where('parentGridId', Number(gridId));
    // One value or several are flattened into one text and split again: '4,7' and '4,9' become 4,
    // 7 and 9, so no panel is listed twice. Ids that no longer exist drop out without an error.
    return ids ? [...new Set([ids].flat().join().split(','))].flatMap((id) => all.get(Number(id)) ?? []) : all.all();
  };
  // Fastify prefers fixed path segments to parameters, so 'deleted' and 'names' do not end up as
  // ids in the route for a single panel.
  for (const [path, all] of [
    ['/panels', panels],
    ['/panels/deleted', deletedPanels],
  ] as const)
    pagedList(
      core,
      path,
      (asker, query) => candidates(all, query).filter(readableBy(store, asker)),
      (panel, asker) => boards.panelAnswer(panel, asker),
      rules,
    );
  // The pages are kept under the id of the panel and stay there when it is deleted, so they can
  // still be shown from the recycle bin.
  core.get<Numbered>('/panels/deleted/:id/pagecontents', { schema: numbered }, async ({ params }) => pages.get(params.id)?.pages ?? []);
  core.get('/panels/names', ({ asker }) => {
    const ownBoard = startBoard(store, asker);
    // Others know their own board only, where they see what is new, too.
    const known = [...privateBoards(store, boards)].filter(([gridId]) => isStaff(asker) || gridId === ownBoard);
    // The marking time is a system variable and is read anew for each request, so a change of it
    // shows at once.
    return nameTree(boards, readableBy(store, asker), systemVariable(store, 'new-panel-marking-time') as number, new Map(known));
  });

  core.get<Numbered>('/panels/:id', { schema: numbered }, ({ params, asker }) => boards.panelAnswer(found(panels.get(params.id)), asker));
  core.get<Numbered>('/panels/:id/pagecontents', { schema: numbered }, async ({ params }) => {
    // Refuses a panel that does not exist. Without this line it would look like one that merely
    // has no pages.
    found(panels.get(params.id));
    return pages.get(params.id)?.pages ?? [];
  });
}

/** Which panels lead to another one, and whom that concerns. */
function linkRoutes(core: FastifyInstance, { store }: Services): void {
  const boards = new Boards(store);
  const { panels } = boards;

  /** Names of the panels that lead to a panel, from the home board on. */
  const path = (panel: StoredPanel): string[] => {
    // Walks from the panel's own board upwards and collects the name of the panel leading to each
    // board; a board that no panel leads to adds nothing. A panel 'Tee' on the board behind
    // 'Küche' gives Tee, Küche, and reversed Küche, Tee. Equal names appear only once.
    const above = [panel.parentGridId, ...boards.gridsAbove(panel.parentGridId)].flatMap((id) => boards.panelAbove(id)?.name ?? []);
    return [...new Set([panel.name, ...above])].reverse();
  };
  core.get<Numbered>('/panels/linked-panel-ids/:id', { schema: numbered }, ({ params }) =>
    panels.where('linkedPanelId', params.id).map((panel) => ({ panelId: panel.id, path: path(panel) })),
  );
  /** Those whose home board, or a board below it, it is. The home board of all is nobody's own. */
  const ownersOf = (gridId: number): Person[] => {
    // The last of the boards above is the topmost. If nothing lies above, the board itself is the
    // last entry, so the list is never empty.
    const home = [gridId, ...boards.gridsAbove(gridId)].at(-1) ?? knownGrids.home;
    // For the common home board the list stays empty, and the caller then reports a route instead
    // of people.
    return home === knownGrids.home ? [] : store.records<Person>('people').where('rootGridId', home);
  };
  /** Boards elsewhere that show a piece of those behind a panel, with the name of the panel that leads to what they show. */
  const showingPiece = (panelId: number) => {
    // A panel without a board behind it asks for board 0 here.
    const behind = boards.gridsBelow(panels.get(panelId)?.navigationGridId ?? 0);
    const pieces = behind.flatMap((id) => boards.viewEntries.where('sourceGridId', id));
    const places = pieces.map(({ sourceGridId, targetGridId: gridId }) => ({ gridId, name: boards.panelAbove(sourceGridId)?.name ?? '' }));
    // Pieces shown within the boards behind the panel itself concern nobody else.
    return places.filter(({ gridId }) => !behind.includes(gridId));
  };
  core.get<Numbered>('/panels/affected-users/:id', { schema: numbered }, ({ params }) => {
    // Here the name is that of the linking panel, since this is what people press to get to the
    // one asked about.
    const linking = panels.where('linkedPanelId', params.id).map(({ parentGridId: gridId, name }) => ({ gridId, name }));
    // Both kinds of places are brought to the same shape first, so that boards that were left are
    // sorted out in one go.
    const seen = [...linking, ...showingPiece(params.id)].filter(({ gridId }) => !boards.isLeft(gridId));
    const places = seen.map((place) => ({ ...place, owners: ownersOf(place.gridId) }));
    // A place is reported either by its owners or, if it has none, as a route of two names: the
    // panel that leads to the board, and the one on it. A linking panel 'Tee' directly on the home
    // board gives 'Startseite' and 'Tee'.
    const routes = places.flatMap(({ gridId, name, owners }) =>
      owners.length ? [] : [[boards.panelAbove(gridId)?.name ?? 'Startseite', name] as const],
    );
    return {
      users: places.flatMap(({ owners }) => owners).map(({ firstName, lastName }) => ({ firstName, lastName })),
      // Several pieces of one board may lie side by side.
      dadezLinkedPanelRoutes: [...new Map(routes.map((route) => [route.join('\n'), route])).values()],
    };
  });
}

/** New panels, copies, and the way to another place. */
function placeRoutes(core: FastifyInstance, { store }: Services): void {
  const boards = new Boards(store);
  const { panels } = boards;

  core.post<{ Body: Place }>('/panels', { schema: { body: fields(place) } }, ({ body, asker }) => {
    // The result is not used: the call is there to refuse a board, and it does so before the
    // rights are asked and an id is taken.
    boards.reachable(body.parentGridId);
    new Rights(store, asker).demandOnBoard('Create', body.parentGridId);
    const { parentGridId, row, column } = body;
    const panel = newPanel({ id: panels.nextId(), parentGridId, row, column }, asker);
    // The default settings are read from the store at this moment and become the panel's own, so
    // later changes of the defaults do not reach it.
    return boards.panelAnswer(panels.put({ ...panel, settings: defaultPanelSettings(store) }), asker);
  });
  const copy = fields({ ...place, sourcePanelId: 'integer', includeAll: 'boolean' });
  core.post<{ Body: Place & { sourcePanelId: number; includeAll: boolean } }>(
    '/panels/copy',
    { schema: { body: copy } },
    ({ body, asker }) => {
      const { sourcePanelId, includeAll, parentGridId, row, column } = body;
      const source = found(panels.get(sourcePanelId));
      boards.reachable(parentGridId);
      const rights = new Rights(store, asker);
      // Copying needs two rights: reading the original and creating on the target board. Both are
      // demanded before the transaction, so a refusal has written nothing.
      rights.demand('Read', source);
      rights.demandOnBoard('Create', parentGridId);
      const place = { parentGridId, row, column };
      return store.transaction(() => {
        // The same test as for the lists goes along, made for this asker, so that copying can tell
        // which other panels he may read.
        const copied = copyPanel(boards, source, place, includeAll, asker, readableBy(store, asker));
        // There it is new, however old the original.
        const { createdAt } = copied.meta.createInformation;
        // Uses the creation time of the copy instead of a second clock reading, so both dates are
        // exactly equal. It shares the transaction with the copying, so no copy remains without
        // it.
        return boards.panelAnswer(found(panels.change(copied.id, { lastSignificantChange: createdAt })), asker);
      });
    },
  );

  // The id is spelled with a small p here, unlike in the request for a copy. Schema, type and
  // handler must keep the same spelling.
  const move = fields({ ...place, sourcepanelId: 'integer' });
  core.put<{ Body: Place & { sourcepanelId: number } }>('/panels/move', { schema: { body: move } }, async ({ body, asker }) => {
    const { sourcepanelId, parentGridId, row, column } = body;
    new Rights(store, asker).demand('UpdatePosition', found(panels.get(sourcepanelId)));
    checkMove(sourcepanelId, parentGridId, asker);
    boards.changePanel(sourcepanelId, asker, { parentGridId, row, column });
  });
  core.put<Numbered & { Body: Place }>(
    '/panels/:id/position',
    { schema: { ...numbered, body: fields({ row: 'integer', column: 'integer' }) } },
    async ({ params, body, asker }) => {
      // Moves within the board only. A parentGridId in the body is not passed on, so this route
      // cannot get round checkMove.
      boards.changePanel(params.id, asker, { row: body.row, column: body.column });
    },
  );
  core.put<Numbered & { Body: Place }>(
    '/panels/:id/parentgrid',
    { schema: { ...numbered, body: fields({ parentGridId: 'integer' }) } },
    async ({ params, body, asker }) => {
      checkMove(params.id, body.parentGridId, asker);
      // Row and column stay as they were on the former board.
      boards.changePanel(params.id, asker, { parentGridId: body.parentGridId });
    },
  );
  // The handlers above use this constant before it is defined in the text. That works because they
  // run only on requests, when the registration has long finished.
  const checkMove = (panelId: number, gridId: number, asker: Asker) => {
    boards.reachable(gridId);
    // If panel 5 leads to board 20 and is to move to board 21 below it, the boards from the target
    // upwards are 21, 20 and so on. They contain 20, so the move is refused. A panel with no board
    // behind it can go anywhere in this respect.
    const { navigationGridId: behind, parentGridId } = found(panels.get(panelId));
    // Staying on the same board needs no right to create there.
    if (gridId !== parentGridId) new Rights(store, asker).demandOnBoard('Create', gridId);
    // A panel on the board behind it could never be reached again.
    if (behind && [gridId, ...boards.gridsAbove(gridId)].includes(behind))
      throw new Refusal(409, 'Eine Taste kann nicht auf ihre eigene Unterebene verschoben werden.');
  };
}

/** What a panel shows, and how. */
function contentRoutes(core: FastifyInstance, { store }: Services): void {
  const boards = new Boards(store);
  const { panels, pages } = boards;

  core.put<Numbered & { Body: { name: string } }>(
    '/panels/:id/name',
    { schema: { ...numbered, body: fields({ name: 'string' }) } },
    async ({ params, body, asker }) => {
      boards.changePanel(params.id, asker, { name: body.name });
    },
  );
  core.put<Numbered & { Body: PanelSettingsRecord }>(
    '/panels/:id/settings',
    { schema: { ...numbered, body: { type: 'object' } } },
    async ({ params, body, asker }) => {
      // The body takes the place of the former settings as a whole, so a client has to send those
      // it wants to keep as well.
      boards.changePanel(params.id, asker, { settings: body });
    },
  );

  const pageList = { schema: { ...numbered, body: pageShape } };
  // One marked page is enough. Otherwise the empty object adds nothing when it is spread, and the
  // former date stays.
  const significantChange = (body: ContentDescriptorRequest[]) =>
    body.some((page) => page.hasSignificantChanges) ? { lastSignificantChange: new Date().toISOString() } : {};
  core.put<Numbered & { Body: ContentDescriptorRequest[] }>('/panels/:id/panelcontent', pageList, async ({ params, body, asker }) => {
    store.transaction(() =>
      boards.changePanel(params.id, asker, { panelContentDescriptors: storePages(store, body), ...significantChange(body) }),
    );
  });
  core.put<Numbered & { Body: ContentDescriptorRequest[] }>('/panels/:id/pagecontent', pageList, async ({ params, body, asker }) => {
    store.transaction(() => {
      // The flag repeats whether there are pages, so that lists need not load them. It is written
      // in one transaction with the pages, or the two could contradict each other.
      boards.changePanel(params.id, asker, { hasPageContent: body.length > 0, ...significantChange(body) });
      // Replaces the whole list; an empty one is stored, too, and reads like none.
      pages.put({ id: params.id, pages: storePages(store, body) });
    });
  });

  core.put<Numbered & { Body: PanelLinkRequest }>(
    '/panels/:id/linkedpanel',
    { schema: { ...numbered, body: { type: 'object' } } },
    async ({ params, body, asker }) => {
      // A missing, null or zero id removes the link. An id that is given must belong to an
      // existing panel that the asker may read, since its name and content may be taken over
      // below.
      const linked = body.linkedPanelId ? found(panels.get(body.linkedPanelId)) : undefined;
      if (linked) new Rights(store, asker).demand('Read', linked);
      // The look is copied once, at the time of linking. Without overridePanelContent the panel
      // keeps its own name and content.
      const look =
        linked && body.overridePanelContent ? { panelContentDescriptors: linked.panelContentDescriptors, name: linked.name } : {};
      boards.changePanel(params.id, asker, { linkedPanelId: linked?.id ?? null, panelAction: body.panelAction ?? null, ...look });
    },
  );
}

/** The board behind a panel. */
function boardBehindRoutes(core: FastifyInstance, { store }: Services): void {
  const boards = new Boards(store);
  const { grids } = boards;

  const newGridBody = fields({ rows: 'integer', columns: 'integer' });
  core.post<Numbered & { Body: { rows: number; columns: number } }>(
    '/panels/:id/navigation-grid',
    { schema: { ...numbered, body: newGridBody } },
    ({ params, body, asker }) =>
      store.transaction(() => {
        // Somebody else has made one meanwhile, and may have filled it.
        if (found(boards.panels.get(params.id)).navigationGridId) throw new Refusal(409, 'Die Taste hat inzwischen ein Untermenü.');
        // The board is made first because the panel needs its id. Both happen in one transaction,
        // so a failing change of the panel leaves no board behind that nothing leads to.
        const grid = grids.put(newGrid(grids.nextId(), body.rows, body.columns, asker));
        boards.changePanel(params.id, asker, { navigationGridId: grid.id });
        return boards.gridAnswer(grid.id, asker);
      }),
  );
  core.delete<Numbered>('/panels/:id/navigation-grid', { schema: numbered }, async ({ params, asker }) => {
    // Clears the reference only; the route itself does not remove the board. Afterwards the check
    // above lets a new one be made.
    boards.changePanel(params.id, asker, { navigationGridId: null });
  });
}

/** Into the recycle bin and back. */
function deletionRoutes(core: FastifyInstance, { store }: Services): void {
  const boards = new Boards(store);
  const { panels, deletedPanels } = boards;

  core.delete<Numbered>('/panels/:id', { schema: numbered }, async ({ params, asker }) => {
    const panel = found(panels.get(params.id));
    store.transaction(() => {
      // Comes while the panel is still among the others, and inside the transaction, so that a
      // failure later on undoes this step as well.
      boards.leaveBoardOf(panel);
      // Whoever deletes it is entered as last editor, which lets the list of deleted panels be
      // filtered and ordered by who deleted and when.
      deletedPanels.put({ ...panel, meta: editedBy(asker, panel.meta) });
      panels.remove(panel.id);
    });
  });
  core.put<Numbered>('/panels/:id/restore', { schema: numbered }, async ({ params, asker }) => {
    const panel = found(deletedPanels.get(params.id));
    store.transaction(() => {
      // The panel returns with its old id and place, so the pages kept under that id belong to it
      // again.
      panels.put({ ...panel, meta: editedBy(asker, panel.meta) });
      deletedPanels.remove(panel.id);
    });
  });
}

/** Documents that people can take along. */
function attachmentRoutes(core: FastifyInstance, { store }: Services): void {
  const boards = new Boards(store);
  const { panels } = boards;
  // Leads from an attachment to its panel. The attachments themselves are stored in the panel, but
  // the routes for changing and deleting get only the attachment's id.
  const attachmentIds = store.records<{ id: number; panelId: number }>('attachments');

  core.post<Numbered>('/attachments/:id', { schema: numbered }, async (request, reply) => {
    const { params, asker } = request;
    // Demanded before the file is received, so that a refused request stores no document.
    new Rights(store, asker).demand('UpdatePanelContent', found(panels.get(params.id)));
    const documentGuid = await receiveFile(request, store, 'documents');
    const { id } = attachmentIds.put({ id: attachmentIds.nextId(), panelId: params.id });
    const { attachments } = found(panels.get(params.id)); // read anew: the upload took its time
    // Spreads the list that was read after the upload. With an older one, an attachment added by
    // somebody else meanwhile would be lost.
    boards.changePanel(params.id, asker, { attachments: [...attachments, { id, documentGuid, isPubliclyDownloadable: false }] });
    return reply.code(201).header('location', `/core/files/documents/${documentGuid}`).send();
  });
  // The callback returns what shall stand in place of the attachment: a list of one replaces it,
  // an empty list removes it, and the others keep their order.
  const changeAttachment = (id: number, asker: Asker, change: (attachment: AttachmentRecord) => AttachmentRecord[]) => {
    const panel = found(panels.get(found(attachmentIds.get(id)).panelId));
    new Rights(store, asker).demand('UpdatePanelContent', panel);
    // Written directly, not through changePanel, so meta and with it the last editor stay as they
    // were.
    panels.put({
      ...panel,
      attachments: panel.attachments.flatMap((attachment) => (attachment.id === id ? change(attachment) : attachment)),
    });
  };
  core.patch<Numbered & { Body: Partial<AttachmentRecord> }>(
    '/attachments/:id',
    { schema: { ...numbered, body: { type: 'object' } } },
    async ({ params, body, asker }) => {
      // Only this flag is taken from the body, so neither id nor document can be exchanged this
      // way. Leaving it out means false.
      const { isPubliclyDownloadable = false } = body;
      changeAttachment(params.id, asker, (attachment) => [{ ...attachment, isPubliclyDownloadable }]);
    },
  );
  core.delete<Numbered>('/attachments/:id', { schema: numbered }, async ({ params, asker }) => {
    changeAttachment(params.id, asker, () => []);
    // Must come last: changeAttachment finds the panel through this entry.
    attachmentIds.remove(params.id);
  });
}
