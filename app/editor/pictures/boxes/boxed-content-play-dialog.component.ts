/*
 * Edits whether a box starts together with the one before it, and after what delay. The values go
 * from the dialog's data into two signals, which the switch and the number field write by two-way
 * binding. Confirming puts both into a new object and closes the dialog with it.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { Tooltip } from 'primeng/tooltip';
import { injectDialog } from '../../../core/dialogs/dialogs';
import { ButtonedNumberInputComponent } from '../../../staff-kit/number-input/buttoned-number-input.component';
import { SwitchRowComponent } from '../../../staff-kit/switch-row.component';
import { DialogFrameComponent } from '../../../shell/dialog/dialog-frame.component';

export interface BoxedContentPlayOptions {
  playWithPreviousSimultaneously: boolean;
  /** Seconds. */
  playAfterDelay: number;
}

/** Says whether a box waits for the one before it. */
@Component({
  selector: 'frontend-boxed-content-play-dialog',
  imports: [ButtonedNumberInputComponent, DialogFrameComponent, SwitchRowComponent, Tooltip],
  template: `
    <frontend-dialog-frame confirmLabel="Übernehmen" (confirm)="apply()">
      <frontend-switch-row
        label="Start mit dem Vorherigen"
        pTooltip="Video gleichzeitig mit dem vorherigen abspielen"
        [(checked)]="playWithPreviousSimultaneously"
      />
      <ui-buttoned-number-input
        label="Verzögerungszeit"
        pTooltip="Verzögerungszeit anpassen"
        suffix=" Sekunden"
        [enabled]="playWithPreviousSimultaneously()"
        [min]="0"
        [(value)]="playAfterDelay"
      />
    </frontend-dialog-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BoxedContentPlayDialogComponent {
  private readonly dialog = injectDialog<BoxedContentPlayOptions, BoxedContentPlayOptions>();

  /**
   * These signals are working copies: what is typed does not touch the caller's data before it is
   * confirmed. They also let the delay field be enabled and disabled at once with the switch.
   */
  protected readonly playWithPreviousSimultaneously = signal(this.dialog.data.playWithPreviousSimultaneously);
  protected readonly playAfterDelay = signal(this.dialog.data.playAfterDelay);

  protected apply(): void {
    // The delay goes back as it is even where the switch is off: 3 seconds set before switching
    // off come back as false and 3.
    this.dialog.close({
      playWithPreviousSimultaneously: this.playWithPreviousSimultaneously(),
      playAfterDelay: this.playAfterDelay(),
    });
  }
}
