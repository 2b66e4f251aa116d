/*
 * Shows the board whose id is in the route, or looks up the topmost board and navigates to it when
 * the route has none. With an id the template renders the learning unit; without one the resource
 * asks for the root id, and an effect passes the answer on to the navigation service. Creating the
 * screen sets the origin of the navigation to learning management, and leaving sets it back.
 */
import { ChangeDetectionStrategy, Component, effect, inject, input, numberAttribute, untracked } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { GridSaveService } from '../../core/boards/grid-save.service';
import { LearningManagementGridService } from '../../core/boards/learning-management-grid.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { NavigationMode } from '../../model/options/navigation-mode';
import { NavigationOrigin } from '../../model/options/navigation-origin';
import { LoadedDirective } from '../../shell/loading/loaded.directive';
import { AdminScreenComponent } from '../../staff-kit/screen/admin-screen.component';
import { LearningUnitComponent } from './learning-unit.component';

/** Staff keep the learning contents here, on boards of their own, and hand them out to participants. */
@Component({
  selector: 'frontend-learning-management',
  imports: [AdminScreenComponent, LearningUnitComponent, LoadedDirective],
  template: `
    <frontend-admin-screen heading="Inhalte" [leave]="leave">
      @if (gridId(); as gridId) {
        <frontend-learning-unit [gridId]="gridId" />
      } @else {
        <!-- Leads on as soon as it is known. -->
        <ng-container *frontendLoaded="rootGridId; failure: 'Das Lernsystem konnte nicht geöffnet werden.'" />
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

  private readonly learningManagementGridService = inject(LearningManagementGridService);
  /**
   * An id in the route makes the params undefined, so no request is sent. The empty object only
   * serves as a defined value that starts it.
   */
  protected readonly rootGridId = rxResource({
    params: () => (this.gridId() ? undefined : {}),
    stream: () => this.learningManagementGridService.getRootLearningManagementGridId(),
  });

  constructor() {
    this.navigationService.origin = NavigationOrigin.LEARNING_MANAGEMENT;
    effect(() => {
      const id = this.rootGridId.hasValue() ? this.rootGridId.value() : undefined;
      // Untracked, so that signals read while navigating don't become dependencies of the effect
      // and set off the navigation again.
      if (id) untracked(() => void this.navigationService.navigateToGrid(id, NavigationMode.NAVIGATION_CLEAR));
    });
  }

  /** To the board from which somebody came. The way through the learning contents doesn't lead on from there. */
  protected readonly leave = (): void => {
    this.navigationService.origin = NavigationOrigin.GRID;
    this.navigationService.gridPath = [];
    const { currentGrid } = this.navigationService;
    // The origin and the path are reset first, so the navigation back already starts with them. A
    // currentGrid of 0 or below is no board to return to and is passed on as undefined.
    void this.gridSaveService.navigateBackToGrid(currentGrid > 0 ? currentGrid : undefined);
  };
}
