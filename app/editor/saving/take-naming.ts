import { HttpErrorResponse } from '@angular/common/http';
import { type Observable, catchError, of, switchMap } from 'rxjs';
import type { PanelService } from '../../core/boards/panel.service';
import type { PanelSettings } from '../../model/board/panel-settings';

/**
 * For a tile that got another one's look: else its sentence would give way to its name when it is saved next, and it would show
 * what lies hidden below that one's page of the day.
 */
export function takeNaming(
  panelService: PanelService,
  id: number,
  { isAutomaticName, isAutomaticTransitionAudio, inheritPageContent }: PanelSettings,
): Observable<void> {
  return panelService.getById(id).pipe(
    switchMap(({ settings }) =>
      panelService.updateSettings(id, { ...settings, isAutomaticName, isAutomaticTransitionAudio, inheritPageContent }),
    ),
    catchError((error: unknown) => {
      if (!(error instanceof HttpErrorResponse && error.status === 403)) throw error;
      return of(undefined); // some may not change settings
    }),
  );
}
