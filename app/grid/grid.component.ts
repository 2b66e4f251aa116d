import { ChangeDetectionStrategy, Component, computed, inject, input, numberAttribute } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { catchError, of, switchMap } from 'rxjs';
import { GridService } from '../core/boards/grid.service';
import { NavigationService } from '../core/boards/navigation.service';
import { NavigationOrigin } from '../model/options/navigation-origin';
import { NavbarComponent } from '../shell/navbar/navbar.component';
import { displayedPanels } from './displayed-panels';
import { PanelComponent } from './panel/panel.component';

/** The board screen. */
@Component({
  selector: 'frontend-grid',
  imports: [NavbarComponent, PanelComponent],
  templateUrl: './grid.component.html',
  styleUrl: './grid.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GridComponent {
  private readonly gridService = inject(GridService);
  private readonly navigationService = inject(NavigationService);

  /** Route parameter; a missing one means board 1. */
  readonly gridId = input(1, { transform: (id: unknown) => numberAttribute(id, 1) });

  protected readonly grid = toSignal(
    toObservable(this.gridId).pipe(switchMap((id) => this.gridService.getById(id).pipe(catchError(() => of(undefined))))),
  );
  protected readonly panels = computed(() => {
    const grid = this.grid();
    return grid ? displayedPanels(grid, false) : [];
  });

  constructor() {
    this.navigationService.origin = NavigationOrigin.GRID;
  }

  protected readonly goHome = () => void this.navigationService.navigateToHome();

  protected goBack(): void {
    const grid = this.grid();
    if (grid) void this.navigationService.navigateBackFromGrid(grid);
  }
}
