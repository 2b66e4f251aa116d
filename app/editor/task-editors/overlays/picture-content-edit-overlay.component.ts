/*
 * Shows a row of buttons for a part's picture and turns each press into an output. It holds
 * neither the part nor the draft, so the owner has to know which picture is meant and do the work.
 * While isWorking is set, the buttons that would bring in another picture are disabled, turning
 * included; those for the place and the removal stay usable.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { Button } from 'primeng/button';
import { Tooltip } from 'primeng/tooltip';
import { OverlayBaseComponent } from '../../../shell/overlays/overlay-base.component';
import type { OverlayManager } from '../../../shell/overlays/overlay-manager';

/** Turns, replaces and removes the picture of a part. */
@Component({
  selector: 'frontend-picture-content-edit-overlay',
  imports: [Button, OverlayBaseComponent, Tooltip],
  template: `
    <frontend-overlay-base [manager]="manager()">
      <div class="row">
        <p-button
          ariaLabel="Datei öffnen"
          pTooltip="Datei öffnen"
          icon="custom-icon-folder-open"
          [text]="true"
          [disabled]="isWorking()"
          (onClick)="openFile.emit()"
        />
        <p-button
          ariaLabel="Foto aufnehmen"
          pTooltip="Foto aufnehmen"
          icon="custom-icon-image-cam-add"
          [text]="true"
          [disabled]="isWorking()"
          (onClick)="takePhoto.emit()"
        />
        <p-button
          ariaLabel="Nach links drehen"
          pTooltip="Nach links drehen"
          icon="custom-icon-rotate-left"
          [text]="true"
          [disabled]="isWorking()"
          (onClick)="turn.emit('turn-anticlockwise')"
        />
        <p-button
          ariaLabel="Nach rechts drehen"
          pTooltip="Nach rechts drehen"
          icon="custom-icon-rotate-right"
          [text]="true"
          [disabled]="isWorking()"
          (onClick)="turn.emit('turn-clockwise')"
        />
        @if (hasPosition()) {
          <p-button label="Position" [text]="true" (onClick)="editPicture.emit($event)" />
        }
        @if (isRemovable()) {
          <p-button ariaLabel="Bild löschen" pTooltip="Bild löschen" icon="custom-icon-delete" [text]="true" (onClick)="remove.emit()" />
        }
      </div>
    </frontend-overlay-base>
  `,
  styleUrl: '../../../editing/simple-contents/overlay-row.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PictureContentEditOverlayComponent {
  readonly manager = input.required<OverlayManager>();
  /** Its next picture is on its way. */
  readonly isWorking = input(false);
  /**
   * Without it the button for the place is left out altogether, not just disabled, and editPicture
   * is not emitted.
   */
  readonly hasPosition = input(true);
  /**
   * For pictures that must not be taken away on their own; opening a file, taking a photo and
   * turning remain.
   */
  readonly isRemovable = input(true);
  readonly openFile = output<void>();
  readonly takePhoto = output<void>();
  /** Somebody wants another place for the picture. */
  readonly editPicture = output<Event>();
  /**
   * Carries the direction in which the owner is to turn the picture; nothing is turned here.
   */
  readonly turn = output<'turn-anticlockwise' | 'turn-clockwise'>();
  /**
   * Emitted at once on the press. Any question to the user has to come from whoever listens.
   */
  readonly remove = output<void>();
}
