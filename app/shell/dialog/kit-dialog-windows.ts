/*
 * Turns each request for a dialog or a question into an observable that attaches a component on
 * subscription and takes it away when answered or unsubscribed. Both kinds pass through `once`,
 * which compares them with the last opening kept in `lastOpened` to swallow double taps. The focus
 * is given back before a result is delivered, because the receiver may open the next dialog at
 * once.
 */
import { Injectable, Injector, type Type, inject } from '@angular/core';
import { EMPTY, Observable, finalize } from 'rxjs';
import type { ConfirmDialogResult } from '../../core/dialogs/confirm-dialog-result';
import type { DialogOptions, DialogWindows, Question } from '../../core/dialogs/dialogs';
import { ConfirmDialogComponent } from '../confirm-dialog/confirm-dialog.component';
import { attachComponent } from '../overlays/attach-component';
import { DialogWindowComponent } from './dialog-window.component';

/** Two openings of the same dialog within this time (milliseconds) are one double tap. */
const DOUBLE_TAP = 500;

/** Shows dialogs with the controls of the kit. */
@Injectable({ providedIn: 'root' })
export class KitDialogWindows implements DialogWindows {
  private readonly injector = inject(Injector);
  private lastOpened?: { isOpen: boolean; time: number; component: Type<unknown>; title: string };

  open<Result>(component: Type<unknown>, options: DialogOptions, returnFocus: () => void): Observable<Result> {
    const shown = new Observable<Result>((subscriber) => {
      const window = attachComponent(DialogWindowComponent, this.injector);
      window.setInput('component', component);
      window.setInput('options', options);
      // Destroyed only when hidden, not when closed, so that the window can finish its motion.
      window.instance.hidden.subscribe(() => window.destroy());
      window.instance.closed.subscribe((result) => {
        returnFocus();
        // Closing without a result only completes the stream; 0, false and '' are delivered as
        // results.
        if (result !== undefined) subscriber.next(result as Result);
        subscriber.complete();
      });
      // Closes the window when the caller unsubscribes. After a normal ending this runs too, but a
      // dialog that is no longer open ignores it.
      subscriber.add(() => window.instance.close());
    });
    return this.once(component, options.header, shown);
  }

  ask(question: Question, returnFocus: () => void): Observable<ConfirmDialogResult> {
    const asked = new Observable<ConfirmDialogResult>((subscriber) => {
      const dialog = attachComponent(ConfirmDialogComponent, this.injector);
      // Skipping undefined keeps the component's own defaults, such as 'Ja' for `acceptLabel`.
      for (const [name, value] of Object.entries(question)) if (value !== undefined) dialog.setInput(name, value);
      const takeAway = () => {
        dialog.destroy();
        returnFocus();
      };
      subscriber.add(takeAway);
      dialog.instance.open().subscribe((answer) => {
        takeAway(); // first of all: what follows may open a dialog, which remembers where the focus was
        subscriber.next(answer);
        subscriber.complete();
      });
    });
    // All questions share one component, so caption and description together tell them apart.
    return this.once(ConfirmDialogComponent, `${question.caption}\n${question.description}`, asked);
  }

  /** The second tap of a double tap gets nothing, as if its dialog had been closed. */
  private once<Result>(component: Type<unknown>, title: string, shown: Observable<Result>): Observable<Result> {
    const last = this.lastOpened;
    const isSame = last?.isOpen && last.component === component && last.title === title;
    // The same title 200 ms after the first gets nothing; at 500 ms, or once the first has ended,
    // it opens again.
    if (isSame && Date.now() - last.time < DOUBLE_TAP) return EMPTY;
    const opened = { isOpen: true, time: Date.now(), component, title };
    this.lastOpened = opened;
    // Marks its own record, so a dialog that ends late can't mark a newer one as closed.
    return shown.pipe(finalize(() => (opened.isOpen = false)));
  }
}
