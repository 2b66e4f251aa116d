import type { NavigationService } from '../../core/navigation/navigation.service';
import type { Panel, PanelAction } from '../../model/board/panel';
import { NavigationMode } from '../../model/options/navigation-mode';
import { NavigationOrigin } from '../../model/options/navigation-origin';

/** Where a panel leads. */
export type PanelTarget =
  | { kind: 'action'; action: PanelAction }
  | { kind: 'pages'; panelId: number }
  | { kind: 'grid'; gridId: number }
  | { kind: 'calendarView'; viewId: number }
  /** A link to a panel without pages or a board. */
  | { kind: 'emptyLink' }
  | { kind: 'nothing' };

/** Where a touch leads: to the first that the panel has. */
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

/** Where a panel leads that was called by its name or reached in a scan: to a board before any pages. */
export function namedPanelTarget(panel: Panel): PanelTarget {
  const { linkedPanelId, linkedPanelNavigationGridId, navigationGridId, calendarViewId } = panel;
  if (navigationGridId) return { kind: 'grid', gridId: navigationGridId };
  if (panel.hasLinkedPanelPageContent && linkedPanelId) return { kind: 'pages', panelId: linkedPanelId };
  if (linkedPanelNavigationGridId) return { kind: 'grid', gridId: linkedPanelNavigationGridId };
  if (calendarViewId) return { kind: 'calendarView', viewId: calendarViewId };
  return panel.hasPageContent ? { kind: 'pages', panelId: panel.id } : { kind: 'nothing' };
}

/** Absent where no screen follows. Back and home buttons belong to the board. */
export function openTarget(
  target: PanelTarget,
  navigationService: NavigationService,
  origin = NavigationOrigin.GRID,
): Promise<boolean> | undefined {
  switch (target.kind) {
    case 'pages':
      return navigationService.navigateToPanel(target.panelId, origin);
    case 'grid':
      return navigationService.navigateToGrid(target.gridId, NavigationMode.NAVIGATION_PUSH);
    case 'calendarView':
      return navigationService.navigateToCalendarView(target.viewId);
    default:
      return undefined;
  }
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
