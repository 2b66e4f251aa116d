import { HttpErrorResponse } from '@angular/common/http';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import type { ToastService } from '../../core/dialogs/toast/toast.service';

const REASON = 'Die Datei ist beschädigt oder hat ein Format, das Browser nicht abspielen. Bitte nehmen Sie eine andere, am besten MP3.';

/** Tells staff why they hear nothing. Participants couldn't hear it either. */
export function showUnplayableSound(toastService: ToastService, error: unknown): void {
  const detail = error instanceof HttpErrorResponse ? undefined : REASON;
  showFailure(toastService, { summary: 'Audio konnte nicht abgespielt werden', detail }, error);
}

/** The same at once for a file that somebody has chosen: few listen to it before they save. */
export function warnIfUnplayable(toastService: ToastService, file: File): void {
  const player = new Audio();
  const address = URL.createObjectURL(file);
  const end = () => URL.revokeObjectURL(address);
  player.addEventListener('loadedmetadata', end);
  player.addEventListener('error', () => {
    end();
    toastService.warn(`„${file.name}“ ist nicht zu hören`, REASON, 10_000);
  });
  player.src = address;
}
