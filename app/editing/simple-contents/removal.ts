import { inject } from '@angular/core';
import { Dialogs } from '../../core/dialogs/dialogs';

/** For whatever is deleted in the editors of tasks and surveys. Nothing brings it back, so people are asked, unless it is empty. */
export function injectRemoval(): (isFilledIn: boolean, remove: () => void) => void {
  const dialogs = inject(Dialogs);
  return (isFilledIn, remove) => {
    if (!isFilledIn) return remove();
    dialogs.confirm({ caption: 'Löschen', description: 'Soll das mit seinem Inhalt gelöscht werden?' }).subscribe(remove);
  };
}
