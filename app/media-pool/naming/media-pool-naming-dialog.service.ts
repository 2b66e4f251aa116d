import { inject, Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { Dialogs } from '../../core/dialogs/dialogs';

export type NamingRequestType = 'newFolder' | 'renameFile' | 'renameFolder';

export interface NamingRequest {
  requestType: NamingRequestType;
  currentName?: string;
}

const headers: Record<NamingRequestType, string> = {
  newFolder: 'Neuer Ordner',
  renameFile: 'Datei umbenennen',
  renameFolder: 'Ordner umbenennen',
};

/** Asks for the name of a folder or file. */
@Injectable({ providedIn: 'root' })
export class MediaPoolNamingDialogService {
  private readonly dialogs = inject(Dialogs);

  /** Delivers the name as it was typed, also an empty one; nothing when somebody cancels. */
  getName(requestType: NamingRequestType, currentName?: string): Observable<string> {
    return this.dialogs.open<string, NamingRequest>(
      () => import('./media-pool-naming-dialog.component').then((m) => m.MediaPoolNamingDialogComponent),
      { header: headers[requestType], data: { requestType, currentName }, width: '30rem' },
    );
  }
}
