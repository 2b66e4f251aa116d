import type { Observable } from 'rxjs';
import type { Dialogs } from '../../core/dialogs/dialogs';

export interface NameRequest {
  /** What stands in the field at first. */
  name?: string;
  /** "Name" without it. */
  label?: string;
  /** "Speichern" without it. */
  confirmLabel?: string;
  /** A cross and a check mark on the buttons. */
  withIcons?: boolean;
  maxLength?: number;
  /** Names that others have. People read whether theirs is free; upper and lower case are the same. */
  taken?: readonly string[];
  isFileName?: boolean;
  mayBeEmpty?: boolean;
}

/** Asks for a name, and gives it as typed; nothing when somebody cancels. */
export function askForName(dialogs: Dialogs, header: string, request: NameRequest, width = '30rem'): Observable<string> {
  return dialogs.open<string, NameRequest>(() => import('./name-dialog.component').then((m) => m.NameDialogComponent), {
    header,
    data: request,
    width,
  });
}
