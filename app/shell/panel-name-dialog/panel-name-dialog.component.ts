/*
 * Edits a panel's name in a modal dialog whose visibility follows `dialogControl`: the component
 * listens to its own output, so the host and the dialog's buttons open or close it by the same
 * path. Opening fills the fields from `PanelNameService`; only `apply` writes back to it, and
 * cancelling merely closes.
 */
import { ChangeDetectionStrategy, Component, inject, input, linkedSignal, output, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { Checkbox } from 'primeng/checkbox';
import { Dialog } from 'primeng/dialog';
import { InputText } from 'primeng/inputtext';
import { map } from 'rxjs';
import { PanelNameService } from '../../core/boards/panel-name.service';

/** Lets an editor choose between the panel's automatic name and one of his own. */
@Component({
  selector: 'frontend-panel-name-dialog',
  imports: [Button, Checkbox, Dialog, FormsModule, InputText],
  template: `
    <p-dialog
      appendTo="body"
      header="Tastenname bearbeiten"
      [modal]="true"
      [closable]="false"
      [draggable]="false"
      [resizable]="false"
      [visible]="isOpen()"
    >
      <div class="dialog-body">
        <div class="form-field">
          <label for="panel-name">Tastenname:</label>
          <input
            pInputText
            id="panel-name"
            type="text"
            [maxlength]="maxLength"
            [disabled]="isAutomatic()"
            [ngModel]="name()"
            (ngModelChange)="name.set($event)"
          />
          <span class="counter" [class.too-long]="name().length > maxLength">>{{ name().length }}/{{ maxLength }}</span>
        </div>
        <label class="automatic">
          <p-checkbox [binary]="true" [ngModel]="isAutomatic()" (ngModelChange)="isAutomatic.set($event)" />
          Automatischer Name
        </label>
      </div>
      <ng-template #footer>
        <p-button label="Abbrechen" [text]="true" (onClick)="dialogControl.emit(false)" />
        <p-button label="Übernehmen" severity="secondary" [raised]="true" (onClick)="apply()" />
      </ng-template>
    </p-dialog>
  `,
  styles: `
    .counter {
      align-self: end;
      color: var(--text-muted);
      font-size: var(--font-size-small);
    }
    .too-long {
      color: var(--danger-dark);
    }
    .automatic {
      display: flex;
      align-items: center;
      gap: var(--space);
      min-height: var(--target);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PanelNameDialogComponent {
  private readonly panelNameService = inject(PanelNameService);

  readonly panelId = input.required<number>();
  /** Opens and closes the dialog, also when its host emits. */
  readonly dialogControl = output<boolean>();

  /**
   * Limits what can be typed, and marks the counter beyond it: 100/100 looks normal, 101/100 is
   * marked.
   */
  protected readonly maxLength = 100;
  protected readonly isOpen = signal(false);
  /**
   * `requireSync` makes creation throw unless `name$` emits as soon as it is subscribed to. The
   * automatic flag is read at each emission of `name$`, so the pair changes only then.
   */
  private readonly current = toSignal(
    this.panelNameService.name$.pipe(map((name) => ({ name, isAutomatic: this.panelNameService.isAutomaticName }))),
    { requireSync: true },
  );
  // Also with each opening: what was typed and then cancelled is gone.
  protected readonly name = linkedSignal(() => (this.isOpen() ? (this.current().name ?? `Taste ${this.panelId()}`) : ''));
  protected readonly isAutomatic = linkedSignal(() => this.isOpen() && this.current().isAutomatic);

  constructor() {
    this.dialogControl.subscribe((isOpen) => this.isOpen.set(isOpen));
  }

  protected apply(): void {
    // The service must be told before the dialog closes: once `isOpen` is false, `name` is '' and
    // `isAutomatic` is false, so the entries would be lost.
    if (this.isAutomatic()) this.panelNameService.unsetManualName();
    else this.panelNameService.setManualName(this.name());
    this.dialogControl.emit(false);
  }
}
