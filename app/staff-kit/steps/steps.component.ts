import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  Injector,
  afterNextRender,
  computed,
  inject,
  input,
  model,
  output,
} from '@angular/core';
import { Button } from 'primeng/button';
import { OPEN_DIALOG } from '../../core/dialogs/dialogs';
import { Presses } from '../../core/platform/browser/presses';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';

/**
 * A dialog that leads through its subject one step after the other. Whoever uses it shows what belongs to the `step`:
 * `<frontend-steps [labels]="['Allgemein', 'Einstellungen']" [(step)]="step" (save)="…">`.
 * Elements with the attribute `finish` stand in place of the last step's button. On a screen, provide `OPEN_DIALOG` with a
 * `close` that leads out of it.
 */
@Component({
  selector: 'frontend-steps',
  imports: [Button, DialogFrameComponent],
  templateUrl: './steps.component.html',
  styleUrl: './steps.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StepsComponent {
  protected readonly dialog = inject(OPEN_DIALOG);
  private readonly presses = inject(Presses);
  private readonly injector = inject(Injector);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly labels = input.required<readonly string[]>();
  /** Counted from 1. */
  readonly step = model.required<number>();
  /** Off while something is missing that the next step, or saving, needs. */
  readonly ready = input(true);
  readonly saveLabel = input('Speichern');
  /** What was made is being stored. */
  readonly saving = input(false);
  readonly save = output<void>();

  protected readonly isLast = computed(() => this.step() === this.labels().length);

  /** The buttons of the next step stand where those of this one did: a second tap would press one of them. */
  protected changeStep(by: number): void {
    this.presses.screenHasChanged();
    this.step.update((step) => step + by);
    afterNextRender(() => this.takeFocus(), { injector: this.injector });
  }

  /** The button that was pressed may have gone, or wait for what this step asks. */
  private takeFocus(): void {
    const { activeElement, body } = this.host.ownerDocument;
    if (activeElement && activeElement !== body && !activeElement.matches(':disabled')) return;
    const controls = this.host.querySelectorAll<HTMLElement>('input, textarea, button, [tabindex="0"]');
    [...controls].find((control) => !control.matches(':disabled') && control.offsetParent)?.focus();
  }
}
