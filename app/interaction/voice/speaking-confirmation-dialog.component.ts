import { ChangeDetectionStrategy, Component, type ElementRef, effect, inject, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Presses } from '../../core/platform/browser/presses';
import { SpeakingService } from './speaking.service';

/** Asks what may be answered aloud or by touch. It stays until there is an answer or the question is withdrawn. */
@Component({
  selector: 'frontend-speaking-confirmation-dialog',
  template: `
    @if (message(); as question) {
      <dialog #dialog aria-labelledby="spoken-question-title" aria-describedby="spoken-question" (close)="dialog.showModal()">
        <h2 id="spoken-question-title">Bestätigung</h2>
        <p id="spoken-question">{{ question }}</p>
        <div>
          <button type="button" (click)="answer(true)">Ja</button>
          <button type="button" class="no" (click)="answer(false)">Nein</button>
        </div>
      </dialog>
    }
  `,
  styleUrl: './speaking-confirmation-dialog.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SpeakingConfirmationDialogComponent {
  private readonly speakingService = inject(SpeakingService);
  private readonly dialog = viewChild<ElementRef<HTMLDialogElement>>('dialog');
  protected readonly message = toSignal(this.speakingService.currentMessage$);

  constructor() {
    const presses = inject(Presses);
    effect(() => {
      const dialog = this.dialog()?.nativeElement;
      if (!dialog) return;
      presses.screenHasChanged();
      dialog.showModal();
    });
  }

  protected answer(isYes: boolean): void {
    this.speakingService.confirmation$.next(isYes);
  }
}
