/*
 * Lists the terminals, filters them by a search text and opens the dialogs for working on one of
 * them. Loaded records are first given their dates as text, so that the search goes by what people
 * read. Changed access and a new PIN are written into the loaded row through changeRow(), whereas
 * the dialogs for editing, logs and commands have the whole list reloaded once they complete.
 */
import { ChangeDetectionStrategy, Component, DOCUMENT, booleanAttribute, computed, inject, input, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import dayjs from 'dayjs';
import type { MenuItem } from 'primeng/api';
import { Button } from 'primeng/button';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { Tooltip } from 'primeng/tooltip';
import { finalize, map } from 'rxjs';
import { type DialogOptions, Dialogs } from '../../core/dialogs/dialogs';
import { focusKeeper } from '../../core/dialogs/focus-return';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { AdminService } from '../../core/resources/administration/admin.service';
import type { TerminalRecord } from '../../core/resources/administration/terminal-records';
import { openBoard } from '../../editing/open-board';
import { AdminScreenComponent } from '../../staff-kit/screen/admin-screen.component';
import { wayBackToBoard } from '../../staff-kit/screen/way-back-to-board';
import { SearchFieldComponent } from '../../staff-kit/search-field/search-field.component';
import { staffTable } from '../../staff-kit/table/staff-table';
import { IconComponent } from '../../shell/icon/icon.component';
import { lastingList } from './lasting-list';
import { searchFor } from '../../model/texts/comparing';

interface ShownTerminal extends TerminalRecord {
  /** The dates as people read them. */
  readonly registered: string;
  /**
   * A dash if no access is known.
   */
  readonly lastAccess: string;
}

/** Coordinators look after the terminals here: which ones run, what they may read, their PINs, settings, logs and commands. */
@Component({
  selector: 'frontend-admin-console',
  imports: [AdminScreenComponent, Button, FormsModule, IconComponent, SearchFieldComponent, ToggleSwitch, Tooltip, ...staffTable],
  templateUrl: './admin-console.component.html',
  styleUrl: './admin-console.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AdminConsoleComponent {
  private readonly adminService = inject(AdminService);
  private readonly dialogs = inject(Dialogs);
  private readonly toastService = inject(ToastService);
  private readonly document = inject(DOCUMENT);

  /** Rows have no menu. */
  readonly readonly = input(false, { transform: booleanAttribute });

  protected readonly leave = wayBackToBoard();
  protected readonly searchText = signal('');
  protected readonly selection = signal<readonly ShownTerminal[]>([]);
  private readonly keepFocus = focusKeeper();
  /** Those whose lock is being changed. */
  protected readonly changing = signal<ReadonlySet<string>>(new Set());

  protected readonly terminals = lastingList(() => this.adminService.getDevices().pipe(map((terminals) => terminals.map(toShownTerminal))));
  /**
   * Holds a function rather than a result: the search is prepared once for a text and then applied
   * to row after row. A new text makes a new function, which tells whoever reads this signal to
   * filter again.
   */
  protected readonly isFound = computed(() => {
    const isFound = searchFor(this.searchText());
    return ({ name, description, location, registered, lastAccess }: ShownTerminal) =>
      isFound(name, description, location, registered, lastAccess);
  });

  /**
   * An arrow function in a field keeps its "this" when it is handed on as a value, and so do the
   * commands inside it.
   */
  protected readonly entriesOf = (terminal: TerminalRecord): MenuItem[] => [
    { label: 'Bearbeiten', icon: 'custom-icon-edit', command: () => this.edit(terminal) },
    { label: 'Terminalebene öffnen', icon: 'custom-icon-grid', command: () => openBoard(this.document, terminal.rootGridId) },
    { label: 'Logs öffnen', icon: 'custom-icon-database', command: () => this.openLogs(terminal) },
    { label: 'Befehl senden', icon: 'custom-icon-send', command: () => this.sendCommand(terminal) },
  ];

  /** Locks the terminal out of the system's data, or lets it in again. */
  protected updateDeviceAccess({ id }: TerminalRecord, accessAllowed: boolean): void {
    // One change at a time for a terminal, so that two answers can't arrive in the wrong order.
    // Other terminals can be changed meanwhile.
    if (this.changing().has(id)) return;
    // The set is replaced, not altered, or the signal wouldn't report a change. With a under way,
    // adding b gives {a, b}; once a is done, finalize leaves {b}, whether a succeeded or failed.
    this.changing.update((ids) => new Set([...ids, id]));
    this.adminService
      .updateAccess(id, accessAllowed)
      .pipe(
        finalize(() => this.changing.update((ids) => new Set([...ids].filter((other) => other !== id)))),
        this.keepFocus(),
      )
      .subscribe({
        next: () => {
          // The space belongs to the inserted words, so that the sentence has single spaces with
          // and without them.
          const detail = `Der Kiosk darf nun ${accessAllowed ? '' : 'nicht mehr '}auf die Daten zugreifen.`;
          this.toastService.success('Datenzugriff aktualisiert', detail);
          // Written after the service has agreed. On an error the row keeps the access it had.
          this.changeRow(id, { accessAllowed });
        },
        error: (error: unknown) => {
          const detail = 'Es kam zu einem Fehler bei der Übertragung.';
          showFailure(this.toastService, { summary: 'Datenzugriff konte nicht aktualisiert werden', detail }, error);
        },
      });
  }

  protected setPin(terminal: TerminalRecord): void {
    // The dialog's code is fetched when it is opened; the other dialogs here do the same.
    const load = () => import('./set-pin-dialog.component').then((m) => m.SetPinDialogComponent);
    const options = { header: 'neue PIN vergeben', width: '26rem', data: terminal };
    // A result from the dialog means that the terminal has a PIN now. Noting this in the row is
    // enough, and spares a reload.
    this.dialogs.open<true>(load, options).subscribe(() => this.changeRow(terminal.id, { hasPin: true }));
  }

  protected edit(terminal: TerminalRecord): void {
    const load = () => import('./edit-terminal-dialog.component').then((m) => m.EditTerminalDialogComponent);
    this.openAndReload(load, { header: 'Terminal verwalten', width: '450px', height: '80vh', data: terminal });
  }

  private openLogs(terminal: TerminalRecord): void {
    const load = () => import('./log-terminal-dialog.component').then((m) => m.LogTerminalDialogComponent);
    this.openAndReload(load, { header: 'Logs verwalten', width: 'max(70vw, 72rem)', height: '90vh', data: terminal });
  }

  private sendCommand(terminal: TerminalRecord): void {
    const load = () => import('./command-dialog.component').then((m) => m.CommandDialogComponent);
    this.openAndReload(load, { header: 'Befehle senden', width: 'max(60vw, 700px)', data: terminal });
  }

  private openAndReload(load: Parameters<Dialogs['open']>[0], options: DialogOptions<TerminalRecord>): void {
    // Waits for completion and not for a value, so a dialog that ends without a result leads to a
    // reload as well.
    this.dialogs.open(load, options).subscribe({ complete: () => this.terminals.reload() });
  }

  /**
   * Makes a new array and a new object for the changed row; the others stay the same objects.
   * Without a loaded list, or with an unknown id, no row changes. The date texts are not made
   * anew, so a change to registeredAt or lastAccessAt would leave the old text standing.
   */
  private changeRow(id: string, changes: Partial<TerminalRecord>): void {
    this.terminals.update((terminals) => terminals?.map((terminal) => (terminal.id === id ? { ...terminal, ...changes } : terminal)));
  }
}

/**
 * The hour has no leading zero: an access on 5 March 2026 at seven past nine reads "05.03.2026
 * 9:07". The search compares with these texts, so another format also changes what people can
 * find.
 */
function toShownTerminal(terminal: TerminalRecord): ShownTerminal {
  return {
    ...terminal,
    registered: dayjs(terminal.registeredAt).format('DD.MM.YYYY'),
    lastAccess: terminal.lastAccessAt ? dayjs(terminal.lastAccessAt).format('DD.MM.YYYY H:mm') : '-',
  };
}
