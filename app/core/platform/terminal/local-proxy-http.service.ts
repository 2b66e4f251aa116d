/*
 * Joins paths to the configured base URL and sends them through the general HTTP service, with
 * `request` deciding whether anything is sent. The base is read once, on creation, and joined as
 * it is: paths such as `admin/pin` need one that ends with a slash.
 */
import type { HttpParams } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { type Observable, map, throwError } from 'rxjs';
import { AppConfigService } from '../config/app-config.service';
import { HttpService } from '../http/http.service';

/** The terminal's own local service. Browsers have none: there every request fails at once. */
@Injectable({ providedIn: 'root' })
export class LocalProxyHttpService {
  private readonly http = inject(HttpService);
  private readonly baseUrl = inject(AppConfigService).getAppConfig().localProxyUrl ?? '';

  get<T>(path: string, params?: HttpParams): Observable<T> {
    return this.request(() => this.http.get<T>(this.baseUrl + path, params));
  }

  postData<T>(path: string, body: unknown): Observable<T> {
    return this.request(() => this.http.postData<T>(this.baseUrl + path, body));
  }

  putData(path: string, body: unknown): Observable<void> {
    return this.request(() => this.http.put(this.baseUrl + path, body).pipe(map(() => undefined)));
  }

  /**
   * Takes a function so that nothing is even prepared without a base URL; callers get the failure
   * through the stream, not as an exception.
   */
  private request<T>(send: () => Observable<T>): Observable<T> {
    return this.baseUrl ? send() : throwError(() => new Error('App is not set up with Proxy'));
  }
}
