/*
 * Sends commands to one terminal and lists them, once its PIN has been accepted. unlock has the
 * PIN checked and sets isAccepted; send and revoke then pass the same PIN with their own requests.
 * If it is refused at any of these points, refuse() takes the acceptance back and raises the count
 * behind the hint. As long as a listed command hasn't been fetched, the list is loaded again every
 * five seconds.
 */
import { DatePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, effect, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { Select } from 'primeng/select';
import { Tooltip } from 'primeng/tooltip';
import { catchError, map, of, throwError } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { injectDialog } from '../../core/dialogs/dialogs';
import { isRefused } from '../../core/platform/http/until-connected';
import { AdminService } from '../../core/resources/administration/admin.service';
import { type DeviceCommand, DeviceCommandType, type TerminalRecord } from '../../core/resources/administration/terminal-records';
import { readMoment } from '../../model/mappers/reading';
import { staffTable } from '../../staff-kit/table/staff-table';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { CommandTypePipe } from './command-type.pipe';
import { lastingList } from './lasting-list';
import { PinFieldComponent } from './pin-field.component';
import { onWrongPin, waitingHint } from './wrong-pin';

/** Terminals ask for their commands every ten seconds. */
const REFRESH_INTERVAL = 5000;

/** Leaves commands for a terminal, and shows which ones it has fetched. Whoever does so has to know its PIN. */
@Component({
  selector: 'frontend-command-dialog',
  imports: [Button, CommandTypePipe, DatePipe, DialogFrameComponent, FormsModule, PinFieldComponent, Select, Tooltip, ...staffTable],
  templateUrl: './command-dialog.component.html',
  styleUrl: './command-dialog.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CommandDialogComponent {
  private readonly adminService = inject(AdminService);
  protected readonly dialog = injectDialog<TerminalRecord>('No terminal was given to command');
  protected readonly terminal = this.dialog.data;

  protected readonly pin = signal('');
  protected readonly isAccepted = signal(false);
  protected readonly wrongPins = signal(0);
  protected readonly hint = computed(() => waitingHint(this.wrongPins()));

  /**
   * The pipe is called by hand, so that the names to choose from have the same source as those it
   * gives in the template.
   */
  protected readonly commandTypes = [DeviceCommandType.OpenMaintanance, DeviceCommandType.CloseMaintanance].map((type) => ({
    type,
    name: new CommandTypePipe().transform(type),
  }));
  protected readonly commandType = signal<DeviceCommandType | undefined>(undefined);

  /** The oldest first. */
  protected readonly commands = lastingList(
    () =>
      this.adminService
        .getDeviceCommands(this.terminal.id)
        .pipe(map((commands) => commands.sort((a, b) => a.created.getTime() - b.created.getTime()))),
    this.isAccepted,
  );
  /**
   * False for an empty list and for one that isn't loaded, so neither keeps the timer going.
   */
  private readonly isWaiting = computed(() => this.commands.hasValue() && this.commands.value().some(({ retrieved }) => !retrieved));

  /**
   * A refusal sent as an error becomes false and so ends in done, like a plain false. Other errors
   * stay errors and show the failure message, without counting as a wrong PIN.
   */
  protected readonly unlock = action(
    () =>
      this.adminService.checkDevicePin(this.terminal.id, this.pin()).pipe(
        // Services say so either way.
        catchError((error: unknown) => (isRefused(error) ? of(false) : throwError(() => error))),
      ),
    {
      failure: 'Die PIN konnte nicht geprüft werden.',
      done: (isRight) => (isRight ? this.isAccepted.set(true) : this.refuse()),
    },
  );

  protected readonly send = action(
    () => {
      const commandType = this.commandType() ?? DeviceCommandType.OpenMaintanance;
      // The service expects one option, be it empty.
      return this.adminService
        .addDeviceCommands(this.terminal.id, { commandType, options: [''], authenticationPin: this.pin() })
        .pipe(onWrongPin(() => this.refuse()));
    },
    {
      failure: 'Der Befehl konnte nicht gesendet werden.',
      done: (command) => {
        // The newest command goes to the end, which keeps the oldest first without sorting again.
        // Its created is still as the service wrote it and has to be read into a date like those
        // in the list. If no list is there yet, one begins with this command.
        this.commands.update((commands = []) => [...commands, { ...command, created: readMoment(command.created) }]);
        this.commandType.set(undefined); // a second press doesn't send it twice
      },
    },
  );

  /**
   * The id is passed on in place of the answer, so that done knows which row to take out without
   * loading the list again.
   */
  protected readonly revoke = action(
    ({ id }: DeviceCommand) =>
      this.adminService.revokeDeviceCommands(this.terminal.id, id, this.pin()).pipe(
        onWrongPin(() => this.refuse()),
        map(() => id),
      ),
    {
      failure: 'Der Befehl konnte nicht gelöscht werden.',
      done: (revoked) => this.commands.update((commands) => commands?.filter(({ id }) => id !== revoked)),
    },
  );

  constructor() {
    // Whoever has sent something waits here until the terminal has it.
    effect((onCleanup) => {
      // isWaiting is a computed boolean, so the effect runs again when it turns and not at every
      // change of the list. One timer thus serves for the whole wait.
      if (!this.isWaiting()) return;
      // Skips its turn while a load is under way. Signals read in this callback aren't tracked by
      // the effect, so loading doesn't restart the timer.
      const timer = setInterval(() => this.commands.isLoading() || this.commands.reload(), REFRESH_INTERVAL);
      // Runs before the effect runs again and when the dialog is destroyed, so no timer outlives
      // either.
      onCleanup(() => clearInterval(timer));
    });
  }

  /** Also when somebody has changed the PIN while this was open. */
  private refuse(): void {
    this.isAccepted.set(false);
    // A right PIN doesn't reset the count, so the hint goes by all refusals since the dialog was
    // opened.
    this.wrongPins.update((count) => count + 1);
  }
}
