import { type Fields, copyWith } from '../copy-with';
import type { Attachment } from './attachment';
import type { ClickStatistics } from './click-statistics';
import type { PanelContentDescriptor } from './panel-content-descriptor';
import type { PanelMeta } from './panel-meta';
import type { PanelSettings } from './panel-settings';

/** A panel that leads back or home in place of a target of its own. */
export type PanelAction = 'NAVIGATE_BACK' | 'NAVIGATE_HOME';

/** Set on the board; a panel read anew has neither. */
type OnBoard = 'selected' | 'displayTimeStringAsView';

/** A tile of a board. */
export class Panel {
  readonly id!: number;
  /** Row and column on the parent grid, counted from 0. */
  readonly row!: number;
  readonly column!: number;
  readonly parentGridId!: number;
  /** The tile: the first cell of the first entry holds its picture, its name and its sound. */
  readonly panelContentDescriptors!: PanelContentDescriptor[];
  /** Empty until the pages are loaded. */
  readonly pageContentDescriptors!: PanelContentDescriptor[];
  readonly hasPageContent!: boolean;
  /** The grid it leads to. */
  readonly navigationGridId!: number | undefined;
  readonly calendarViewId!: number | undefined;
  readonly linkedPanelId!: number | undefined;
  readonly linkedPanelNavigationGridId!: number | undefined;
  readonly hasLinkedPanelPageContent!: boolean;
  readonly name!: string;
  readonly settings!: PanelSettings;
  /** Only on panels read by themselves. */
  readonly attachments!: Attachment[];
  /** Only on panels read with their grid. */
  readonly clickStatistics!: ClickStatistics | undefined;
  /** Only on panels read by themselves. */
  readonly meta!: PanelMeta | undefined;
  readonly panelAction!: PanelAction | undefined;

  /** Chosen by multi-selection in the grid editor. */
  selected = false;
  /** Display time of the view that brought the panel to a grid that isn't its own. */
  displayTimeStringAsView: string | null | undefined;

  constructor(fields: Omit<Fields<Panel>, OnBoard>) {
    Object.assign(this, fields);
  }

  with(changes: Partial<Fields<Panel>>): Panel {
    return copyWith<Panel>(this, changes);
  }

  /** The copy is neither selected nor part of a view. */
  withPageContentDescriptors(pageContentDescriptors: PanelContentDescriptor[]): Panel {
    const hasPageContent = pageContentDescriptors.length > 0;
    return this.with({ pageContentDescriptors, hasPageContent, selected: false, displayTimeStringAsView: undefined });
  }
}
