import type { ContentDescriptorRecord } from '../../app/model/mappers/records/content-descriptor.record';
import type { GridDesignRecord, GridDesignRequest } from '../../app/model/mappers/records/grid-design.record';
import type { GridAnswer, GridRecord, GridViewEntryRecord } from '../../app/model/mappers/records/grid.record';
import type { MetaRecord } from '../../app/model/mappers/records/meta.record';
import type {
  GridPanelRecord,
  PanelAnswer,
  PanelColorRecord,
  PanelRecord,
  PanelSettingsRecord,
} from '../../app/model/mappers/records/panel.record';
import type { PolicyRuleRecord } from '../../app/model/mappers/records/policy-rule.record';
import { type Asker, isStaff } from '../people/access';
import { Clicks } from './clicks';
import { createdBy, editedBy } from './history';
import { OwnRecords } from './own-records';
import { LearningPaths } from '../learning/learning-paths';
import { found } from '../store/refusal';
import type { Store } from '../store/store';

/** A board without its panels, which know their board. */
export interface StoredGrid extends Omit<GridRecord, 'panels' | 'gridDesign' | 'gridViewEntries' | 'learningPathAllocations'> {
  /** Absent: that of the board above. */
  design?: GridDesignRequest;
  /** The panel that led here was deleted, or leads here no longer. */
  wasLeft?: boolean;
  meta: MetaRecord;
}

/** A panel without its pages, which are stored beside it: boards don't need them. */
export interface StoredPanel extends PanelRecord {
  meta: MetaRecord;
  /** Date text; for the "new" marks. */
  lastSignificantChange: string;
}

/** What is known of all panels at once. */
export type PanelDigest = Pick<StoredPanel, 'id' | 'parentGridId' | 'navigationGridId' | 'name' | 'lastSignificantChange' | 'attachments'> &
  Pick<PanelSettingsRecord, 'newPanelMarkingTime'>;

export interface StoredPages {
  /** The panel's. */
  id: number;
  pages: ContentDescriptorRecord[];
}

export interface StoredViewEntry extends GridViewEntryRecord {
  targetGridId: number;
}

export interface ColorTemplate {
  id: number;
  name: string;
  colors: PanelColorRecord[];
  secondaryEnabled: boolean;
  columnColored: boolean;
}

/** Boards that the system itself looks for. */
export const knownGrids = { home: 1, learning: 2, calendarPanels: 3 } as const;

export const newPanelSettings: PanelSettingsRecord = {
  isAutomaticName: true,
  inheritPageContent: false,
  isAutomaticTransitionAudio: true,
  logActivity: false,
  randomPageOrder: false,
  showSingleRandomPage: false,
  showEachResultImmediately: false,
};

export function newGrid(id: number, rows: number, columns: number, asker: Asker): StoredGrid {
  return {
    id,
    rows,
    columns,
    editingRows: 0,
    editingColumns: 0,
    gridAccessibilitySettings: { readingDirection: 'RowByRow', readRowInformation: false, readColumnInformation: false },
    meta: createdBy(asker),
  };
}

export function newPanel(place: Pick<StoredPanel, 'id' | 'parentGridId' | 'row' | 'column'>, asker: Asker): StoredPanel {
  const meta = createdBy(asker);
  return {
    ...place,
    name: '',
    panelContentDescriptors: [],
    hasPageContent: false,
    settings: newPanelSettings,
    attachments: [],
    lastSignificantChange: meta.createInformation.createdAt,
    meta,
  };
}

/** Reads and changes boards and their panels. */
export class Boards {
  readonly grids;
  readonly panels;
  readonly panelDigests;
  readonly deletedPanels;
  readonly pages;
  readonly viewEntries;
  readonly colorTemplates;
  readonly ownRecords;
  /** Who begins on a board of his own. */
  private readonly starts;
  /** On which somebody once began; staff find them by his name. */
  private readonly formerStarts;
  private readonly clicks;
  private readonly learningPaths;
  readonly rules;

