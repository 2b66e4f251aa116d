import { HttpErrorResponse } from '@angular/common/http';
import { isUnreachable } from '../../platform/http/until-connected';
import type { ToastService } from './toast.service';

/**
 * What has failed: one sentence, or a headline and, where it helps, what holds now ("Die Taste bleibt bestehen"). With
 * `until` the message goes once that is aborted.
 */
export type Failure = string | { summary: string; detail?: string; until?: AbortSignal };

/** To participants whose answers a service has refused. */
export const answersLost = {
  summary: 'Antworten nicht gesendet',
  detail: 'Deine Antworten sind nicht angekommen. Bitte sag jemandem Bescheid.',
};

const offline = 'Es gibt gerade keine Verbindung. Bitte später noch einmal versuchen.';
const notLoaded = 'Ein Teil der Anwendung konnte nicht geladen werden. Vielleicht gibt es eine neue Fassung: Bitte die Seite neu laden.';
const sessionEnded = 'Ihre Sitzung ist abgelaufen. Bitte melden Sie sich erneut an.';
const forbidden = 'Dazu fehlt das Recht.';
const tooLarge = 'Das ist zu viel auf einmal. Mit einer kleineren Datei oder einem kürzeren Text geht es.';
const tryAgain = 'Bitte noch einmal versuchen.';
/** As the reader of PDF documents reports it. */
const locked = 'Das Dokument hat ein Passwort. Bitte speichern Sie es ohne Passwort, und wählen Sie es dann noch einmal.';
const unexpected = 'Ein unerwarteter Fehler ist aufgetreten. Bitte versuchen Sie es später noch einmal.';

/** Long enough to read two sentences slowly and to copy the technical text. */
const LIFE = 10_000;

/** How browsers, the framework and the reader of PDF documents word it when a part of the application can't be fetched, or is newer. */
const LOADING_ERRORS =
  /dynamically imported module|Importing a module script failed|module script failed|NG0?750\b|does not match the Worker version/i;

export function isLoadingError(error: unknown): boolean {
  return error instanceof Error && LOADING_ERRORS.test(error.message);
}

/** The application itself can't do what somebody wants; the message tells him why. */
export class ImpossibleError extends Error {}

/** Why a request failed, in words of the caller's own, by status. */
export type FailureReasons = Partial<Record<number, string>>;

/** Why a service refused a request, in its own words. They are meant for people. */
export function refusalText(error: unknown): string | undefined {
  const answer = error instanceof HttpErrorResponse ? (error.error as { ApiResponse?: { errorMessage?: string } } | null) : null;
  return answer?.ApiResponse?.errorMessage || undefined;
}

/** The words for a failed request. */
export function failureText(error: unknown, reasons: FailureReasons = {}): string {
  return failureReason(error, reasons) ?? unexpected;
}

/**
 * The one way to tell that something has failed: what, why as far as people can do something about it, and the technical
 * text behind the message's copy button.
 */
export function showFailure(toastService: ToastService, failure: Failure, error: unknown, reasons: FailureReasons = {}): void {
  show(toastService, failure, failureReason(error, reasons), error);
}

/** For participants: what has happened and what to do now. Reasons are for staff, behind the copy button. */
export function tellParticipant(toastService: ToastService, failure: Failure, error: unknown): void {
  show(toastService, failure, undefined, error);
}

/** For what the application itself refuses, without asking a service. */
export function showMissingRight(toastService: ToastService, failure: Failure): void {
  show(toastService, failure, forbidden);
}

function show(toastService: ToastService, failure: Failure, reason?: string, error?: unknown): void {
  const { summary, detail, until }: Exclude<Failure, string> =
    typeof failure === 'string' ? { summary: 'Fehler', detail: failure } : failure;
  toastService.error(summary, joined(detail, reason) || tryAgain, LIFE, error, until);
}

function joined(detail = '', reason = ''): string {
  // The caller's own text may be the reason itself.
  if (!reason || detail === reason) return detail;
  // What is known isn't unexpected.
  if (detail.startsWith('Es ist ein unerwarteter Fehler')) return reason;
  const isSentence = /[.!?]$|^$/.test(detail);
  return `${detail}${isSentence ? '' : '.'} ${reason}`.trim();
}

/** Why it failed, as far as people can do something about it. Nothing where only the technical text would say more. */
export function failureReason(error: unknown, reasons: FailureReasons = {}): string | undefined {
  if (isLoadingError(error)) return navigator.onLine ? notLoaded : offline;
  if (error instanceof Error && error.name === 'PasswordException') return locked;
  if (error instanceof ImpossibleError) return error.message;
  if (!(error instanceof HttpErrorResponse)) return undefined;
  if (isUnreachable(error)) return reasons[error.status] ?? offline;
  return { 401: sessionEnded, 403: forbidden, 413: tooLarge, ...reasons }[error.status];
}
