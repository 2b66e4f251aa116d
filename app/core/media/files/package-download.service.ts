/*
 * Hands the bytes of an exported package to the shared download queue, which may start the
 * download a little later.
 */
import { DOCUMENT, inject, Injectable } from '@angular/core';
import { saveFile } from './save-file';

@Injectable({ providedIn: 'root' })
export class PackageDownloadService {
  private readonly document = inject(DOCUMENT);

  /** Saves an exported panel package as `name`.ksp. */
  downloadPackage({ blob, name }: { blob: Blob; name: string }): void {
    saveFile(this.document, blob, `${name}.ksp`);
  }
}
