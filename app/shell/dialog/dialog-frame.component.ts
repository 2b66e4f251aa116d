import { ChangeDetectionStrategy, Component, booleanAttribute, computed, inject, input, output } from '@angular/core';
import type { Action } from '../../core/dialogs/action';
import { OPEN_DIALOG } from '../../core/dialogs/dialogs';
import { FormDirective } from '../../staff-kit/form/form.directive';
import { ConfirmCancelFooterComponent } from '../confirm-dialog/confirm-cancel-footer.component';

/** Fields in which Enter means "done"; in others it picks a date, opens a list or begins a new line. */
const TEXT_FIELDS = ['text', 'email', 'number', 'password', 'tel', 'url'];

/**
 * What stands in a dialog: a body that scrolls when it is long, and below it the main action at the lower right. Elements
 * with the attribute `start` stand at the lower left, those with `buttons` in place of the two usual buttons.
 */
@Component({
  selector: 'frontend-dialog-frame',
  imports: [ConfirmCancelFooterComponent],
  templateUrl: './dialog-frame.component.html',
  styleUrl: './dialog-frame.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  hostDirectives: [FormDirective],
  host: { 'data-quick': '', '(keydown.enter)': 'submitFromField($event)' },
})
export class DialogFrameComponent {
  protected readonly dialog = inject(OPEN_DIALOG);
  private readonly form = inject(FormDirective);

  readonly confirmLabel = input('Speichern');
  readonly confirmDisabled = input(false);
  /** A cross and a check mark on the buttons. */
  readonly withIcons = input(false, { transform: booleanAttribute });
  /** Runs on confirmation, if no field has an error, and shows its progress on the button. */
  readonly action = input<Action>();
  /** Off where the main action can't be undone. */
  readonly submitOnEnter = input(true);
  /** "Abbrechen" asks first: something is there that nobody can make again, such as a recording. */
  readonly asksBeforeCancel = input(false, { transform: booleanAttribute });
  readonly confirm = output<void>();
  /** A field has an error. Where it may stand on another tab, show that one. */
  readonly refused = output<void>();

  protected readonly isRunning = computed(() => !!this.action()?.isRunning());

  protected submit(): void {
    if (this.confirmDisabled() || this.isRunning()) return;
    if (!this.form.check()) {
      this.refused.emit();
      return;
    }
    this.confirm.emit();
    this.action()?.run();
  }

  protected cancel(): void {
    if (this.asksBeforeCancel()) this.dialog.dismiss();
    else this.dialog.close();
  }

  protected submitFromField(event: Event): void {
    const { target, defaultPrevented, isComposing } = event as KeyboardEvent;
    const isField = target instanceof HTMLInputElement && TEXT_FIELDS.includes(target.type) && !target.ariaExpanded;
    if (!this.submitOnEnter() || !isField || defaultPrevented || isComposing) return;
    event.preventDefault();
    this.submit();
  }
}
