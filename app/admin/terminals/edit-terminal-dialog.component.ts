/*
 * Edits one terminal in two halves that are read and stored separately: its general fields and its
 * accessibility configuration. The general fields come with the dialog's data, while the
 * configuration is fetched on construction. Saving stores the fields first and goes on to the
 * configuration once that has emitted; the done callback then reports success and closes the
 * dialog. For each half the starting state is kept, and unsaved changes are measured against it.
 */
import { ChangeDetectionStrategy, Component, inject, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { InputText } from 'primeng/inputtext';
import { Tab, TabList, TabPanel, TabPanels, Tabs } from 'primeng/tabs';
import { type Observable, map, of, switchMap } from 'rxjs';
import { deepEqual } from '../../core/platform/deep-equal';
import { action } from '../../core/dialogs/action';
import { Dialogs, injectDialog } from '../../core/dialogs/dialogs';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { foundBy } from '../../core/platform/http/found-by';
import { AdminService } from '../../core/resources/administration/admin.service';
import type { TerminalRecord } from '../../core/resources/administration/terminal-records';
import { AccessibilityService } from '../../core/session/accessibility/accessibility.service';
import { AccessibilitySettingsComponent } from '../../editing/accessibility-settings/accessibility-settings.component';
import { editableAccessibility } from '../../editing/accessibility-settings/editable-accessibility';
import { StartBoardComponent } from '../../editing/start-board/start-board.component';
import type { AccessibilityConfigRequest } from '../../model/mappers/records/accessibility-config.record';
import { FormFieldComponent } from '../../staff-kit/form/form-field.component';
import { IdleTimeComponent } from '../../staff-kit/number-input/idle-time.component';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { SharedRecord } from '../../core/dialogs/shared-record';

/**
 * A field added here also needs a place in formOf and among the positional arguments of
 * updateTerminal, or it can be edited but isn't sent.
 */
type TerminalForm = Pick<TerminalRecord, 'name' | 'description' | 'location' | 'rootGridId' | 'rootGridRedirectTimeOut'>;

/** Changes a terminal's name, place and start, and its accessibility functions. It stays open until both are stored. */
@Component({
  selector: 'frontend-edit-terminal-dialog',
  imports: [
    AccessibilitySettingsComponent,
    IdleTimeComponent,
    DialogFrameComponent,
    FormFieldComponent,
    FormsModule,
    InputText,
    StartBoardComponent,
    Tab,
    TabList,
    TabPanel,
    TabPanels,
    Tabs,
  ],
  templateUrl: './edit-terminal-dialog.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditTerminalDialogComponent {
  private readonly adminService = inject(AdminService);
  private readonly accessibilityService = inject(AccessibilityService);
  private readonly dialogs = inject(Dialogs);
  private readonly toastService = inject(ToastService);
  private readonly dialog = injectDialog<TerminalRecord>('No terminal was given to edit');

  protected readonly tab = signal('general');
  /**
   * Stays as it was at opening. The form can start with this very object because change builds a
   * new one instead of altering it.
   */
  private readonly known = formOf(this.dialog.data);
  protected readonly form = signal(this.known);
  /**
   * Initialisers run from top to bottom, so this has to stand below dialogs, dialog and known.
   */
  private readonly storedTerminal = new SharedRecord(
    this.dialogs,
    this.known,
    () => this.readTerminal(),
    ({ name, description, location, rootGridId, rootGridRedirectTimeOut }) =>
      this.adminService.updateTerminal(this.dialog.data.id, name, description, location, rootGridId, rootGridRedirectTimeOut),
  );

  /** Absent until loaded; then the terminal is saved without it. */
  protected readonly accessibility = signal<AccessibilityConfigRequest | undefined>(undefined);
  private readonly accessibilitySettings = viewChild(AccessibilitySettingsComponent);
  private knownAccessibility?: AccessibilityConfigRequest;
  /**
   * Exists only once the configuration has been loaded; without it saveAccessibility skips the
   * write.
   */
  private storedAccessibility?: SharedRecord<AccessibilityConfigRequest>;

  /**
   * switchMap starts the second write when the first emits. If the first fails or ends without a
   * value, the configuration isn't sent; if only the second fails, another attempt goes through
   * both again.
   */
  protected readonly save = action(() => this.storedTerminal.save(this.form()).pipe(switchMap(() => this.saveAccessibility())), {
    failure: {
      summary: 'Speichern fehlgeschlagen',
      detail: 'Die Änderungen konnten nicht übernommen werden. Bitte versuchen Sie es erneut.',
    },
    done: () => {
      this.toastService.success('Einstellungen gespeichert', 'Die Terminaleinstellungen wurden erfolgreich gespeichert');
      this.dialog.close();
    },
  });

  constructor() {
    // Without an argument takeUntilDestroyed needs an injection context, hence the constructor. An
    // answer that comes after the dialog is gone is dropped.
    this.readAccessibility()
      .pipe(takeUntilDestroyed())
      .subscribe({
        next: (config) => {
          this.knownAccessibility = config;
          this.storedAccessibility = new SharedRecord(
            this.dialogs,
            config,
            () => this.readAccessibility(),
            (changed) => this.accessibilityService.updateConfigByTerminalId(this.dialog.data.id, changed),
          );
          this.accessibility.set(config);
        },
        // The signal and the record both stay undefined then, and the general fields can still be
        // saved.
        error: (error: unknown) => console.error('The accessibility settings could not be loaded', error),
      });
    // Compared by content: a name changed from 'A' to 'B' and back to 'A' is no change. While the
    // configuration is loading, undefined meets undefined, which doesn't count either.
    protectChanges(() => !deepEqual(this.form(), this.known) || !deepEqual(this.accessibility(), this.knownAccessibility));
  }

  protected change(changes: Partial<TerminalForm>): void {
    // { name: 'B' } replaces the name and keeps the other fields; the new object is what makes the
    // signal notify.
    this.form.update((form) => ({ ...form, ...changes }));
  }

  private saveAccessibility(): Observable<unknown> {
    const config = this.accessibilitySettings()?.read() ?? this.accessibility();
    // of(true) still emits a value, so a save with nothing to write here ends like a successful
    // one.
    return config && this.storedAccessibility ? this.storedAccessibility.save(config) : of(true);
  }

  private readTerminal(): Observable<TerminalForm> {
    // Reads the device list anew and picks the entry by id. formOf cuts it to the same fields as
    // known, so that the two can be compared.
    return this.adminService.getDevices().pipe(
      foundBy(({ id }) => id === this.dialog.data.id),
      map(formOf),
    );
  }

  private readAccessibility(): Observable<AccessibilityConfigRequest> {
    return this.accessibilityService.getConfigByTerminalId(this.dialog.data.id).pipe(map(editableAccessibility));
  }
}

function formOf({ name, description, location, rootGridId, rootGridRedirectTimeOut }: TerminalRecord): TerminalForm {
  return { name, description, location, rootGridId, rootGridRedirectTimeOut };
}
