import { inject } from '@angular/core';
import { HistoryStateService } from '../../core/navigation/history-state.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { SessionKeys } from '../../core/session/identity/session-keys';
import { NavigationMode } from '../../model/options/navigation-mode';
import { NavigationOrigin } from '../../model/options/navigation-origin';

/**
 * For a staff screen's constructor: gives the way back to the board that the screen was opened from. It is remembered for
 * this tab, since after a reload nothing else names it.
 */
export function wayBackToBoard(): () => void {
  const navigationService = inject(NavigationService);
  const { gridId, origin } = inject(HistoryStateService).currentState;
  // A reload, or the browser's own way back, has forgotten the area.
  if (origin !== undefined) navigationService.origin = origin;
  const openedFrom = gridId ?? navigationService.currentBoard;
  if (openedFrom > 0) {
    sessionStorage.setItem(SessionKeys.GridId, String(openedFrom));
    sessionStorage.setItem(SessionKeys.GridArea, String(navigationService.origin));
  }
  return () => {
    const board = sessionStorage.getItem(SessionKeys.GridId);
    const area = Number(sessionStorage.getItem(SessionKeys.GridArea) ?? NavigationOrigin.GRID) as NavigationOrigin;
    if (board === null) void navigationService.navigateToHome();
    else void navigationService.navigateToArea(area, Number(board), NavigationMode.NAVIGATION_SLEEP);
  };
}