  constructor(store: Store) {
    this.grids = store.records<StoredGrid>('grids');
    this.panels = store.records<StoredPanel>('panels');
    this.panelDigests = store.digest('panels', digestOf);
    this.deletedPanels = store.records<StoredPanel>('deleted panels');
    this.pages = store.records<StoredPages>('pages');
    this.viewEntries = store.records<StoredViewEntry>('grid view entries');
    this.colorTemplates = store.records<ColorTemplate>('color templates');
    this.ownRecords = new OwnRecords(store);
    this.starts = ['people', 'groups', 'terminals'].map((kind) => store.records<{ id: number; rootGridId?: number }>(kind));
    this.formerStarts = store.records('left boards');
    this.clicks = new Clicks(store);
    this.learningPaths = new LearningPaths(store);
    this.rules = store.records<PolicyRuleRecord>('policy rules');
  }

  gridAnswer(id: number, asker: Asker, withPanelsOutside = false, withClicks = false): GridAnswer {
    const { design: _, wasLeft: _left, meta, ...grid } = found(this.grids.get(id));
    const isInside = (panel: StoredPanel) => panel.row < grid.rows && panel.column < grid.columns;
    const panels = this.panels.where('parentGridId', id).filter((panel) => withPanelsOutside || isInside(panel));
    return {
      data: {
        ...grid,
        panels: panels.map((panel) => ({ ...this.gridPanel(panel), clickStatistics: withClicks ? this.clicks.of(panel.id) : null })),
        learningPathAllocations: this.learningPaths.onBoard(id, asker),
        gridDesign: this.design(id),
        gridViewEntries: this.viewEntries.where('targetGridId', id),
      },
      meta: { ...meta, canCreatePanels: isStaff(asker) },
    };
  }

  panelAnswer(stored: StoredPanel, asker: Asker): PanelAnswer {
    const { meta, lastSignificantChange: _, ...data } = stored;
    const attachments = data.attachments.filter((attachment) => isStaff(asker) || attachment.isPubliclyDownloadable);
    return { data: { ...data, attachments }, meta: { ...meta, ...this.linkedPanel(stored) } };
  }

  /** Documents on panels are for staff until they are released; all others are for everybody. */
  mayReadDocument(id: string, asker: Asker): boolean {
    if (isStaff(asker)) return true;
    const attached = this.panelDigests.all().flatMap(({ attachments }) => attachments.filter(({ documentGuid }) => documentGuid === id));
    return attached.length === 0 || attached.some(({ isPubliclyDownloadable }) => isPubliclyDownloadable);
  }

  /** The panel that leads to a board. */
  panelAbove(gridId: number): StoredPanel | undefined {
    return this.panels.where('navigationGridId', gridId)[0];
  }

  /** The boards above one, the nearest first. Boards may lead in a circle. */
  gridsAbove(gridId: number): number[] {
    const above: number[] = [];
    for (let panel = this.panelAbove(gridId); panel && !above.includes(panel.parentGridId); panel = this.panelAbove(panel.parentGridId))
      above.push(panel.parentGridId);
    return above;
  }

  /** Refuses a board that nobody gets to any more: what is put there would be lost. A deleted panel brings its board back. */
  reachable(gridId: number): StoredGrid {
    return found(this.isLeft(gridId) ? undefined : this.grids.get(gridId));
  }

  /**
   * Nobody gets there any more, not even by a panel elsewhere that stands for the one that leads there, or to a piece of it that
   * another board shows.
   *
   * @param going boards that keep no others
   */
  isLeft(gridId: number, going: ReadonlySet<number> = new Set()): boolean {
    const above = [gridId, ...this.gridsAbove(gridId)];
    const isStart = (id: number) =>
      id === knownGrids.home || !!this.formerStarts.get(id) || this.starts.some((records) => records.where('rootGridId', id).length > 0);
    const isUsed = (id: number) => this.boardsUsing(id).some((user) => !going.has(user));
    return !!this.grids.get(above.at(-1) ?? 0)?.wasLeft && !above.some((id) => isStart(id) || isUsed(id));
  }

