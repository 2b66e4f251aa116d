import { inject } from '@angular/core';
import { HistoryStateService } from '../../../core/navigation/history-state.service';
import { NavigationService } from '../../../core/navigation/navigation.service';
import { SessionKeys } from '../../../core/session/identity/session-keys';
import { NavigationMode } from '../../../model/options/navigation-mode';

/**
 * For a staff screen's constructor: gives the way back to the board that the screen was opened from. It is remembered for
 * this tab, since neither a reload nor the side navigation names a board.
 */
export function wayBackToBoard(): () => void {
  const navigationService = inject(NavigationService);
  const openedFrom = inject(HistoryStateService).currentState.gridId;
  if (openedFrom != null) sessionStorage.setItem(SessionKeys.GridId, String(openedFrom));
  return () => {
    const gridId = sessionStorage.getItem(SessionKeys.GridId);
    if (gridId === null) void navigationService.navigateToHome();
    else void navigationService.navigateToGrid(Number(gridId), NavigationMode.NAVIGATION_SLEEP);
  };
}
