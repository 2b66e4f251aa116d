import type { OutputRef, Type, ViewContainerRef } from '@angular/core';
import { outputToObservable } from '@angular/core/rxjs-interop';
import { type Observable, defer, finalize, switchMap, take, takeUntil } from 'rxjs';

interface Closable {
  readonly closed: OutputRef<void>;
}

/**
 * Places a dialog in the view of the screen that asks, for one answer. Ends without one when the dialog is closed or the
 * screen is left.
 * @param open opens the dialog and says where it gives its answer
 */
export function answerOfDialog<Dialog extends Closable, Answer>(
  view: ViewContainerRef,
  load: () => Promise<Type<Dialog>>,
  open: (dialog: Dialog) => OutputRef<Answer>,
): Observable<Answer> {
  return defer(load).pipe(
    switchMap((component) => {
      const dialog = view.createComponent(component);
      return outputToObservable(open(dialog.instance)).pipe(
        takeUntil(outputToObservable(dialog.instance.closed)),
        take(1),
        finalize(() => dialog.destroy()),
      );
    }),
  );
}
