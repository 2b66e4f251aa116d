/*
 * Offers the areas of a page as coloured buttons in an overlay and reports the one that is
 * clicked. The number of an area serves three ends: it picks the colour, it is the value sent out,
 * and plus one it makes the label, so that 0 reads "Bereich 1".
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { areaColorWithoutWhite } from '../../model/boxed-contents/area-palette';
import { OverlayBaseComponent } from '../../shell/overlays/overlay-base.component';
import type { OverlayManager } from '../../shell/overlays/overlay-manager';

/** Has the area chosen in which somebody wants to work. */
@Component({
  selector: 'frontend-cell-area-selection-overlay',
  imports: [OverlayBaseComponent],
  template: `
    <frontend-overlay-base [manager]="manager()">
      <div class="areas">
        @for (area of areas(); track area) {
          <button type="button" [style.background]="areaColor(area)" (click)="select(area)">Bereich {{ area + 1 }}</button>
        }
      </div>
    </frontend-overlay-base>
  `,
  styles: `
    .areas {
      display: flex;
      flex-direction: column;
      gap: var(--space-half);
    }
    button {
      min-height: var(--target);
      padding: 0 var(--space-3);
      border-radius: var(--radius);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CellAreaSelectionOverlayComponent {
  readonly manager = input.required<OverlayManager>();
  /** Their places in the page. */
  readonly areas = input.required<readonly number[]>();
  readonly areaSelected = output<number>();

  protected readonly areaColor = areaColorWithoutWhite;

  protected select(area: number): void {
    // Emitting runs the listeners at once, so they have dealt with the choice before the overlay
    // is told to hide.
    this.areaSelected.emit(area);
    this.manager().hide();
  }
}
