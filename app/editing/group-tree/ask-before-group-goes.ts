import { type Observable, filter, map, of, switchMap } from 'rxjs';
import { ConfirmDialogResult } from '../../core/dialogs/confirm-dialog-result';
import type { Dialogs } from '../../core/dialogs/dialogs';
import type { TreeGroup } from './group-menu-tree.component';

/** What the groups are called: a feminine noun, and one for those within. */
const usualWords = { one: 'Gruppe', below: 'Untergruppen' };

/** Gives a value when the group may be deleted. Where others are in it, people are asked twice. */
export function askBeforeGroupGoes(dialogs: Dialogs, { name, subGroups }: TreeGroup, words = usualWords): Observable<true> {
  const ask = (caption: string, description: string) =>
    dialogs.ask({ caption, description }).pipe(
      filter((answer) => answer === ConfirmDialogResult.ACCEPT),
      map(() => true as const),
    );
  return ask('Bestätigen', `Möchten Sie die ${words.one} ${name} wirklich löschen?`).pipe(
    switchMap(() =>
      subGroups.length
        ? ask('Bestätigung erforderlich', `Diese ${words.one} hat ${words.below}. Möchten Sie sie trotzdem löschen?`)
        : of(true as const),
    ),
  );
}
