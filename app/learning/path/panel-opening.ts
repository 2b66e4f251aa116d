import { type Observable, of } from 'rxjs';
import type { LearningPathBridge, PanelNavigationInfo } from '../../core/resources/learning-paths/learning-path-bridge';

/**
 * Opens what the panel's tile opens on boards: its pages first, which count for the unit. They lead on to the board behind
 * them. From there, "back" leads to the path again.
 *
 * @param pageIndex counted from 0; a link shows its pages from the start
 * @returns `false` where a link leads nowhere
 */
export function openPanel(
  { navigateToNavigationGrid, navigateToPageContent }: LearningPathBridge['navigation'],
  panelId: number,
  { hasPageContent, navigationGridId, linkedPanelId, hasLinkedPanelPageContent, linkedPanelNavigationGridId }: PanelNavigationInfo,
  pageIndex = 0,
): Observable<unknown> {
  if (!linkedPanelId)
    return navigationGridId && !hasPageContent
      ? navigateToNavigationGrid.request(panelId)
      : navigateToPageContent.request({ panelId, pageIndex });
  if (hasLinkedPanelPageContent) return navigateToPageContent.request({ panelId: linkedPanelId, pageIndex: 0, progressPanelId: panelId });
  return linkedPanelNavigationGridId ? navigateToNavigationGrid.request(linkedPanelId) : of(false);
}
