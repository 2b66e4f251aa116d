import { Injectable, inject } from '@angular/core';
import { EditorExitTarget } from '../../core/navigation/editor-exit-target';
import { HistoryStateService } from '../../core/navigation/history-state.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { NavigationMode } from '../../model/options/navigation-mode';

/** From where the editor was opened, and where it leads back to. */
@Injectable()
export class EditorOrigin {
  private readonly navigationService = inject(NavigationService);
  private readonly state = inject(HistoryStateService).currentState;

  /** The panel lies in a calendar, so that is where people come back to. */
  readonly calendarId = this.state.calendarId;
  readonly isCalendarManagement = !!this.state.isCalendarManagement;
  readonly gridId = this.state.gridId;
  readonly navigationDate = this.state.navigationDate;
  /** The page to begin with, after its preview. */
  readonly currentIndex = this.state.currentIndex ?? 0;

  /** "Back to the board" leads to where somebody came from. */
  exitTarget(target: EditorExitTarget, isLearningUnit: boolean): EditorExitTarget {
    if (target !== EditorExitTarget.Grid) return target;
    if (isLearningUnit) return EditorExitTarget.LearningManagement;
    if (this.calendarId) return EditorExitTarget.CalendarEventManagement;
    return this.isCalendarManagement ? EditorExitTarget.CalendarManagement : target;
  }

  /**
   * Leaves without saving.
   * @param parentGridId unknown as long as the panel hasn't been loaded
   */
  navigateBack(parentGridId: number | undefined): Promise<boolean> {
    const { calendarId, gridId, navigationDate, navigationService: navigation } = this;
    if (calendarId) return navigation.navigateToCalendarEventManagement(calendarId, gridId ?? 1, navigationDate);
    if (this.isCalendarManagement) return navigation.navigateToCalendarManagement(gridId ?? 1);
    const boardId = gridId ?? parentGridId ?? navigation.currentBoard;
    return boardId > 0 ? navigation.navigateToGrid(boardId, NavigationMode.NAVIGATION_SLEEP) : navigation.navigateToHome();
  }
}
