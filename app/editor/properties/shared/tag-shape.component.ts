/*
 * Draws a tag around whatever is put inside it, cut to a point by a clip path. The point takes the
 * last 12px of the width; at the full height of 24px its edges run at 45 degrees.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/** A coloured tag that points to the right, as on parcels. */
@Component({
  selector: 'ui-tag-shape',
  template: '<ng-content />',
  styles: `
    :host {
      display: inline-block;
      flex: none;
      width: 3rem;
      min-width: 3rem;
      max-height: 24px;
      padding-left: 0.25rem;
      clip-path: polygon(0 0, calc(100% - 12px) 0, 100% 50%, calc(100% - 12px) 100%, 0 100%);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[style.background-color]': 'color()' },
})
export class TagShapeComponent {
  /**
   * Goes straight into the host's background, so it takes whatever CSS accepts as a colour.
   */
  readonly color = input.required<string>();
}
