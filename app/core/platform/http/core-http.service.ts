/*
 * Forwards requests to the shared HTTP service with the core address in front, and builds the
 * addresses under which stored files are found. It adds no handling of its own: answers, progress
 * and errors reach the caller as the shared service gives them. Address and path are simply
 * joined, so a path like `files/videos` comes without the address; the one exception is for blobs
 * that are named by their whole URL.
 */
import type { HttpParams } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { AppConfigService } from '../config/app-config.service';
import { type FormRecord, HttpService } from './http.service';
import { serviceUrl } from './service-url';
import type { UploadProgress } from './upload-progress';

/** The core service: boards, panels, people, files and nearly everything else. Paths have no leading slash. */
@Injectable({ providedIn: 'root' })
export class CoreHttpService {
  private readonly http = inject(HttpService);
  /**
   * Fixed at creation. Paths are joined to it as text, so the slash between the two has to be at
   * its end already.
   */
  private readonly baseUrl = serviceUrl(inject(AppConfigService).getAppConfig().coreUrl);

  /**
   * Root of the addresses for the kinds of files below; a change here moves all of them except the
   * marketplace pictures.
   */
  get FilesUrl(): string {
    return `${this.baseUrl}files`;
  }

  get FileInformationURL(): string {
    return `${this.FilesUrl}/information`;
  }

  get PictureUrl(): string {
    return `${this.FilesUrl}/pictures`;
  }

  get AudioUrl(): string {
    return `${this.FilesUrl}/audios`;
  }

  get VideoUrl(): string {
    return `${this.FilesUrl}/videos`;
  }

  get PdfUrl(): string {
    return `${this.FilesUrl}/pdfs`;
  }

  get DocumentUrl(): string {
    return `${this.FilesUrl}/documents`;
  }

  get HtmlUrl(): string {
    return `${this.FilesUrl}/htmls`;
  }

  get MarketplacePictureUrl(): string {
    return `${this.baseUrl}panel-marketplace/pictures`;
  }

  createAudioUrl(fileId: string): string {
    return `${this.AudioUrl}/${fileId}`;
  }

  /**
   * This and the next three end in the same plain GET; the names make no difference to the
   * request.
   */
  get<T>(path: string, params?: HttpParams): Observable<T> {
    return this.http.get<T>(this.baseUrl + path, params);
  }

  getBasic<T>(path: string, params?: HttpParams): Observable<T> {
    return this.http.getBasic<T>(this.baseUrl + path, params);
  }

  getAll<T>(path: string, params?: HttpParams): Observable<T> {
    return this.http.getAll<T>(this.baseUrl + path, params);
  }

  getAllData<T>(path: string): Observable<T> {
    return this.http.getAllData<T>(this.baseUrl + path);
  }

  getBinary(path: string, params?: HttpParams): Observable<Blob> {
    return this.http.getBinary(this.baseUrl + path, params);
  }

  /** Takes a whole URL, as models hold them, or with `isPath` a path below the core service. */
  getBlobResponse(urlOrPath: string, isPath = false): Observable<Blob> {
    // Without `isPath` nothing is put in front, so a bare path would be resolved against the
    // page's own address.
    return this.http.getBlobResponse(isPath ? this.baseUrl + urlOrPath : urlOrPath);
  }

  getText(path: string): Observable<string> {
    return this.http.getText(this.baseUrl + path);
  }

  getOptionalString(path: string): Observable<string> {
    return this.http.getOptionalString(this.baseUrl + path);
  }

  getTextFromFile(path: string, file: File): Observable<string> {
    return this.http.getTextFromFile(this.baseUrl + path, file);
  }

  postData<T>(path: string, body: unknown): Observable<T> {
    return this.http.postData<T>(this.baseUrl + path, body);
  }

  /**
   * The result is the `location` header, or an empty text when the answer has none.
   */
  postDataWithLocationResponse(path: string, body: unknown): Observable<string> {
    return this.http.postDataWithLocationResponse(this.baseUrl + path, body);
  }

  /**
   * If this fails, the error's body has already been turned back from bytes into the service's
   * record or text.
   */
  postDataWithBlobResponse(path: string, body: unknown): Observable<Blob> {
    return this.http.postDataWithBlobResponse(this.baseUrl + path, body);
  }

  postWithBasicResponse(path: string, body: unknown = null): Observable<string> {
    return this.http.postWithBasicResponse(this.baseUrl + path, body);
  }

  /**
   * Values other than blobs and files are written as text, so a list `['a', 'b']` arrives as
   * `a,b`.
   */
  postForm<T>(path: string, record: FormRecord): Observable<T> {
    return this.http.postForm<T>(this.baseUrl + path, record);
  }

  /** Gives the stored file's location; its last path segment is the file's id. */
  postFile(path: string, file: File): Observable<string> {
    return this.http.postFile(this.baseUrl + path, file);
  }

  /**
   * Emits several reports. One of 100 may come before the answer does; only the one with `fileId`
   * means that the file is stored.
   */
  postFileWithProgress(path: string, file: File): Observable<UploadProgress> {
    return this.http.postFileWithProgress(this.baseUrl + path, file);
  }

  postFileWithBlobResponse(path: string, file: File): Observable<Blob> {
    return this.http.postFileWithBlobResponse(this.baseUrl + path, file);
  }

  postFilesWithBlobResponse(path: string, files: readonly File[]): Observable<Blob> {
    return this.http.postFilesWithBlobResponse(this.baseUrl + path, files);
  }

  putData<T>(path: string, body: unknown): Observable<T> {
    return this.http.put<T>(this.baseUrl + path, body);
  }

  putFile(path: string, file: File): Observable<string> {
    return this.http.putFile(this.baseUrl + path, file);
  }

  patchData<T>(path: string, body: unknown): Observable<T> {
    return this.http.patchData<T>(this.baseUrl + path, body);
  }

  delete<T>(path: string): Observable<T> {
    return this.http.delete<T>(this.baseUrl + path);
  }

  deleteWithBody<T>(path: string, body: unknown): Observable<T> {
    return this.http.deleteWithBody<T>(this.baseUrl + path, body);
  }
}
