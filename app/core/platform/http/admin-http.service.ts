/*
 * Turns paths below the administration address into whole URLs and leaves the sending to the
 * shared HTTP service. The address is worked out once, when the service is created. Reads and
 * posts pass the answer on, while put, patch and delete replace it with `undefined`.
 */
import type { HttpParams } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import { AppConfigService } from '../config/app-config.service';
import { HttpService } from './http.service';
import { serviceUrl } from './service-url';

/** The administration service. Changes give no value, only their end. */
@Injectable({ providedIn: 'root' })
export class AdminHttpService {
  private readonly http = inject(HttpService);
  private readonly baseUrl = serviceUrl(inject(AppConfigService).getAppConfig().adminUrl);

  get<T>(path: string, params?: HttpParams): Observable<T> {
    return this.http.getBasic<T>(this.baseUrl + path, params);
  }

  postData<T>(path: string, body: unknown): Observable<T> {
    return this.http.postData<T>(this.baseUrl + path, body);
  }

  putData(path: string, body: unknown): Observable<void> {
    return this.http.put(this.baseUrl + path, body).pipe(map(() => undefined));
  }

  patchData(path: string, body: unknown): Observable<void> {
    return this.http.patchData(this.baseUrl + path, body).pipe(map(() => undefined));
  }

  delete(path: string): Observable<void> {
    // An answer such as `{ deleted: 3 }` is dropped, yet one `undefined` still arrives, so
    // `firstValueFrom` resolves.
    return this.http.delete(this.baseUrl + path).pipe(map(() => undefined));
  }

  deleteCache(): Observable<void> {
    return this.delete('cache');
  }
}
