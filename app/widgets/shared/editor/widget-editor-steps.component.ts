import { ChangeDetectionStrategy, Component, computed, inject, input, model, output } from '@angular/core';
import { Button } from 'primeng/button';
import { OPEN_DIALOG } from '../../../core/dialogs/dialogs';
import { DialogFrameComponent } from '../../../shell/dialog/dialog-frame.component';

/**
 * What stands in the dialog of a widget, one step after the other. Whoever uses it shows what belongs to the `step`:
 * `<widget-editor-steps [labels]="['Allgemein', 'Einstellungen']" [(step)]="step" (save)="…">`.
 */
@Component({
  selector: 'widget-editor-steps',
  imports: [Button, DialogFrameComponent],
  templateUrl: './widget-editor-steps.component.html',
  styleUrl: './widget-editor-steps.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WidgetEditorStepsComponent {
  private readonly dialog = inject(OPEN_DIALOG);

  readonly labels = input.required<readonly string[]>();
  /** Counted from 1. */
  readonly step = model.required<number>();
  /** What was made is being stored. */
  readonly saving = input(false);
  readonly save = output<void>();

  protected readonly isLast = computed(() => this.step() === this.labels().length);

  protected goBack(): void {
    if (this.step() === 1) this.dialog.close();
    else this.step.update((step) => step - 1);
  }

  protected goOn(): void {
    if (this.isLast()) this.save.emit();
    else this.step.update((step) => step + 1);
  }
}
