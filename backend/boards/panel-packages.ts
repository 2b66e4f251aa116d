import type { FastifyRequest } from 'fastify';
import type { ContentDescriptorRecord } from '../../app/model/mappers/records/content-descriptor.record';
import type { AudioContentRecord } from '../../app/model/mappers/records/media.record';
import type { AttachmentRecord } from '../../app/model/mappers/records/panel.record';
import { type Exercise, exercisesShape } from '../exercises/exercise';
import type { Asker } from '../people/access';
import { type PackedFile, packedFiles } from '../media/packed-files';
import { Refusal } from '../store/refusal';
import { fields } from '../store/schema';
import { type Boards, newPanel, type StoredGrid, type StoredPanel, type StoredViewEntry } from './boards';
import { pageShape } from './contents';
import { type NamedRecords, namedRecordsShape } from './named-records';
import type { PackedCalendarView } from './own-records';

type PanelCore = Pick<StoredPanel, 'name' | 'row' | 'column' | 'panelContentDescriptors' | 'settings' | 'hasPageContent' | 'panelAction'> &
  Partial<Pick<StoredPanel, 'linkedPanelId' | 'navigationGridId' | 'lastSignificantChange'>>;

/**
 * A panel with all that belongs to it, and the board behind it when it was asked for. Panels and boards keep the ids of the
 * originals, by which others in the package lead to them. Learning paths are left out: they belong to all who use them.
 */
export interface PanelPackage {
  format: 'dadez panel';
  id?: number;
  panel: PanelCore;
  pages: ContentDescriptorRecord[];
  /** Behind the pages; the settings only name its record. */
  backgroundAudio?: AudioContentRecord;
  calendar?: PackedCalendarView;
  /** On the pages, which only name them. */
  exercises?: Exercise[];
  /** Links on the pages lead to them. */
  attachments?: AttachmentRecord[];
  board?: { id?: number; grid: Omit<StoredGrid, 'id' | 'meta'>; views?: StoredViewEntry[]; panels: PanelPackage[] };
  /** What its pages only name, also on the boards behind. Packages of the marketplace have none: theirs are here. */
  named?: NamedRecords;
  /** All that is named in it, also on the boards behind. Packages of the marketplace have none: theirs are here. */
  files?: PackedFile[];
  /** Where it comes from. There, it also finds what it leads to outside of it. */
  machine?: string;
}

/** The ids of originals with those of their copies. Where boards lead in a circle, a panel may be copied twice. */
export class Copies {
  readonly grids = new Map<number, number>();
  readonly panels: [original: number, copy: number][] = [];
}

/**
 * @param mayRead leaves out what lies on the boards behind and isn't for whoever packs
 * @param known boards that aren't packed again: several panels may lead to one, and boards in a circle
 */
export function packPanel(
  boards: Boards,
  { id, ...panel }: StoredPanel,
  withBoards: boolean,
  mayRead: (panel: StoredPanel) => boolean = () => true,
  known = new Set<number>(),
): PanelPackage {
  const { name, row, column, panelContentDescriptors, settings, hasPageContent, panelAction, linkedPanelId, lastSignificantChange } = panel;
  const { ownRecords } = boards;
  const navigationGridId = withBoards ? panel.navigationGridId : undefined;
  const look = { name, row, column, panelContentDescriptors, settings, hasPageContent, lastSignificantChange };
  const pages = boards.pages.get(id)?.pages ?? [];
  const grid = navigationGridId && !known.has(navigationGridId) ? boards.grids.get(navigationGridId) : undefined;
  return {
    format: 'dadez panel',
    id,
    panel: { ...look, panelAction, linkedPanelId: linkedPanelId ?? null, navigationGridId },
    pages,
    backgroundAudio: ownRecords.audios.get(settings.backgroundAudio ?? 0)?.content,
    calendar: ownRecords.calendarView(panel.calendarViewId ?? 0),
    exercises: ownRecords.exercisesOf(pages),
    attachments: panel.attachments,
    board: grid && packBoard(boards, grid, mayRead, known),
  };
}

