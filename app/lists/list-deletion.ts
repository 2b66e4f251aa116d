/*
 * Asks before it deletes a list or its bookings, sends the request only after a yes, and reports
 * the result in a toast. Both public methods supply a request and its texts, and the private
 * `delete` does the rest. A caller has to subscribe for the question to appear. It gets `true`
 * after a deletion, while a no or a failure completes the stream without a value, so callers need
 * no error handling of their own.
 */
import { Injectable, inject } from '@angular/core';
import { EMPTY, type Observable, catchError, map, switchMap, tap } from 'rxjs';
import { ConfirmDialogResult } from '../core/dialogs/confirm-dialog-result';
import { Dialogs } from '../core/dialogs/dialogs';
import { showFailure } from '../core/dialogs/toast/request-failure';
import { ToastService } from '../core/dialogs/toast/toast.service';
import { orGone } from '../core/platform/http/or-gone';
import { ListService } from '../core/resources/lists/list.service';
import type { CollectionList } from '../model/lists/collection-list';

/** Deletes lists or their bookings when people are sure, and tells what became of them. Each stream gives a value once they are gone. */
@Injectable({ providedIn: 'root' })
export class ListDeletion {
  private readonly listService = inject(ListService);
  private readonly dialogs = inject(Dialogs);
  private readonly toastService = inject(ToastService);

  deleteList({ id, name }: CollectionList): Observable<true> {
    return this.delete(this.listService.deleteList(id), {
      caption: 'Liste löschen',
      description: `Soll diese Liste unwiderruflich gelöscht werden?\n${name}\n\nTasten, die zu ihr führen, zeigen dann nichts mehr.`,
      done: 'Die Liste wurde erfolgreich gelöscht',
      kept: 'Die Liste bleibt bestehen',
      failure: 'Die Liste konnte nicht gelöscht werden',
    });
  }

  /**
   * Removes the bookings and leaves the list itself.
   */
  deleteEntries({ id, name }: CollectionList): Observable<true> {
    return this.delete(this.listService.deleteListEntries(id), {
      caption: 'Buchungen löschen',
      description: `Soll diese Buchungen unwiderruflich gelöscht werden?\n${name}`,
      done: 'Die Buchungen wurde erfolgreich gelöscht',
      kept: 'Die Buchungen bleibt bestehen',
      failure: 'Die Buchungen konnte nicht gelöscht werden',
    });
  }

  /**
   * `request` is prepared before the question is asked, but subscribed to only in the `ACCEPT`
   * branch.
   */
  private delete(
    request: Observable<void>,
    { caption, description, done, kept, failure }: Record<'caption' | 'description' | 'done' | 'kept' | 'failure', string>,
  ): Observable<true> {
    return this.dialogs.ask({ caption, description }).pipe(
      switchMap((answer) => {
        if (answer === ConfirmDialogResult.ACCEPT) return request.pipe(orGone());
        // Each answer but `ACCEPT` ends here. `EMPTY` completes without a value, so the success
        // toast below is skipped.
        this.toastService.warn('Löschvorgang abgebrochen', kept);
        return EMPTY;
      }),
      tap(() => this.toastService.success('Löschvorgang erfolgreich', done)),
      map(() => true as const),
      catchError((error: unknown) => {
        // Stands last in the pipe, so it also catches what goes wrong while asking. The error ends
        // here as a toast that says why and that things were kept.
        showFailure(this.toastService, { summary: failure, detail: kept }, error);
        return EMPTY;
      }),
    );
  }
}
