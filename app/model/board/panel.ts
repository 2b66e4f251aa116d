import type { Attachment } from './attachment';
import type { ClickStatistics } from './click-statistics';
import type { PanelContentDescriptor } from './panel-content-descriptor';
import type { PanelMeta } from './panel-meta';
import type { PanelSettings } from './panel-settings';

/** A panel that leads back or home in place of a target of its own. */
export type PanelAction = 'NAVIGATE_BACK' | 'NAVIGATE_HOME';

/** A tile of a board. */
export class Panel {
  /** Chosen by multi-selection in the grid editor. */
  selected = false;
  /** Display time of the view that brought the panel to a grid that isn't its own. */
  displayTimeStringAsView: string | null | undefined;

  constructor(
    readonly id: number,
    /** Row and column on the parent grid, counted from 0. */
    readonly row: number,
    readonly column: number,
    readonly parentGridId: number,
    /** The tile: the first cell of the first entry holds its picture, its name and its sound. */
    readonly panelContentDescriptors: PanelContentDescriptor[],
    /** Empty until the pages are loaded. */
    readonly pageContentDescriptors: PanelContentDescriptor[],
    readonly hasPageContent: boolean,
    /** The grid it leads to. */
    readonly navigationGridId: number | undefined,
    readonly calendarViewId: number | undefined,
    readonly linkedPanelId: number | undefined,
    readonly linkedPanelNavigationGridId: number | undefined,
    readonly hasLinkedPanelPageContent: boolean,
    readonly name: string,
    readonly settings: PanelSettings,
    /** Only on panels read by themselves. */
    readonly attachments: Attachment[],
    /** Only on panels read with their grid. */
    readonly clickStatistics: ClickStatistics | undefined,
    /** Only on panels read by themselves. */
    readonly meta: PanelMeta | undefined,
    readonly panelAction: PanelAction | undefined,
  ) {}

  /** The copy is neither selected nor part of a view. */
  withPageContentDescriptors(pageContentDescriptors: PanelContentDescriptor[]): Panel {
    return new Panel(
      this.id,
      this.row,
      this.column,
      this.parentGridId,
      this.panelContentDescriptors,
      pageContentDescriptors,
      pageContentDescriptors.length > 0,
      this.navigationGridId,
      this.calendarViewId,
      this.linkedPanelId,
      this.linkedPanelNavigationGridId,
      this.hasLinkedPanelPageContent,
      this.name,
      this.settings,
      this.attachments,
      this.clickStatistics,
      this.meta,
      this.panelAction,
    );
  }
}
