/*
 * Wraps Angular's client in methods for the kinds of body and answer in use: JSON, text, blobs,
 * bytes, forms, files and uploads with progress. Methods that take files build a form first, and
 * some then read from the `location` header where the result lies. An upload's events are reduced
 * to percentages, and `postDataWithBlobResponse` makes an error's body readable before the error
 * goes on. No state is kept between calls, and nothing is sent until the caller subscribes.
 */
import {
  HttpClient,
  HttpContext,
  HttpErrorResponse,
  HttpEventType,
  type HttpEvent,
  type HttpParams,
  type HttpResponse,
} from '@angular/common/http';
import { Injectable, inject, isDevMode } from '@angular/core';
import { type Observable, catchError, from, map, switchMap, throwError } from 'rxjs';
import { PATIENCE } from './silence.interceptor';
import type { UploadProgress } from './upload-progress';

/** What a multipart form takes. Other values are sent as their text. */
export type FormRecord = Record<string, unknown>;

/**
 * The kinds of request that our services understand. Knows no service address: callers give whole URLs.
 * Errors are neither caught nor reported here.
 */
@Injectable({ providedIn: 'root' })
export class HttpService {
  private readonly http = inject(HttpClient);

  get<T>(url: string, params?: HttpParams): Observable<T> {
    return this.http.get<T>(url, { params });
  }

  getBasic<T>(url: string, params?: HttpParams): Observable<T> {
    return this.get<T>(url, params);
  }

  getAll<T>(url: string, params?: HttpParams): Observable<T> {
    return this.get<T>(url, params);
  }

  getAllData<T>(url: string, params?: HttpParams): Observable<T> {
    return this.get<T>(url, params);
  }

  /** Also for files that the service puts together only now, such as exports. */
  getBinary(url: string, params?: HttpParams): Observable<Blob> {
    return this.http.get(url, { params, responseType: 'blob', context: new HttpContext().set(PATIENCE, 300) });
  }

  /** A file that lies ready. */
  getBlobResponse(url: string, params?: HttpParams): Observable<Blob> {
    return this.http.get(url, { params, responseType: 'blob' });
  }

  /** The same as plain bytes, with the answer's headers. */
  getBytes(url: string): Observable<HttpResponse<ArrayBuffer>> {
    return this.http.get(url, { responseType: 'arraybuffer', observe: 'response' });
  }

  getText(url: string, params?: HttpParams): Observable<string> {
    return this.http.get(url, { params, responseType: 'text' });
  }

  getOptionalString(url: string, params?: HttpParams): Observable<string> {
    return this.getText(url, params);
  }

  /** The body as a file, named by the service; nothing when the body is empty. */
  getFile(url: string, params?: HttpParams): Observable<File | undefined> {
    return this.http.get(url, { params, responseType: 'blob', observe: 'response' }).pipe(
      map(({ body, headers }) => {
        if (!body?.size) return undefined;
        // `||` rather than `??`, because `filename=""` yields an empty text, which is no name
        // either.
        const name = this.getFilenameFromHeader(headers.get('content-disposition')) || 'file';
        return new File([body], name, { type: body.type });
      }),
    );
  }

