/*
 * Shows the choices as a grid of three columns and writes the name of the pressed one into the
 * two-way position, from where it reaches the parent. Blocked names are disabled; the current one
 * is marked as pressed and loses its outline. Choosing doesn't touch the manager here.
 */
import { ChangeDetectionStrategy, Component, input, model } from '@angular/core';
import { Button } from 'primeng/button';
import { OverlayBaseComponent } from '../../shell/overlays/overlay-base.component';
import type { OverlayManager } from '../../shell/overlays/overlay-manager';
import { positions } from './positions';

/** Has one of nine places chosen. */
@Component({
  selector: 'dadez-ui-content-position-selector-overlay',
  imports: [Button, OverlayBaseComponent],
  template: `
    <frontend-overlay-base [manager]="manager()">
      <div role="group" aria-label="Position">
        @for (choice of choices(); track choice.name) {
          <p-button
            severity="secondary"
            [ariaLabel]="choice.label"
            [label]="choice.sign"
            [disabled]="blockedPositions().includes(choice.name)"
            [outlined]="choice.name !== position()"
            [attr.aria-pressed]="choice.name === position()"
            (onClick)="position.set(choice.name)"
          />
        }
      </div>
    </frontend-overlay-base>
  `,
  styles: `
    div {
      display: grid;
      grid-template-columns: repeat(3, auto);
      gap: var(--space-half);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ContentPositionSelectorOverlayComponent {
  readonly manager = input.required<OverlayManager>();
  /**
   * Has to be bound, but may hold undefined: then no choice is marked as pressed.
   */
  readonly position = model.required<string | undefined>();
  /** Taken by other contents. */
  readonly blockedPositions = input.required<readonly string[]>();

  /**
   * Without a binding these are the shared positions, with another sign for the center. That entry
   * is copied, because changing it in place would change it for every importer of the list.
   */
  readonly choices = input<readonly { name: string; label: string; sign: string }[]>(
    positions.map((position) => (position.name === 'center' ? { ...position, sign: '↔' } : position)),
  );
}
