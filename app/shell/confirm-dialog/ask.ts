import { ApplicationRef, EnvironmentInjector, type Injector, createComponent } from '@angular/core';
import { Observable } from 'rxjs';
import type { ConfirmDialogResult } from '../../core/dialogs/confirm-dialog-result';
import { rememberFocus } from '../../core/dialogs/focus-return';
import { ConfirmDialogComponent } from './confirm-dialog.component';

export interface Question {
  caption: string;
  /** Line breaks are kept. */
  description: string;
  /** Offers the third answer. */
  cancelable?: boolean;
}

/** Asks without a place for the question in anybody's template. Unsubscribing takes the question back. */
export function ask(injector: Injector, { caption, description, cancelable = false }: Question): Observable<ConfirmDialogResult> {
  return new Observable((subscriber) => {
    const dialog = createComponent(ConfirmDialogComponent, { environmentInjector: injector.get(EnvironmentInjector) });
    const { nativeElement } = dialog.location as { nativeElement: HTMLElement };
    const returnFocus = rememberFocus(nativeElement.ownerDocument);
    dialog.setInput('caption', caption);
    dialog.setInput('description', description);
    dialog.setInput('cancelable', cancelable);
    nativeElement.ownerDocument.body.append(nativeElement);
    injector.get(ApplicationRef).attachView(dialog.hostView);
    subscriber.add(() => {
      dialog.destroy();
      returnFocus();
    });
    subscriber.add(dialog.instance.open().subscribe(subscriber));
  });
}
