import { ChangeDetectionStrategy, Component, DestroyRef, inject, input, output, signal } from '@angular/core';
import { Button } from 'primeng/button';
import { type Observable, ReplaySubject, Subject, take } from 'rxjs';
import { ConfirmDialogResult } from '../../core/dialogs/confirm-dialog-result';
import { DialogComponent } from '../dialog/dialog.component';
import { DialogFrameComponent } from '../dialog/dialog-frame.component';

/** A question with two or three answers. A screen embeds one per question and calls `open` when it needs the answer. */
@Component({
  selector: 'frontend-confirm-dialog',
  imports: [Button, DialogComponent, DialogFrameComponent],
  templateUrl: './confirm-dialog.component.html',
  styleUrl: './confirm-dialog.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ConfirmDialogComponent {
  readonly caption = input('');
  /** Line breaks are kept. */
  readonly description = input('');
  /** Offers the third answer. */
  readonly cancelable = input(false);
  readonly acceptLabel = input('Ja');
  readonly rejectLabel = input('Nein');
  readonly dialogConfirmation = output<ConfirmDialogResult>();

  protected readonly isOpen = signal(false);
  private isAnswered = false;
  private readonly answers = new Subject<ConfirmDialogResult>();

  constructor() {
    inject(DestroyRef).onDestroy(() => this.answers.complete());
  }

  /** Delivers the answer, then completes. */
  open(): Observable<ConfirmDialogResult> {
    const answer = new ReplaySubject<ConfirmDialogResult>(1);
    this.answers.pipe(take(1)).subscribe(answer);
    this.isAnswered = false;
    this.isOpen.set(true);
    return answer;
  }

  onAccept(): void {
    this.answer(ConfirmDialogResult.ACCEPT);
  }

  onReject(): void {
    this.answer(ConfirmDialogResult.REJECT);
  }

  onCancel(): void {
    this.answer(ConfirmDialogResult.CANCEL);
  }

  /** The dialog was closed; that is an answer only when no button gave one. */
  onX(): void {
    if (this.isAnswered) return;
    this.answer(this.cancelable() ? ConfirmDialogResult.CANCEL : ConfirmDialogResult.REJECT);
  }

  private answer(result: ConfirmDialogResult): void {
    // Closed first: the caller may ask the next question from within the answer.
    this.isAnswered = true;
    this.isOpen.set(false);
    this.dialogConfirmation.emit(result);
    this.answers.next(result);
  }
}
