import { HttpErrorResponse } from '@angular/common/http';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import type { ToastService } from '../../core/dialogs/toast/toast.service';

/** Tells staff why they hear nothing. Participants couldn't hear it either. */
export function showUnplayableSound(toastService: ToastService, error: unknown): void {
  const detail =
    error instanceof HttpErrorResponse
      ? undefined
      : 'Die Datei ist beschädigt oder hat ein Format, das Browser nicht abspielen. Bitte nehmen Sie eine andere, am besten MP3.';
  showFailure(toastService, { summary: 'Audio konnte nicht abgespielt werden', detail }, error);
}
