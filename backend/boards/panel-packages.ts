import type { FastifyRequest } from 'fastify';
import type { ContentDescriptorRecord } from '../../app/model/mappers/records/content-descriptor.record';
import type { AudioContentRecord } from '../../app/model/mappers/records/media.record';
import type { AttachmentRecord } from '../../app/model/mappers/records/panel.record';
import { type Exercise, exercisesShape } from '../exercises/exercise';
import { type PackedFile, packedFiles } from '../media/packed-files';
import { Refusal } from '../store/refusal';
import { fields } from '../store/schema';
import { Boards, newPanel, type StoredGrid, type StoredPanel } from './boards';
import { pageShape } from './contents';
import { type NamedRecords, namedRecordsShape } from './named-records';

type PanelCore = Pick<StoredPanel, 'name' | 'row' | 'column' | 'panelContentDescriptors' | 'settings' | 'hasPageContent' | 'panelAction'>;

/**
 * A panel with its pages, and the board behind it when it was asked for. Calendars and learning paths are only named: they
 * belong to all who use them, not to the panel.
 */
export interface PanelPackage {
  format: 'dadez panel';
  panel: PanelCore;
  pages: ContentDescriptorRecord[];
  /** Behind the pages; the settings only name its record. */
  backgroundAudio?: AudioContentRecord;
  /** On the pages, which only name them. */
  exercises?: Exercise[];
  /** Links on the pages lead to them. */
  attachments?: AttachmentRecord[];
  board?: { grid: Omit<StoredGrid, 'id' | 'meta'>; panels: PanelPackage[] };
  /** What its pages only name, also on the boards behind. Packages of the marketplace have none: theirs are here. */
  named?: NamedRecords;
  /** All that is named in it, also on the boards behind. Packages of the marketplace have none: theirs are here. */
  files?: PackedFile[];
}

/** @param mayRead leaves out what lies on the boards behind and isn't for whoever packs */
export function packPanel(
  boards: Boards,
  { id, navigationGridId, ...panel }: StoredPanel,
  withBoards: boolean,
  mayRead: (panel: StoredPanel) => boolean = () => true,
  above: number[] = [],
): PanelPackage {
  const { name, row, column, panelContentDescriptors, settings, hasPageContent, attachments, panelAction } = panel;
  const grid = withBoards && navigationGridId && !above.includes(navigationGridId) ? boards.grids.get(navigationGridId) : undefined;
  const { id: gridId = 0, meta: _, ...look } = grid ?? {};
  const behind = boards.panels.where('parentGridId', gridId).filter(mayRead);
  const pages = boards.pages.get(id)?.pages ?? [];
  return {
    format: 'dadez panel',
    panel: { name, row, column, panelContentDescriptors, settings, hasPageContent, panelAction },
    pages,
    backgroundAudio: boards.ownRecords.audios.get(settings.backgroundAudio ?? 0)?.content,
    exercises: boards.ownRecords.exercisesOf(pages),
    attachments,
    board: grid && {
      grid: look as Omit<StoredGrid, 'id' | 'meta'>,
      panels: behind.map((each) => packPanel(boards, each, true, mayRead, [...above, gridId])),
    },
  };
}

/** Puts what is packed into a panel, which keeps its place. */
export function unpackPanel(boards: Boards, packed: PanelPackage, target: StoredPanel): void {
  const { panel, pages, backgroundAudio, exercises, attachments: brought = [], board } = packed;
  const { name, panelContentDescriptors, settings, hasPageContent, panelAction } = panel;
  const grid = board && boards.grids.put({ ...board.grid, id: boards.grids.nextId(), meta: target.meta });
  const navigationGridId = grid?.id ?? target.navigationGridId;
  boards.leaveBoardOf(target, navigationGridId);
  const { audios } = boards.ownRecords;
  const audio = backgroundAudio && audios.put({ id: audios.nextId(), content: backgroundAudio });
  const own = { ...settings, backgroundAudio: audio?.id };
  const added = boards.ownRecords.ofAttachments(brought, target.id);
  // Unpacked once more, each is there only once.
  const others = target.attachments.filter(({ documentGuid }) => !added.some((each) => each.documentGuid === documentGuid));
  const attachments = [...others, ...added];
  boards.panels.put({
    ...target,
    name,
    panelContentDescriptors,
    settings: own,
    hasPageContent,
    panelAction,
    navigationGridId,
    attachments,
  });
  boards.pages.put({ id: target.id, pages: boards.ownRecords.ofPages(pages, { from: brought, to: added }, exercises) });
  for (const each of board?.panels ?? []) {
    const place = { id: boards.panels.nextId(), parentGridId: grid!.id, row: each.panel.row, column: each.panel.column };
    unpackPanel(boards, each, { ...newPanel(place, { id: '', name: '', roles: [], groups: [] }), meta: target.meta });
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
  backgroundAudio: 'object?',
});
const attachmentsShape = {
  type: 'array',
  items: fields({ id: 'integer', documentGuid: 'string', isPubliclyDownloadable: 'boolean' }),
};
const boardShape = fields({ grid: fields({ rows: 'integer', columns: 'integer', gridAccessibilitySettings: 'object' }), panels: 'array' });

/** What isn't whole would break every list that it appears in. */
function isPackage(packed: unknown, request: FastifyRequest): packed is PanelPackage {
  if (!request.validateInput(packed, packageShape)) return false;
  const { board, files = [], exercises = [], attachments = [], named = { surveys: [], lists: [] } } = packed as PanelPackage;
  if (!request.validateInput(files, packedFiles) || !request.validateInput(exercises, exercisesShape)) return false;
  if (!request.validateInput(attachments, attachmentsShape) || !request.validateInput(named, namedRecordsShape)) return false;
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
