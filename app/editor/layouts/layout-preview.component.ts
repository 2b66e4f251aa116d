/*
 * Draws a layout as a tiny grid: the host takes over the template's row and column tracks, and
 * each cell becomes an empty coloured box placed by its own bounds. Everything follows from the
 * one input, so the picture changes when a new template is passed in.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { areaColorWithoutWhite } from '../../model/boxed-contents/area-palette';
import type { LayoutTemplate } from '../../model/templates/layout-template';
import { areaPlace } from './layout-css';

/** A layout, as large as an icon. */
@Component({
  selector: 'frontend-layout-preview',
  template: `
    @for (cell of template().cells; track $index) {
      <span [style]="areaPlace(cell)" [style.background]="areaColor($index)"></span>
    }
  `,
  styles: `
    :host {
      display: grid;
      flex: none;
      width: 28px;
      height: 20px;
      overflow: hidden;
      border: 1px solid var(--outline);
    }
  `,
  host: {
    'aria-hidden': 'true',
    '[style.grid-template-rows]': 'template().rowTemplate',
    '[style.grid-template-columns]': 'template().columnTemplate',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LayoutPreviewComponent {
  readonly template = input.required<LayoutTemplate>();

  protected readonly areaPlace = areaPlace;
  /**
   * Called with the cell's place in the list, so the order of the cells decides their colours.
   */
  protected readonly areaColor = areaColorWithoutWhite;
}
