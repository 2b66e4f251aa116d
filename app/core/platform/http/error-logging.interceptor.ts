import { HttpErrorResponse, type HttpInterceptorFn } from '@angular/common/http';
import { tap } from 'rxjs';

/** One line for each failed request. Whoever asked still receives the error and tells the user. */
export const errorLoggingInterceptor: HttpInterceptorFn = (request, next) =>
  next(request).pipe(
    tap({
      error: (error: unknown) => {
        if (error instanceof HttpErrorResponse) makeReadable(error);
        console.error(`Error caught from request (${request.method} ${request.url}): `, error);
      },
    }),
  );

/** Consoles name an object after its class, which has lost its name in the built application. They prefer this text. */
function makeReadable(error: HttpErrorResponse): void {
  Object.defineProperty(error, Symbol.toStringTag, { value: error.message });
}
