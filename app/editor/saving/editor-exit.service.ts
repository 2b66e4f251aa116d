/*
 * Takes people from the page editor to the target named in a save request. It clears away the
 * canvas, works out where they came from and then calls the navigation that fits the target. The
 * result of that navigation is passed on.
 */
import { Injectable, inject } from '@angular/core';
import { EditorExitTarget } from '../../core/navigation/editor-exit-target';
import { NavigationService } from '../../core/navigation/navigation.service';
import { NavigationMode } from '../../model/options/navigation-mode';
import { NavigationOrigin } from '../../model/options/navigation-origin';
import type { SaveRequest } from './save-request';

/** Leads people on from a page editor whose pages are stored. */
@Injectable({ providedIn: 'root' })
export class EditorExitService {
  private readonly navigationService = inject(NavigationService);

  /** Gives false when the editor stays open. */
  async changePage(request: Omit<SaveRequest, 'contentPages'>): Promise<boolean> {
    // Konva keeps each stage in a global list until it is destroyed, so leaving the editor
    // wouldn't free it. Without canvas data this step is skipped.
    request.konvaData?.stage.destroy();
    const navigation = this.navigationService;
    const { panelId, parentGridId, calendarId, gridId, navigationDate } = request;
    // Only the two page targets use it, to know where to go back to.
    const origin = originOf(request);
    // There is no default, so a new exit target needs a case of its own.
    switch (request.switchTo) {
      case EditorExitTarget.PageEditor:
        return navigation.navigateToPageEditorById(panelId, origin, calendarId, gridId, navigationDate);
      case EditorExitTarget.PagePreview:
        // Without a current page the preview starts at index 0, the first page.
        return navigation.navigateToPagePreview(panelId, request.currentContentPage ?? 0, origin, calendarId, gridId, navigationDate);
      case EditorExitTarget.Grid:
      // Shares the way of Grid: both lead to the parent grid, not to gridId.
      case EditorExitTarget.LearningManagement:
        return navigation.navigateToGrid(parentGridId, NavigationMode.NAVIGATION_SLEEP);
      case EditorExitTarget.CalendarEventManagement:
        // Missing ids become 1. An id of 0 would stay, since ?? steps in only for null and
        // undefined.
        return navigation.navigateToCalendarEventManagement(calendarId ?? 1, gridId ?? 1, navigationDate);
      case EditorExitTarget.CalendarManagement:
        return navigation.navigateToCalendarManagement(gridId ?? 1);
      case EditorExitTarget.None:
        return false;
    }
  }
}

/**
 * A learning unit wins if both flags are set; with neither, the origin is the grid.
 */
function originOf({ isLearningUnit, isCalendarManagement }: Pick<SaveRequest, 'isLearningUnit' | 'isCalendarManagement'>) {
  if (isLearningUnit) return NavigationOrigin.LEARNING_MANAGEMENT;
  return isCalendarManagement ? NavigationOrigin.CALENDAR_MANAGEMENT : NavigationOrigin.GRID;
}
