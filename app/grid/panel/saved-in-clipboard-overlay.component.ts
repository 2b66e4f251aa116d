/*
 * Draws a dashed, partly transparent cover with an icon in its middle, filling its positioned
 * container and letting clicks through to what lies below.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IconComponent } from '../../shell/icon/icon.component';

/** Lies over a tile whose panel was cut or copied, until it is pasted. */
@Component({
  selector: 'frontend-saved-in-clipboard-overlay',
  imports: [IconComponent],
  template: `
    @if (icon(); as name) {
      <frontend-icon [name]="name" [size]="40" />
    }
  `,
  styles: `
    :host {
      position: absolute;
      inset: 0;
      display: grid;
      place-items: center;
      border: 3px dashed var(--outline);
      border-radius: inherit;
      background: color-mix(in srgb, var(--surface-muted), transparent 30%);
      pointer-events: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SavedInClipboardOverlayComponent {
  /**
   * Without a name only the icon is missing: border and background belong to the host and stay.
   */
  readonly icon = input<string>();
}
