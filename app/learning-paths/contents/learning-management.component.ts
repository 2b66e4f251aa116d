import { ChangeDetectionStrategy, Component, effect, inject, input, numberAttribute } from '@angular/core';
import { GridSaveService } from '../../core/boards/grid-save.service';
import { LearningManagementGridService } from '../../core/boards/learning-management-grid.service';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { NavigationMode } from '../../model/options/navigation-mode';
import { NavigationOrigin } from '../../model/options/navigation-origin';
import { AdminScreenComponent } from '../../staff-kit/screen/admin-screen.component';
import { LearningUnitComponent } from './learning-unit.component';

/** Staff keep the learning contents here, on boards of their own, and hand them out to participants. */
@Component({
  selector: 'frontend-learning-management',
  imports: [AdminScreenComponent, LearningUnitComponent],
  template: `
    <frontend-admin-screen heading="Inhalte" [leave]="leave">
      @if (gridId(); as gridId) {
        <frontend-learning-unit [gridId]="gridId" />
      }
    </frontend-admin-screen>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LearningManagementComponent {
  private readonly navigationService = inject(NavigationService);
  private readonly gridSaveService = inject(GridSaveService);

  /** Route parameter; without one the board at the top is opened. */
  readonly gridId = input(undefined, { transform: (id: unknown) => numberAttribute(id, 0) || undefined });

  constructor() {
    const learningManagementGridService = inject(LearningManagementGridService);
    const toastService = inject(ToastService);
    this.navigationService.origin = NavigationOrigin.LEARNING_MANAGEMENT;
    effect((onCleanup) => {
      if (this.gridId()) return;
      const request = learningManagementGridService.getRootLearningManagementGridId().subscribe({
        next: (id) => void this.navigationService.navigateToGrid(id, NavigationMode.NAVIGATION_CLEAR),
        error: (error: unknown) => showFailure(toastService, 'Das Lernsystem konnte nicht geöffnet werden.', error),
      });
      onCleanup(() => request.unsubscribe());
    });
  }

  /** To the board from which somebody came. The way through the learning contents doesn't lead on from there. */
  protected readonly leave = (): void => {
    this.navigationService.origin = NavigationOrigin.GRID;
    this.navigationService.gridPath = [];
    const { currentGrid } = this.navigationService;
    void this.gridSaveService.navigateBackToGrid(currentGrid > 0 ? currentGrid : undefined);
  };
}
