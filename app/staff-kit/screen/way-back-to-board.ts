import { inject } from '@angular/core';
import { HistoryStateService } from '../../core/navigation/history-state.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { SessionKeys } from '../../core/session/identity/session-keys';
import { NavigationMode } from '../../model/options/navigation-mode';

/**
 * For a staff screen's constructor: gives the way back to the board that the screen was opened from. It is remembered for
 * this tab, since after a reload nothing else names it.
 */
export function wayBackToBoard(): () => void {
  const navigationService = inject(NavigationService);
  const { gridId, origin } = inject(HistoryStateService).currentState;
  // The browser's own way back may lead here from another area.
  if (origin !== undefined) navigationService.origin = origin;
  const openedFrom = gridId ?? navigationService.currentBoard;
  if (openedFrom > 0) sessionStorage.setItem(SessionKeys.GridId, String(openedFrom));
  return () => {
    const board = sessionStorage.getItem(SessionKeys.GridId);
    if (board === null) void navigationService.navigateToHome();
    else void navigationService.navigateToGrid(Number(board), NavigationMode.NAVIGATION_SLEEP);
  };
}
