import type { GridBackgroundRecord } from '../../app/model/mappers/records/grid-design.record';
import type { GridViewEntryRecord } from '../../app/model/mappers/records/grid.record';
import type { AttachmentRecord, PanelSettingsRecord } from '../../app/model/mappers/records/panel.record';
import type { Asker } from '../people/access';
import { Boards, knownGrids, newGrid, newPanel, newPanelSettings, type StoredPanel } from '../boards/boards';
import { storePages } from '../boards/contents';
import type { Store } from '../store/store';
import { type ColorName, ground, type TemplateName, templateId, tileColor } from './colors';
import { type Page, toPages } from './pages';
import { pdf, type Picture } from './pictures';

/** Boards of the example world belong to nobody in particular. */
export const maker: Asker = { id: '', name: 'Dadez Beispiel', roles: ['Administrator'], groups: [] };

/** A tile as the example world writes it down: what it shows and says, and what lies behind it. */
export interface Tile {
  name: string;
  picture?: Picture;
  /** Heard when the tile is touched; absent: its name; null: nothing. */
  says?: string | null;
  /** Absent: that of its board. */
  color?: ColorName;
  /** Absent: tiles stand row by row. */
  place?: [row: number, column: number];
  pages?: Page[];
  board?: Board;
  calendarViewId?: number;
  action?: 'NAVIGATE_BACK' | 'NAVIGATE_HOME';
  /** Names of the tiles on the way from the home board to the one that this tile stands for. */
  linksTo?: string[];
  /** Documents that can be taken along; named as in the folder `documents`. */
  attachments?: string[];
  /** Marked as new for some weeks. */
  isNew?: boolean;
  settings?: (store: Store) => Partial<PanelSettingsRecord>;
}

export interface Board {
  tiles: Tile[];
  /** 3 unless told otherwise. */
  columns?: number;
  /** Absent: as many as the tiles need. */
  rows?: number;
  /** Of the tiles, and paler behind them; absent: as on the board above. */
  color?: TemplateName;
  background?: (store: Store) => GridBackgroundRecord;
  isReadByColumn?: boolean;
  /** Rows and columns beside the board, where editors keep tiles. */
  editingRows?: number;
  editingColumns?: number;
  /** Pieces of other boards. */
  views?: View[];
}

type View = Omit<GridViewEntryRecord, 'id' | 'sourceGridId'> & {
  /** Names of the tiles on the way to that board. */
  of: string[];
};

/** A tile that says something for whoever touches it. */
export function speaks(name: string, picture: Picture, says?: string): Tile {
  return { name, picture, says };
}

/** A tile that opens pages. */
export function shows(name: string, picture: Picture, ...pages: Page[]): Tile {
  return { name, picture, pages };
}

/** A tile that leads to a board. */
export function leads(name: string, picture: Picture, board: Board): Tile {
  return { name, picture, board };
}

/** Stores boards with everything on and behind them. */
export class BoardFiller {
  private readonly boards;
  /** What refers to tiles that may be stored later. */
  private readonly connections: (() => void)[] = [];

  constructor(private readonly store: Store) {
    this.boards = new Boards(store);
  }

  /** @param id absent: the next free one */
  addBoard(board: Board, id = this.boards.grids.nextId()): number {
    const { columns = 3, tiles, editingRows = 0, editingColumns = 0, isReadByColumn, color, background } = board;
    const rows = board.rows ?? Math.ceil(tiles.length / columns);
    const grid = newGrid(id, rows, columns, maker);
    const readingDirection = isReadByColumn ? 'ColumnByColumn' : 'RowByRow';
    this.boards.grids.put({
      ...grid,
      editingRows,
      editingColumns,
      gridAccessibilitySettings: { ...grid.gridAccessibilitySettings, readingDirection },
      design: color && { templateId: templateId(color), gridBackground: background?.(this.store) ?? ground(color) },
    });
    this.fill(id, tiles);
    for (const { of, ...view } of board.views ?? []) {
      this.connections.push(() => {
        const sourceGridId = tileAt(this.boards, ...of).navigationGridId ?? 0;
        this.boards.viewEntries.put({ ...view, id: this.boards.viewEntries.nextId(), sourceGridId, targetGridId: id });
      });
    }
    return id;
  }

  /** To be called when all boards are there: links tiles and shows pieces of other boards. */
  connect(): void {
    for (const connection of this.connections.splice(0)) connection();
  }

  /** Puts tiles on a board that is there already; gives their ids. */
  fill(gridId: number, tiles: Tile[]): number[] {
    const columns = this.boards.grids.get(gridId)?.columns ?? 3;
    return tiles.map((tile, index) => {
      const [row, column] = tile.place ?? [Math.floor(index / columns), index % columns];
      return this.addTile(tile, { parentGridId: gridId, row, column });
    });
  }

  private addTile(tile: Tile, place: Pick<StoredPanel, 'parentGridId' | 'row' | 'column'>): number {
    const { store, boards } = this;
    const { name, picture, says = name, color, pages, board, linksTo, isNew } = tile;
    const id = boards.panels.nextId();
    const face: Page = { picture, text: name, says };
    const panel: StoredPanel = {
      ...newPanel({ ...place, id }, maker),
      name,
      lastSignificantChange: isNew ? new Date().toISOString() : longAgo,
      panelAction: tile.action,
      calendarViewId: tile.calendarViewId,
      attachments: (tile.attachments ?? []).map((document) => this.attach(document, id)),
      hasPageContent: !!pages,
      navigationGridId: board && boards.grids.nextId(),
      settings: {
        ...newPanelSettings,
        // A sentence of its own stays when somebody stores the tile; a name is spoken anew.
        isAutomaticTransitionAudio: says === name,
        backgroundColor: color && tileColor(color),
        newPanelMarkingTime: isNew ? 24 * 28 : undefined,
        ...tile.settings?.(store),
      },
      panelContentDescriptors: storePages(store, toPages(store, [face])),
    };
    boards.panels.put(panel);
    if (linksTo) this.connections.push(() => void boards.panels.change(id, { linkedPanelId: tileAt(boards, ...linksTo).id }));
    if (pages) boards.pages.put({ id, pages: storePages(store, toPages(store, pages)) });
    if (board) this.addBoard(board, panel.navigationGridId ?? undefined);
    return id;
  }

  private attach(name: string, panelId: number): AttachmentRecord {
    const attachments = this.store.records<{ id: number; panelId: number }>('attachments');
    const { id } = attachments.put({ id: attachments.nextId(), panelId });
    return { id, documentGuid: pdf(this.store, name, 'documents'), isPubliclyDownloadable: true };
  }
}

/** Nothing in the example world counts as new. */
const longAgo = '2024-01-08T08:00:00.000Z';

/** Finds a tile by the names of those on the way to it, from the home board on. */
export function tileAt(boards: Boards, ...names: string[]): StoredPanel {
  let gridId: number = knownGrids.home;
  let tile: StoredPanel | undefined;
  for (const name of names) {
    tile = boards.panels.where('parentGridId', gridId).find((panel) => panel.name === name);
    if (!tile) break;
    gridId = tile.navigationGridId ?? 0;
  }
  if (!tile) throw new Error(`There is no tile "${names.join(' > ')}"`);
  return tile;
}
