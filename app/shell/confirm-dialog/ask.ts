import { DOCUMENT, type Injector } from '@angular/core';
import { Observable } from 'rxjs';
import type { ConfirmDialogResult } from '../../core/dialogs/confirm-dialog-result';
import { rememberFocus } from '../../core/dialogs/focus-return';
import { attachComponent } from '../overlays/attach-component';
import { ConfirmDialogComponent } from './confirm-dialog.component';

export interface Question {
  caption: string;
  /** Line breaks are kept. */
  description: string;
  /** Offers the third answer. */
  cancelable?: boolean;
}

/** Asks without a dialog in the asking screen's template. Unsubscribing takes the question back. */
export function ask(injector: Injector, question: Question): Observable<ConfirmDialogResult> {
  return new Observable((subscriber) => {
    const returnFocus = rememberFocus(injector.get(DOCUMENT));
    const dialog = attachComponent(ConfirmDialogComponent, injector);
    for (const [name, value] of Object.entries(question)) dialog.setInput(name, value);
    subscriber.add(() => {
      dialog.destroy();
      returnFocus();
    });
    subscriber.add(dialog.instance.open().subscribe(subscriber));
  });
}
