import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { GridService } from '../core/boards/grid.service';
import { NavigationService } from '../core/navigation/navigation.service';
import { NavigationMode } from '../model/options/navigation-mode';
import { NavigationOrigin } from '../model/options/navigation-origin';

/** Finds the user's home board and opens it. */
@Component({
  selector: 'frontend-dadez-home',
  template: `
    <div class="notice">
      @if (hasFailed()) {
        <p>Fehler beim Laden der Applikation!</p>
        <a class="notice-button" href="/">Neu laden</a>
      } @else {
        <span class="notice-ring" role="status" aria-label="Startebene wird geladen"></span>
      }
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DadezHomeComponent {
  protected readonly hasFailed = signal(false);

  constructor() {
    const navigationService = inject(NavigationService);
    navigationService.origin = NavigationOrigin.GRID;
    inject(GridService)
      .getRootGridId()
      .pipe(takeUntilDestroyed())
      .subscribe({
        next: (id) => void navigationService.navigateToGrid(id, NavigationMode.NAVIGATION_CLEAR),
        error: (error: unknown) => {
          console.error(error);
          this.hasFailed.set(true);
        },
      });
  }
}
