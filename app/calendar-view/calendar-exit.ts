import { Injectable, inject } from '@angular/core';
import { GridService } from '../core/boards/grid.service';
import { SelectedPanelsService } from '../core/boards/selected-panels.service';
import { NavigationService } from '../core/navigation/navigation.service';
import { NavigationMode } from '../model/options/navigation-mode';
import { NavigationOrigin } from '../model/options/navigation-origin';

/** The ways out of a calendar view. They are open at any time, also while nothing can be loaded. */
@Injectable()
export class CalendarExit {
  private readonly navigationService = inject(NavigationService);
  private readonly selectedPanelsService = inject(SelectedPanelsService);
  private readonly gridService = inject(GridService);

  get canNavigateBack(): boolean {
    return this.navigationService.canNavigateBack();
  }

  /** To the board from which the view was opened, also for who came by its address. */
  navigateBack(): void {
    const { gridPath, currentGrid } = this.navigationService;
    this.leave();
    if (gridPath.length) void this.navigationService.navigateBackFromGrid({ id: currentGrid });
    else void this.navigationService.navigateToGrid(currentGrid, NavigationMode.NAVIGATION_CLEAR);
  }

  navigateToRootGrid(): void {
    this.gridService.getRootGridId().subscribe({
      next: (rootGridId) => {
        this.leave();
        this.navigationService.mobilePanelPath = [];
        void this.navigationService.navigateToGrid(rootGridId, NavigationMode.NAVIGATION_CLEAR);
      },
      // There somebody finds out what is wrong, and tries again.
      error: () => void this.navigationService.navigateToHome(),
    });
  }

  private leave(): void {
    this.navigationService.origin = NavigationOrigin.GRID;
    this.selectedPanelsService.selectedPanelIds = [];
  }
}
