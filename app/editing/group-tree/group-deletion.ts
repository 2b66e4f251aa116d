import { Injectable, inject } from '@angular/core';
import { type Observable, catchError, map, of, switchMap, tap } from 'rxjs';
import { Dialogs } from '../../core/dialogs/dialogs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import type { TreeGroup } from './group-menu-tree.component';

/** What the groups are called: a feminine noun, and one for those within. */
const usualWords = { one: 'Gruppe', below: 'Untergruppen' };

/** Has staff delete groups of any kind, and tells them how it went. */
@Injectable({ providedIn: 'root' })
export class GroupDeletion {
  private readonly dialogs = inject(Dialogs);
  private readonly toastService = inject(ToastService);

  /**
   * Asks first, twice where others are in the group, and ends without a value when it shall stay.
   * @param consequence what else staff have to know before
   * @returns whether the request worked; if not, the group may have gone before
   */
  delete({ name, subGroups }: TreeGroup, request: Observable<unknown>, { one, below } = usualWords, consequence = ''): Observable<boolean> {
    return this.ask('Bestätigen', `Möchten Sie die ${one} ${name} wirklich löschen?${consequence}`).pipe(
      switchMap(() =>
        subGroups.length ? this.ask('Bestätigung erforderlich', `Diese ${one} hat ${below}. Möchten Sie sie trotzdem löschen?`) : of(true),
      ),
      switchMap(() => request),
      tap(() => this.toastService.success(`${one} gelöscht`, `${one} wurde erfolgreich gelöscht`, 2000)),
      map(() => true),
      catchError((error: unknown) => {
        const failure = { summary: 'Löschen fehlgeschlagen', detail: `Die ${one} konte nicht gelöscht werden` };
        showFailure(this.toastService, failure, error, { 404: 'Es gibt sie nicht mehr.' });
        return of(false);
      }),
    );
  }

  private ask(caption: string, description: string): Observable<unknown> {
    return this.dialogs.confirm({ caption, description });
  }
}
