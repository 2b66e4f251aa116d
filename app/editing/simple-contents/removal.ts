import { inject } from '@angular/core';
import { Dialogs } from '../../core/dialogs/dialogs';
import { hasContent } from '../../tasks/shared/item-content';

/** What stands in new parts until somebody writes there. */
const placeholders = /^(Neuer (Text|Vorschlag)|Neue (Beschriftung|Frage)|Neues Element|(Antwort|Kategorie) \d+|(Andere|Antwort):)$/;

export function isWritten(text: string): boolean {
  return !!text.trim() && !placeholders.test(text.trim());
}

/** Whether somebody would miss what the part holds. */
export function isFilledIn(part: Parameters<typeof hasContent>[0]): boolean {
  return hasContent({ ...part, textContent: isWritten(part.textContent?.text ?? '') ? part.textContent : null });
}

/** For whatever is deleted in the editors of tasks and surveys. Nothing brings it back, so people are asked, unless it is empty. */
export function injectRemoval(): (isFilledIn: boolean, remove: () => void) => void {
  const dialogs = inject(Dialogs);
  return (isFilledIn, remove) => {
    if (!isFilledIn) return remove();
    dialogs.confirm({ caption: 'Löschen', description: 'Soll das mit seinem Inhalt gelöscht werden?' }).subscribe(remove);
  };
}
