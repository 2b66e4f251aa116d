/*
 * Puts the AI address before each path, sends through the shared HTTP service and ends every
 * stream after its first value. File uploads become a multipart form and then go the same way as
 * other posts, whereas put, patch and delete hand on `undefined` in place of the answer.
 */
import type { HttpParams } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { type Observable, map, take } from 'rxjs';
import { AppConfigService } from '../config/app-config.service';
import { HttpService } from './http.service';
import { serviceUrl } from './service-url';

/** The AI service: speech, pictures, texts. Each result is one value. */
@Injectable({ providedIn: 'root' })
export class AiHttpService {
  private readonly http = inject(HttpService);
  private readonly baseUrl = serviceUrl(inject(AppConfigService).getAppConfig().aiUrl);

  get<T>(path: string, params?: HttpParams): Observable<T> {
    return this.http.getBasic<T>(this.baseUrl + path, params).pipe(take(1));
  }

  postData<T>(path: string, body: unknown, params?: HttpParams): Observable<T> {
    return this.http.postData<T>(this.baseUrl + path, body, params).pipe(take(1));
  }

  /** Sends the file with further fields; a list becomes one field per element. */
  postFile<T>(path: string, file: File, fields: Record<string, unknown> = {}, params?: HttpParams): Observable<T> {
    const form = new FormData();
    form.append('file', file);
    for (const [name, value] of Object.entries(fields)) {
      // `{ words: ['a', 'b'], page: 2 }` becomes `words=a`, `words=b`, `page=2`. An empty list
      // adds no field, but `undefined` goes out as that very word, so callers must leave such
      // fields out.
      for (const element of Array.isArray(value) ? value : [value]) form.append(name, String(element));
    }
    // The browser sets the content type of a form itself, with the boundary that the server needs.
    return this.postData<T>(path, form, params);
  }

  putData(path: string, body: unknown): Observable<void> {
    return this.http.put(this.baseUrl + path, body).pipe(
      take(1),
      map(() => undefined),
    );
  }

  patchData(path: string, body: unknown): Observable<void> {
    return this.http.patchData(this.baseUrl + path, body).pipe(
      take(1),
      map(() => undefined),
    );
  }

  delete(path: string): Observable<void> {
    return this.http.delete(this.baseUrl + path).pipe(
      take(1),
      map(() => undefined),
    );
  }
}
