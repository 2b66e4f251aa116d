/*
 * Asks for the old PIN, if the terminal has one, and twice for the new one, and sends them when
 * they pass the checks. The inputs are signals from which the button's state and the messages are
 * derived. A refusal with status 403 leaves the way of other failures: refuse shows its own
 * message, counts the attempt and has the old PIN asked for from then on.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { action } from '../../core/dialogs/action';
import { injectDialog } from '../../core/dialogs/dialogs';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { AdminService } from '../../core/resources/administration/admin.service';
import type { TerminalRecord } from '../../core/resources/administration/terminal-records';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { PinFieldComponent } from './pin-field.component';
import { onWrongPin, waitingHint } from './wrong-pin';

/**
 * '0042' passes, '12a4' and an empty string don't. The length is checked separately in canConfirm.
 */
const isValidPin = (pin: string) => /^\d+$/.test(pin);
const onlyDigits = 'Die PIN darf nur Zahlen enthalten';

/** Gives a terminal a new PIN. It stays open until the terminal has it, and tells by its result that it has. */
@Component({
  selector: 'frontend-set-pin-dialog',
  imports: [DialogFrameComponent, PinFieldComponent],
  template: `
    <frontend-dialog-frame confirmLabel="Übernehmen" withIcons [confirmDisabled]="!canConfirm()" [action]="save">
      @if (selectedDeviceHasPin()) {
        <frontend-pin-field label="Alte PIN" [hint]="oldPin() ? '' : onlyDigits" [error]="faultOf(oldPin())" [(pin)]="oldPin" />
      }
      <frontend-pin-field
        label="Neue PIN"
        [hint]="newPin() ? '' : onlyDigits"
        [error]="faultOf(newPin()) || (newPin() && newPin().length < 4 ? 'Die PIN braucht mindestens 4 Zahlen' : '')"
        [(pin)]="newPin"
      />
      <frontend-pin-field
        label="Neue PIN bestätigen"
        [error]="newPin() === newPinConfirm() ? '' : 'PIN sind nicht identisch'"
        [(pin)]="newPinConfirm"
      />
      @if (hint(); as text) {
        <p role="status">{{ text }}</p>
      }
    </frontend-dialog-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SetPinDialogComponent {
  private readonly adminService = inject(AdminService);
  private readonly toastService = inject(ToastService);
  private readonly dialog = injectDialog<TerminalRecord, true>('No terminal was given for a new PIN');

  protected readonly onlyDigits = onlyDigits;
  /**
   * A signal because refuse may turn it on while the dialog is open; the field for the old PIN
   * then appears, and canConfirm begins to require it.
   */
  protected readonly selectedDeviceHasPin = signal(this.dialog.data.hasPin);
  protected readonly oldPin = signal('');
  protected readonly newPin = signal('');
  protected readonly newPinConfirm = signal('');
  /**
   * Counts the refusals in this dialog only. The first one already brings up the hint, as
   * waitingHint stays silent just below 1.
   */
  private readonly wrongPins = signal(0);
  protected readonly hint = computed(() => waitingHint(this.wrongPins()));

  protected readonly canConfirm = computed(() => {
    const newPin = this.newPin();
    const isOldGiven = !this.selectedDeviceHasPin() || isValidPin(this.oldPin());
    // '0042' entered twice is accepted; '123' is too short, and '0042' with '0043' fails the
    // comparison.
    return isOldGiven && isValidPin(newPin) && newPin.length >= 4 && newPin === this.newPinConfirm();
  });

  /** Nobody has done anything wrong before he has typed. */
  protected faultOf(pin: string): string {
    // '12' is no fault here, as it has only digits; the template adds the message about the length
    // for the new PIN.
    return !pin || isValidPin(pin) ? '' : onlyDigits;
  }

  /**
   * onWrongPin stands inside the action, so a 403 ends the stream without a value and doesn't
   * reach the failure message below. Other errors pass through to it.
   */
  protected readonly save = action(
    () =>
      this.adminService
        .updatePin(this.selectedDeviceHasPin() ? this.oldPin() : '', this.newPin(), this.dialog.data.id)
        .pipe(onWrongPin(() => this.refuse())),
    {
      failure: { summary: 'PIN konnte nicht aktualisiert werden' },
      done: () => {
        this.toastService.success('PIN aktualisiert', 'Die PIN wurde aktualisiert');
        this.dialog.close(true);
      },
    },
  );

  private refuse(): void {
    this.toastService.error('PIN konnte nicht aktualisiert werden', 'Die angegebene PIN ist falsch');
    this.wrongPins.update((count) => count + 1);
    // Nobody was asked for one: somebody else has set it meanwhile.
    this.selectedDeviceHasPin.set(true);
  }
}