  private boardsUsing(gridId: number): number[] {
    const links = this.panels.where('linkedPanelId', this.panelAbove(gridId)?.id ?? 0);
    return [
      ...links.map((panel) => panel.parentGridId),
      ...this.viewEntries.where('sourceGridId', gridId).map((view) => view.targetGridId),
    ];
  }

  /** A board and all below it. Boards may lead in a circle. */
  gridsBelow(gridId: number, seen = [gridId]): number[] {
    for (const { navigationGridId: below } of this.panels.where('parentGridId', gridId)) {
      if (!below || seen.includes(below)) continue;
      seen.push(below);
      this.gridsBelow(below, seen);
    }
    return seen;
  }

  /** A board and all from which panels lead there, by whatever way. */
  gridsLeadingTo(gridId: number, seen = [gridId]): number[] {
    for (const { parentGridId: above } of this.panels.where('navigationGridId', gridId)) {
      if (seen.includes(above)) continue;
      seen.push(above);
      this.gridsLeadingTo(above, seen);
    }
    return seen;
  }

  /** A board's own design, or the nearest one above it. */
  design(gridId: number): GridDesignRecord | undefined {
    for (const id of [gridId, ...this.gridsAbove(gridId)]) {
      const design = this.grids.get(id)?.design;
      const template = design && this.colorTemplates.get(design.templateId);
      if (!template) continue;
      const { colors, secondaryEnabled, columnColored } = template;
      return { ...design, colors, secondaryEnabled, columnColored, gridId: id };
    }
    return undefined;
  }

  /** Changes a panel, and notes by whom. */
  changePanel(id: number, asker: Asker, changes: Partial<StoredPanel>): StoredPanel {
    const panel = found(this.panels.get(id));
    if ('navigationGridId' in changes) this.leaveBoardOf(panel, changes.navigationGridId);
    return this.panels.put({ ...panel, ...changes, meta: editedBy(asker, panel.meta) });
  }

  /** The panel goes, or leads to another board. */
  leaveBoardOf({ navigationGridId }: StoredPanel, next?: number | null): void {
    if (navigationGridId && navigationGridId !== next) this.grids.change(navigationGridId, { wasLeft: true });
  }

  /** Pieces of other boards, for a board to show. Where it has one already, that stays. */
  addViews(views: readonly StoredViewEntry[], gridId: number): void {
    const placeOf = ({ targetRow, targetColumn }: StoredViewEntry) => `${targetRow}/${targetColumn}`;
    const taken = this.viewEntries.where('targetGridId', gridId).map(placeOf);
    for (const view of views.filter((each) => !taken.includes(placeOf(each))))
      this.viewEntries.put({ ...view, id: this.viewEntries.nextId(), targetGridId: gridId });
  }

  gridPanel(stored: StoredPanel): GridPanelRecord {
    const { meta: _, lastSignificantChange: _change, attachments: _attachments, parentGridId: _grid, ...panel } = stored;
    return { ...panel, ...this.linkedPanel(stored) };
  }

  private linkedPanel({ linkedPanelId }: StoredPanel) {
    const linked = linkedPanelId ? this.panels.get(linkedPanelId) : undefined;
    return { linkedPanelNavigationGridId: linked?.navigationGridId ?? null, hasLinkedPanelPageContent: linked?.hasPageContent ?? false };
  }
}

function digestOf(panel: StoredPanel): PanelDigest {
  const { id, parentGridId, navigationGridId, name, lastSignificantChange, attachments, settings } = panel;
  const { newPanelMarkingTime } = settings;
  return { id, parentGridId, navigationGridId, name, lastSignificantChange, attachments, newPanelMarkingTime };
}
