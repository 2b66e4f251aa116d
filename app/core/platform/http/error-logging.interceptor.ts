import type { HttpInterceptorFn } from '@angular/common/http';
import { tap } from 'rxjs';

/** One line for each failed request. Whoever asked still receives the error and tells the user. */
export const errorLoggingInterceptor: HttpInterceptorFn = (request, next) =>
  next(request).pipe(
    tap({ error: (error: unknown) => console.error(`Error caught from request (${request.method} ${request.url}): `, error) }),
  );
