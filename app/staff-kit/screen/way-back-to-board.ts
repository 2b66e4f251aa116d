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
  const openedFrom = inject(HistoryStateService).currentState.gridId ?? navigationService.currentBoard;
  if (openedFrom > 0) sessionStorage.setItem(SessionKeys.GridId, String(openedFrom));
  return () => {
    const gridId = sessionStorage.getItem(SessionKeys.GridId);
    if (gridId === null) void navigationService.navigateToHome();
    else void navigationService.navigateToGrid(Number(gridId), NavigationMode.NAVIGATION_SLEEP);
  };
}
