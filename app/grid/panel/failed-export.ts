import { HttpErrorResponse } from '@angular/common/http';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import type { ToastService } from '../../core/dialogs/toast/toast.service';

/** @param name of the panel, where several are exported */
export async function reportFailedExport(toastService: ToastService, error: unknown, name?: string): Promise<void> {
  const summary = name ? `Fehler bei Export von „${name}“` : 'Fehler bei Export';
  if (await isStillProcessed(error)) {
    toastService.error(summary, 'Ein Video wird noch verarbeitet. Versuchen sie es später erneut');
  } else {
    showFailure(toastService, { summary, detail: 'Unbekannter fehler bei Export' }, error);
  }
}

/** The service answers with a file; when it refuses, the file holds its reason. */
async function isStillProcessed(error: unknown): Promise<boolean> {
  if (!(error instanceof HttpErrorResponse) || !(error.error instanceof Blob)) return false;
  try {
    const { Message: message } = JSON.parse(await error.error.text()) as { Message?: string };
    return !!message?.endsWith('is still getting processed');
  } catch {
    return false;
  }
}
