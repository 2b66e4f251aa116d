import { type Observable, filter, map, of, switchMap } from 'rxjs';
import { ConfirmDialogResult } from '../../core/dialogs/confirm-dialog-result';
import type { Dialogs } from '../../core/dialogs/dialogs';
import type { TreeGroup } from './group-menu-tree.component';

/** Gives a value when the group may be deleted. Where others are in it, people are asked twice. */
export function askBeforeGroupGoes(dialogs: Dialogs, { name, subGroups }: TreeGroup): Observable<true> {
  const ask = (caption: string, description: string) =>
    dialogs.ask({ caption, description }).pipe(
      filter((answer) => answer === ConfirmDialogResult.ACCEPT),
      map(() => true as const),
    );
  return ask('Bestätigen', `Möchten Sie die Gruppe ${name} wirklich löschen?`).pipe(
    switchMap(() =>
      subGroups.length
        ? ask('Bestätigung erforderlich', 'Diese Gruppe hat Untergruppen. Möchten Sie sie trotzdem löschen?')
        : of(true as const),
    ),
  );
}
