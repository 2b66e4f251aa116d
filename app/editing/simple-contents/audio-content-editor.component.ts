/*
 * Shows a button for a panel's sound and, on a click, toggles the overlay with its tools. Requests
 * from the overlay are emitted again unchanged, and isPlaying is only handed down, so the
 * component around it has to carry out the request and then update that input.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { Tooltip } from 'primeng/tooltip';
import { AudioContentEditorOverlayComponent } from './audio-content-editor-overlay.component';
import type { AudioRequest } from './requests';
import { supervisedOverlay } from './supervised-overlay';

/** Says that a panel has a sound, and offers what can be done with it. */
@Component({
  selector: 'dadez-ui-audio-content-editor',
  imports: [AudioContentEditorOverlayComponent, Tooltip],
  template: `
    <button type="button" aria-label="Audio bearbeiten" pTooltip="Audio bearbeiten" (click)="manager.toggle($event)">
      <span class="custom-icon-audio"></span>
    </button>
    <dadez-ui-audio-content-editor-overlay [manager]="manager" [isPlaying]="isPlaying()" (action)="action.emit($event)" />
  `,
  styles: `
    button {
      display: grid;
      width: var(--target);
      height: var(--target);
      border-radius: var(--radius);
      place-items: center;
    }
    span {
      width: 20px;
      height: 20px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AudioContentEditorComponent {
  readonly isPlaying = input.required<boolean>();
  readonly action = output<AudioRequest>();

  /**
   * One manager for both: the button toggles it and the overlay is bound to it. With separate ones
   * a click would not reach the overlay.
   */
  protected readonly manager = supervisedOverlay();
}
