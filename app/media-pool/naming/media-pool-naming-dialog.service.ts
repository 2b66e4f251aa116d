import { inject, Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { Dialogs } from '../../core/dialogs/dialogs';
import { askForName } from '../../staff-kit/name-dialog/ask-for-name';

export type NamingRequestType = 'newFolder' | 'renameFile' | 'renameFolder';

const headers: Record<NamingRequestType, string> = {
  newFolder: 'Neuer Ordner',
  renameFile: 'Datei umbenennen',
  renameFolder: 'Ordner umbenennen',
};

const prompts: Record<NamingRequestType, string> = {
  newFolder: 'Geben Sie den Namen für den neuen Ordner ein:',
  renameFile: 'Geben Sie den neuen Namen für die Datei ein:',
  renameFolder: 'Geben Sie den neuen Namen für den Ordner ein:',
};

/** Asks for the name of a folder or file. */
@Injectable({ providedIn: 'root' })
export class MediaPoolNamingDialogService {
  private readonly dialogs = inject(Dialogs);

  /** Delivers the name as it was typed, also an empty one; nothing when somebody cancels. */
  getName(requestType: NamingRequestType, currentName?: string): Observable<string> {
    return askForName(this.dialogs, headers[requestType], {
      name: currentName,
      label: prompts[requestType],
      confirmLabel: 'Übernehmen',
      isFileName: requestType === 'renameFile',
      mayBeEmpty: true,
    });
  }
}
