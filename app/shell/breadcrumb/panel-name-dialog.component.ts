import { ChangeDetectionStrategy, Component, effect, inject, input, output, signal, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { Checkbox } from 'primeng/checkbox';
import { InputText } from 'primeng/inputtext';
import { PanelNameService } from '../../core/boards/panel-name.service';
import { DialogComponent } from '../dialog/dialog.component';
import { DialogFrameComponent } from '../dialog/dialog-frame.component';

/** Lets editors choose between the name that follows the panel's contents and one of their own. */
@Component({
  selector: 'frontend-panel-name-dialog',
  imports: [Checkbox, DialogComponent, DialogFrameComponent, FormsModule, InputText],
  templateUrl: './panel-name-dialog.component.html',
  styleUrl: './panel-name-dialog.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PanelNameDialogComponent {
  private readonly panelNameService = inject(PanelNameService);

  readonly panelId = input.required<number>();
  /** True opens the dialog, false closes it, whoever emits it. */
  readonly dialogControl = output<boolean>();

  protected readonly maxLength = 100;
  protected readonly isOpen = signal(false);
  protected readonly name = signal('');
  protected readonly isAutomatic = signal(true);

  private readonly currentName = toSignal(this.panelNameService.name$);

  constructor() {
    this.dialogControl.subscribe((isOpen) => this.isOpen.set(isOpen));
    // Each opening starts with what holds now, not with what somebody cancelled.
    effect(() => this.isOpen() && untracked(() => this.isAutomatic.set(this.panelNameService.isAutomaticName)));
    effect(() => {
      const name = this.currentName() ?? `Taste ${this.panelId()}`;
      // The contents may give the panel another name while somebody types his own.
      if (!this.isOpen() || untracked(this.isAutomatic)) this.name.set(name);
    });
  }

  protected apply(): void {
    if (this.isAutomatic()) this.panelNameService.unsetManualName();
    else this.panelNameService.setManualName(this.name());
    this.dialogControl.emit(false);
  }
}