function packBoard(
  boards: Boards,
  { id, meta: _, ...grid }: StoredGrid,
  mayRead: (panel: StoredPanel) => boolean,
  known: Set<number>,
): PanelPackage['board'] {
  known.add(id);
  const panels = boards.panels.where('parentGridId', id).filter(mayRead);
  return {
    id,
    grid,
    views: boards.viewEntries.where('targetGridId', id),
    panels: panels.map((panel) => packPanel(boards, panel, true, mayRead, known)),
  };
}

/** Puts what is packed into a panel, which keeps its place. Once all is unpacked, `relink` has to follow. */
export function unpackPanel(boards: Boards, packed: PanelPackage, target: StoredPanel, copies: Copies): void {
  const { panel, pages, backgroundAudio, calendar, exercises, attachments: brought = [], board } = packed;
  const { name, panelContentDescriptors, settings, hasPageContent, panelAction, linkedPanelId = target.linkedPanelId } = panel;
  const { ownRecords } = boards;
  const grid = board && boards.grids.put({ ...board.grid, id: boards.grids.nextId(), meta: target.meta });
  if (packed.id) copies.panels.push([packed.id, target.id]);
  if (grid && board.id) copies.grids.set(board.id, grid.id);
  const navigationGridId = grid?.id ?? copies.grids.get(panel.navigationGridId ?? 0) ?? target.navigationGridId;
  boards.leaveBoardOf(target, navigationGridId);
  const audio = backgroundAudio && ownRecords.audios.put({ id: ownRecords.audios.nextId(), content: backgroundAudio });
  const own = { ...settings, backgroundAudio: audio?.id };
  const calendarViewId = calendar ? ownRecords.ofCalendarView(calendar) : target.calendarViewId;
  const added = ownRecords.ofAttachments(brought, target.id);
  // Unpacked once more, each is there only once.
  const others = target.attachments.filter(({ documentGuid }) => !added.some((each) => each.documentGuid === documentGuid));
  const attachments = [...others, ...added];
  const links = { panelAction, linkedPanelId, navigationGridId, calendarViewId };
  boards.panels.put({ ...target, name, panelContentDescriptors, settings: own, hasPageContent, ...links, attachments });
  if (pages.length || target.hasPageContent)
    boards.pages.put({ id: target.id, pages: ownRecords.ofPages(pages, { from: brought, to: added }, exercises) });
  if (!grid) return;
  boards.addViews(board.views ?? [], grid.id);
  for (const each of board.panels) {
    const { row, column, lastSignificantChange = new Date().toISOString() } = each.panel;
    const place = { id: boards.panels.nextId(), parentGridId: grid.id, row, column };
    const made = { ...newPanel(place, { id: '', name: '', roles: [], groups: [] }), meta: target.meta, lastSignificantChange };
    unpackPanel(boards, each, made, copies);
  }
}

/**
 * A package that is unpacked at once.
 *
 * @param includeBoards copies the boards behind the panel, too
 * @param mayRead leaves out what lies there and isn't for whoever copies
 * @param together with others, which may link to each other: once all are copied, `relink` has to follow
 */
export function copyPanel(
  boards: Boards,
  source: StoredPanel,
  { parentGridId, row, column }: Pick<StoredPanel, 'parentGridId' | 'row' | 'column'>,
  includeBoards: boolean,
  asker: Asker,
  mayRead: (panel: StoredPanel) => boolean,
  together?: Copies,
): StoredPanel {
  const copies = together ?? new Copies();
  const before = copies.panels.length;
  const packed = packPanel(boards, source, includeBoards, mayRead, new Set(copies.grids.keys()));
  const place = { id: boards.panels.nextId(), parentGridId, row, column };
  const { lastSignificantChange } = source;
  unpackPanel(boards, packed, { ...newPanel(place, asker), lastSignificantChange }, copies);
  const rules = boards.rules.all().filter(({ actions }) => actions.includes('Read'));
  for (const [from, panelId] of copies.panels.slice(before))
    // Else those would see the copy from whom the panel is hidden. Who may change it follows from its new place.
    for (const rule of rules.filter(({ target }) => target.panelId === from))
      boards.rules.put({ ...rule, id: boards.rules.nextId(), actions: ['Read'], target: { panelId } });
  if (!together) relink(boards, copies);
  return boards.panels.get(place.id)!;
}

