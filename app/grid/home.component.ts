import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { GridService } from '../core/boards/grid.service';
import { NavigationService } from '../core/navigation/navigation.service';
import { NavigationMode } from '../model/options/navigation-mode';
import { NavigationOrigin } from '../model/options/navigation-origin';
import { LoadFailure, toLoadError } from './board/load-failure';

/** Finds the user's home board and opens it. */
@Component({
  selector: 'frontend-dadez-home',
  template: `
    <div class="notice">
      @if (loadFailure.fatalError()) {
        <p>Fehler beim Laden der Applikation!</p>
        <button type="button" class="notice-button" (click)="loadFailure.tryAgain()">Neu laden</button>
        <p>{{ loadFailure.fatalErrorAdditionalInfo() }}</p>
      } @else {
        <span class="notice-ring" role="status" aria-label="Startebene wird geladen"></span>
      }
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [LoadFailure],
})
export class DadezHomeComponent {
  protected readonly loadFailure = inject(LoadFailure);
  private readonly navigationService = inject(NavigationService);
  private readonly gridService = inject(GridService);
  private readonly destroyRef = inject(DestroyRef);

  constructor() {
    this.navigationService.origin = NavigationOrigin.GRID;
    this.openHomeBoard();
  }

  private openHomeBoard(): void {
    this.gridService
      .getRootGridId()
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe({
        next: (id) => void this.navigationService.navigateToGrid(id, NavigationMode.NAVIGATION_CLEAR),
        error: (error: unknown) => {
          console.error(error);
          this.loadFailure.show('id', toLoadError(error), () => this.openHomeBoard());
        },
      });
  }
}
