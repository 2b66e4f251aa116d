import { type Observable, catchError, of } from 'rxjs';
import { showFailure } from '../dialogs/toast/request-failure';
import type { ToastService } from '../dialogs/toast/toast.service';
import type { PanelService } from './panel.service';

/** An empty panel that was made for its editor goes again when nothing of it has been saved. Nobody is held up when that fails. */
export function removeNewPanel(panelService: PanelService, toastService: ToastService, id: number): Observable<void> {
  return panelService.markPanelAsCancelled(id).pipe(
    catchError((error: unknown) => {
      showFailure(toastService, 'Die neue Taste konnte nicht wieder entfernt werden.', error);
      return of(undefined);
    }),
  );
}