/**
 * Has links and pieces of boards among what was copied lead to the copies.
 *
 * @param isThere whether something lies elsewhere within reach; else nothing leads there any more
 */
export function relink(
  boards: Boards,
  { grids, panels }: Copies,
  isThere: (place: { panel?: number; grid?: number }) => boolean = () => true,
): void {
  const copyOf = new Map(panels);
  for (const [, id] of panels) {
    const { linkedPanelId: panel } = boards.panels.get(id)!;
    if (!panel) continue;
    const linked = copyOf.get(panel) ?? (isThere({ panel }) ? panel : null);
    boards.panels.change(id, { linkedPanelId: linked === id ? null : linked }); // it may have taken the other's place
  }
  for (const id of grids.values())
    for (const view of boards.viewEntries.where('targetGridId', id)) {
      const { sourceGridId: grid } = view;
      if (grids.has(grid) || isThere({ grid })) boards.viewEntries.put({ ...view, sourceGridId: grids.get(grid) ?? grid });
      else boards.viewEntries.remove(view.id);
    }
}

const packageShape = fields({
  format: { const: 'dadez panel' },
  panel: fields({
    name: 'string',
    row: 'integer',
    column: 'integer',
    settings: 'object',
    hasPageContent: 'boolean',
    panelContentDescriptors: pageShape,
  }),
  pages: pageShape,
  id: 'integer?',
  backgroundAudio: 'object?',
});
const calendarShape = fields({
  view: fields({ calendarId: 'integer', additionalCalendarIds: { type: 'array', items: { type: 'integer' } }, viewType: 'integer' }),
  calendars: { type: 'array', items: fields({ id: 'integer', name: 'string', createdAt: 'string' }) },
});
const attachmentsShape = {
  type: 'array',
  items: fields({ id: 'integer', documentGuid: 'string', isPubliclyDownloadable: 'boolean' }),
};
const boardShape = fields({
  id: 'integer?',
  grid: fields({ rows: 'integer', columns: 'integer', gridAccessibilitySettings: 'object' }),
  panels: 'array',
});
const viewsShape = { type: 'array', items: fields({ sourceGridId: 'integer', targetRow: 'integer', targetColumn: 'integer' }) };

/** What isn't whole would break every list that it appears in. */
function isPackage(packed: unknown, request: FastifyRequest): packed is PanelPackage {
  if (!request.validateInput(packed, packageShape)) return false;
  const { board, calendar, files = [], exercises = [], attachments = [], named = { surveys: [], lists: [] } } = packed as PanelPackage;
  if (!request.validateInput(files, packedFiles) || !request.validateInput(exercises, exercisesShape)) return false;
  if (!request.validateInput(attachments, attachmentsShape) || !request.validateInput(named, namedRecordsShape)) return false;
  if (calendar && !request.validateInput(calendar, calendarShape)) return false;
  if (!request.validateInput(board?.views ?? [], viewsShape)) return false;
  return !board || (request.validateInput(board, boardShape) && board.panels.every((each) => isPackage(each, request)));
}

/** Refuses what is no package, or only a part of one. */
export function readPackage(bytes: Buffer | string | undefined, request: FastifyRequest): PanelPackage {
  let packed: unknown;
  try {
    packed = JSON.parse(String(bytes));
  } catch {
    // told below
  }
  if (!isPackage(packed, request)) throw new Refusal(400, 'Diese Datei ist kein Tastenpaket.');
  return packed;
}
