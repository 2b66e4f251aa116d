import { HttpClient } from '@angular/common/http';
import { Injectable, SecurityContext, inject } from '@angular/core';
import { DomSanitizer, type SafeResourceUrl, type SafeUrl } from '@angular/platform-browser';
import { type Observable, map } from 'rxjs';

/**
 * Loads files that need the user's credentials and makes page-local addresses of them.
 * Each address keeps its file in memory: who asked for it hands it back with `release` when nothing shows it any more.
 */
@Injectable({ providedIn: 'root' })
export class SecureService {
  private readonly http = inject(HttpClient);
  private readonly sanitizer = inject(DomSanitizer);

  createSafeUrl(url: string): Observable<SafeUrl> {
    return this.load(url).pipe(map((blob) => this.createSafeUrlForBlob(blob)));
  }

  createSafeUrlForBlob(blob: Blob): SafeUrl {
    return this.sanitizer.bypassSecurityTrustUrl(URL.createObjectURL(blob));
  }

  createSafeResourceUrl(url: string): Observable<SafeResourceUrl> {
    return this.load(url).pipe(map((blob) => this.createSafeResourceUrlForBlob(blob)));
  }

  createSafeResourceUrlForBlob(blob: Blob): SafeResourceUrl {
    return this.sanitizer.bypassSecurityTrustResourceUrl(URL.createObjectURL(blob));
  }

  /** Frees the memory behind an address that this service made. */
  release(url: SafeUrl | SafeResourceUrl): void {
    const address = this.sanitizer.sanitize(SecurityContext.URL, url);
    if (address) URL.revokeObjectURL(address);
  }

  private load(url: string): Observable<Blob> {
    return this.http.get(url, { responseType: 'blob' });
  }
}
