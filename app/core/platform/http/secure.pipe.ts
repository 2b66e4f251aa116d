import { Pipe, type PipeTransform, inject } from '@angular/core';
import type { SafeUrl } from '@angular/platform-browser';
import { NEVER, Observable, catchError, switchMap } from 'rxjs';
import { SecureService } from './secure.service';

/**
 * Shows a stored file that needs the user's credentials: `[src]="url | secure | async"`.
 * The stream stays open until the element goes; then the file's memory is freed. No picture when loading fails.
 */
@Pipe({ name: 'secure' })
export class SecurePipe implements PipeTransform {
  private readonly secureService = inject(SecureService);

  transform(url: string): Observable<SafeUrl> {
    return this.secureService.createSafeUrl(url).pipe(
      switchMap((safeUrl) => this.whileShown(safeUrl)),
      catchError(() => NEVER),
    );
  }

  private whileShown(safeUrl: SafeUrl): Observable<SafeUrl> {
    return new Observable((subscriber) => {
      subscriber.next(safeUrl);
      return () => this.secureService.release(safeUrl);
    });
  }
}
