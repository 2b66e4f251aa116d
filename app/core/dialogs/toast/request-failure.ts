import { HttpErrorResponse } from '@angular/common/http';
import type { ToastService } from './toast.service';

/** What has failed: one sentence, or a headline and what holds now. */
export type Failure = string | { summary: string; detail: string };

const offline =
  'Es besteht keine Verbindung. Bitte prüfen Sie das Netzwerk und versuchen Sie es noch einmal, sobald die Verbindung wieder da ist.';
const notLoaded = 'Ein Teil der Anwendung konnte nicht geladen werden. Besteht eine Verbindung, dann laden Sie die Seite bitte neu.';
const sessionEnded = 'Ihre Sitzung ist abgelaufen. Bitte melden Sie sich erneut an.';
const forbidden = 'Ihnen fehlt das Recht dazu.';
const unexpected = 'Ein unerwarteter Fehler ist aufgetreten. Bitte versuchen Sie es später noch einmal.';

/** Long enough to read two sentences slowly and to copy the technical text. */
const LIFE = 10_000;

/** How browsers and the framework word it when a part of the application can't be fetched. */
const LOADING_ERRORS = /dynamically imported module|Importing a module script failed|module script failed|NG0?750\b/i;

export function isLoadingError(error: unknown): boolean {
  return error instanceof Error && LOADING_ERRORS.test(error.message);
}

/** The words for a failed request; `texts` has those of the caller's own, by status. */
export function failureText(error: unknown, texts: Record<number, string> = {}): string {
  const status = error instanceof HttpErrorResponse ? error.status : undefined;
  return (status && texts[status]) || (reasonOf(error) ?? unexpected);
}

/**
 * The one way to tell that something has failed: what, why as far as people can do something about it, and the technical
 * text behind the message's copy button.
 */
export function showFailure(toastService: ToastService, failure: Failure, error: unknown): void {
  const { summary, detail } = typeof failure === 'string' ? { summary: 'Fehler', detail: failure } : failure;
  const reason = reasonOf(error);
  // The caller's own text may be the reason itself.
  const isTold = !reason || detail === reason;
  toastService.error(summary, isTold ? detail : `${detail} ${reason}`, LIFE, error);
}

/** Nothing where only the technical text would say more. */
function reasonOf(error: unknown): string | undefined {
  if (isLoadingError(error)) return notLoaded;
  switch (error instanceof HttpErrorResponse && error.status) {
    case 0:
      return offline;
    case 401:
      return sessionEnded;
    case 403:
      return forbidden;
    default:
      return undefined;
  }
}
