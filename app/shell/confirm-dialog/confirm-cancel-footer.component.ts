import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { Button } from 'primeng/button';

/** The buttons at the foot of a dialog. The dialog itself decides when to close. */
@Component({
  selector: 'ui-confirm-cancel-footer',
  imports: [Button],
  template: `
    <p-button label="Abbrechen" [text]="true" (onClick)="cancel.emit()" />
    <p-button severity="secondary" [label]="confirmLabel()" [raised]="true" [disabled]="confirmDisabled()" (onClick)="confirm.emit()" />
  `,
  host: { class: 'dialog-footer' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ConfirmCancelFooterComponent {
  readonly confirmDisabled = input(false);
  readonly confirmLabel = input('Speichern');
  readonly confirm = output<void>();
  readonly cancel = output<void>();
}
