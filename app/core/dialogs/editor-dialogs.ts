import { Injectable } from '@angular/core';

/** For dialogs that editors open but that don't know them. */
@Injectable({ providedIn: 'root' })
export class EditorDialogs {
  /** While a dialog of an editor is open, keys belong to it and not to the page behind. */
  dialogOpened = false;
}
