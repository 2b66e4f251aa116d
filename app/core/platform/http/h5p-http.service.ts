/*
 * Puts the H5P address before a path and lets the shared HTTP service send the request; answers
 * and errors come back unchanged.
 */
import type { HttpParams } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { AppConfigService } from '../config/app-config.service';
import { HttpService } from './http.service';
import { serviceUrl } from './service-url';

/** The H5P service. Mind the order of arguments: some operations take the body first. */
@Injectable({ providedIn: 'root' })
export class H5pHttpService {
  private readonly http = inject(HttpService);
  private readonly baseUrl = serviceUrl(inject(AppConfigService).getAppConfig().h5pUrl);

  get<T>(path: string, params?: HttpParams): Observable<T> {
    return this.http.getBasic<T>(this.baseUrl + path, params);
  }

  /**
   * Body first here, path first in `patchSave`. As the body is `unknown`, the compiler notices
   * swapped arguments only when the one in the path's place isn't a string.
   */
  postSave<T>(body: unknown, path: string): Observable<T> {
    return this.http.postData<T>(this.baseUrl + path, body);
  }

  patchSave<T>(path: string, body: unknown): Observable<T> {
    return this.http.patchData<T>(this.baseUrl + path, body);
  }

  delete<T>(path: string): Observable<T> {
    return this.http.delete<T>(this.baseUrl + path);
  }

  /**
   * Body first, as in `postSave`; the shared service wants them the other way round.
   */
  put<T>(body: unknown, path: string): Observable<T> {
    return this.http.put<T>(this.baseUrl + path, body);
  }

  /** Player and editor pages are built on this address. */
  getUrl(): string {
    return this.baseUrl;
  }
}
