import { HttpErrorResponse } from '@angular/common/http';

/** What was asked for doesn't exist, or no longer. */
export function isMissing(error: unknown): boolean {
  return error instanceof HttpErrorResponse && error.status === 404;
}
