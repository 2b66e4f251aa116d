import type { Panel, PanelAction } from '../../model/board/panel';

/** Where a touch on a panel leads. */
export type PanelTarget =
  | { kind: 'action'; action: PanelAction }
  | { kind: 'pages'; panelId: number }
  | { kind: 'grid'; gridId: number }
  | { kind: 'calendarView'; viewId: number }
  /** A link to a panel that leads nowhere. */
  | { kind: 'emptyLink' }
  | { kind: 'nothing' };

/** The first that the panel has. */
export function panelTarget(panel: Panel): PanelTarget {
  const { panelAction, linkedPanelId, linkedPanelNavigationGridId, navigationGridId, calendarViewId } = panel;
  if (panelAction) return { kind: 'action', action: panelAction };
  if (linkedPanelId) {
    if (panel.hasLinkedPanelPageContent) return { kind: 'pages', panelId: linkedPanelId };
    return linkedPanelNavigationGridId ? { kind: 'grid', gridId: linkedPanelNavigationGridId } : { kind: 'emptyLink' };
  }
  if (panel.hasPageContent) return { kind: 'pages', panelId: panel.id };
  if (navigationGridId) return { kind: 'grid', gridId: navigationGridId };
  return calendarViewId ? { kind: 'calendarView', viewId: calendarViewId } : { kind: 'nothing' };
}

/** Pictograms that tell where the tile leads; see `icon-classes.ts` for their names. */
export function targetIcons(panel: Panel, isLinkBroken: boolean): string[] {
  const { linkedPanelId, panelAction } = panel;
  const leadsToGrid = linkedPanelId ? panel.linkedPanelNavigationGridId : panel.navigationGridId;
  const leadsToPages = linkedPanelId ? panel.hasLinkedPanelPageContent : panel.hasPageContent;
  return [
    leadsToGrid && 'grid',
    leadsToPages && 'page-content',
    linkedPanelId && (isLinkBroken ? 'link-off' : 'link'),
    panelAction === 'NAVIGATE_BACK' && 'undo',
    panelAction === 'NAVIGATE_HOME' && 'home',
    panel.calendarViewId && !linkedPanelId && 'calendar',
  ].filter((icon) => typeof icon === 'string');
}
