import { HttpErrorResponse } from '@angular/common/http';
import type { ToastService } from './toast.service';

const sessionEnded = 'Ihre Sitzung ist abgelaufen. Bitte melden Sie sich erneut an.';
const unexpected = 'Ein unerwarteter Fehler ist aufgetreten. Bitte versuchen Sie es später noch einmal.';

/** The words for a failed request; `texts` has those of the caller's own, by status. */
export function failureText(error: unknown, texts: Record<number, string> = {}): string {
  const status = error instanceof HttpErrorResponse ? error.status : undefined;
  return (status && texts[status]) || (status === 401 ? sessionEnded : unexpected);
}

/** Stays long enough to be read and copied. */
export function showFailure(toastService: ToastService, message: string, error: unknown): void {
  toastService.error('Fehler', message, 10_000, error);
}
