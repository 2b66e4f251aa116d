import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { Button } from 'primeng/button';

/** The two usual buttons at the foot of a dialog. The dialog itself decides when to close. */
@Component({
  selector: 'ui-confirm-cancel-footer',
  imports: [Button],
  template: `
    <p-button label="Abbrechen" [icon]="withIcons() ? 'custom-icon-close' : undefined" [text]="true" (onClick)="cancel.emit()" />
    <p-button
      severity="secondary"
      [icon]="withIcons() ? 'custom-icon-check' : undefined"
      [label]="confirmLabel()"
      [raised]="true"
      [disabled]="confirmDisabled()"
      [loading]="isRunning()"
      [attr.aria-busy]="isRunning()"
      (onClick)="confirm.emit()"
    />
  `,
  host: { class: 'dialog-footer' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ConfirmCancelFooterComponent {
  readonly confirmDisabled = input(false);
  readonly confirmLabel = input('Speichern');
  /** A cross and a check mark on the buttons. */
  readonly withIcons = input(false);
  /** What was confirmed is being done. */
  readonly isRunning = input(false);
  readonly confirm = output<void>();
  readonly cancel = output<void>();
}