  getFilenameFromHeader(contentDisposition: string | null): string | null {
    // In `filename="mein bild.png"; size=3` the opening quote is skipped and the match ends before
    // the next one: `mein bild.png`.
    return contentDisposition?.match(/filename="?([^"]*)/)?.[1] ?? null;
  }

  getTextFromFile(url: string, file: File, params?: HttpParams): Observable<string> {
    return this.http.post(url, formWith('file', [file]), { params, responseType: 'text' });
  }

  postData<T>(url: string, body: unknown, params?: HttpParams): Observable<T> {
    return this.http.post<T>(url, body, { params });
  }

  postDataWithLocationResponse(url: string, body: unknown, params?: HttpParams): Observable<string> {
    return this.http.post(url, body, { params, observe: 'response' }).pipe(map(locationOf));
  }

  patchData<T>(url: string, body: unknown, params?: HttpParams): Observable<T> {
    return this.http.patch<T>(url, body, { params });
  }

  postFile(url: string, file: File, params?: HttpParams): Observable<string> {
    return this.http.post(url, formWith('file', [file]), { params, observe: 'response' }).pipe(map(locationOf));
  }

  postForm<T>(url: string, record: FormRecord, params?: HttpParams): Observable<T> {
    const form = new FormData();
    for (const [name, value] of Object.entries(record)) form.append(name, formValue(value));
    return this.http.post<T>(url, form, { params });
  }

  postFileWithProgress(url: string, file: File, params?: HttpParams): Observable<UploadProgress> {
    // Both options are needed: `events` lets more than the final answer through, and
    // `reportProgress` makes Angular create progress events at all.
    return this.http.post(url, formWith('file', [file]), { params, observe: 'events', reportProgress: true }).pipe(map(toUploadProgress));
  }

  /**
   * Here the field name comes before `params`, unlike in the other file methods, so parameters
   * must be the fourth argument.
   */
  postFileWithBlobResponse(url: string, file: File, fieldName = 'file', params?: HttpParams): Observable<Blob> {
    return this.postFormData(url, formWith(fieldName, [file]), params);
  }

  postFilesWithBlobResponse(url: string, files: readonly File[], params?: HttpParams): Observable<Blob> {
    return this.postFormData(url, formWith('files', files), params);
  }

  postWithBasicResponse(url: string, body: unknown = null): Observable<string> {
    return this.http.post(url, body, { responseType: 'text' });
  }

  put<T>(url: string, body: unknown, params?: HttpParams): Observable<T> {
    return this.http.put<T>(url, body, { params });
  }

  putResponse<T>(url: string, body: unknown, params?: HttpParams): Observable<T> {
    return this.put<T>(url, body, params);
  }

  putFile(url: string, file: File, params?: HttpParams): Observable<string> {
    return this.http.put(url, formWith('file', [file]), { params, observe: 'response' }).pipe(map(locationOf));
  }

  delete<T>(url: string, params?: HttpParams): Observable<T> {
    return this.http.delete<T>(url, { params });
  }

  deleteWithBody<T>(url: string, body: unknown, params?: HttpParams): Observable<T> {
    // Angular would label a text body as `text/plain`; the header declares JSON in every case. A
    // string is sent as it is, so it must already be JSON.
    return this.http.delete<T>(url, { params, body, headers: { 'Content-Type': 'application/json' } });
  }

  postFormData(url: string, form: FormData, params?: HttpParams): Observable<Blob> {
    return this.http.post(url, form, { params, responseType: 'blob' });
  }

  postFormDataWithGuidResponse(url: string, form: FormData, params?: HttpParams): Observable<string> {
    return this.http.post(url, form, { params, observe: 'response' }).pipe(
      map(locationOf),
      // Behind a proxy the service doesn't know that it is reached over TLS.
      map((location) => (isDevMode() ? location : location.replace('http:', 'https:'))),
    );
  }

  postDataWithBlobResponse(url: string, body: unknown, params?: HttpParams): Observable<Blob> {
    // Reading a blob takes a promise, so the error is caught, converted and thrown again a moment
    // later. `throwError` inside `switchMap` keeps it an error: without it the converted record
    // would arrive as a normal value.
    return this.http
      .post(url, body, { params, responseType: 'blob' })
      .pipe(catchError((error: unknown) => from(withReadableBody(error)).pipe(switchMap((e) => throwError(() => e)))));
  }
}

function formWith(fieldName: string, files: readonly File[]): FormData {
  const form = new FormData();
  // Appending under the same name adds a further field and doesn't replace the one before; an
  // empty list leaves the form empty.
  for (const file of files) form.append(fieldName, file);
  return form;
}

function formValue(value: unknown): string | Blob {
  // Files are blobs and go in as they are. Anything else becomes text: a list `['a', 'b']` turns
  // into `a,b`, and `null` into the word itself.
  return value instanceof Blob ? value : String(value);
}

function locationOf({ headers }: HttpResponse<unknown>): string {
  // An empty text stands for no header. For another origin the browser also hides `location`
  // unless the server exposes it.
  return headers.get('location') ?? '';
}

function toUploadProgress(event: HttpEvent<unknown>): UploadProgress {
  // 1 of 3 bytes gives 33. A `total` that is absent or 0 is passed over, which also avoids
  // dividing by zero.
  if (event.type === HttpEventType.UploadProgress && event.total) {
    return { percentage: Math.round((event.loaded * 100) / event.total) };
  }
  if (event.type === HttpEventType.Response) return { percentage: 100, fileId: locationOf(event) };
  // Every other event counts as 0, even one between the last progress and the answer, so
  // percentages needn't rise steadily.
  return { percentage: 0 };
}

/** Who asks for bytes gets the error's body as bytes, too: turns it back into the service's error record. */
async function withReadableBody(error: unknown): Promise<unknown> {
  if (!(error instanceof HttpErrorResponse) || !(error.error instanceof Blob)) return error;
  const text = await error.error.text();
  // The fields of the error are read-only, hence a new one. All but the body is carried over, so
  // that checks of `status` still work.
  return new HttpErrorResponse({
    error: parsed(text),
    headers: error.headers,
    status: error.status,
    statusText: error.statusText,
    url: error.url ?? undefined,
  });
}

function parsed(text: string): unknown {
  try {
    // `{"retryAfter":5}` becomes an object. Plain words, or an empty body, make `parse` throw and
    // come back as text.
    return JSON.parse(text);
  } catch {
    return text;
  }
}
