import { Injectable } from '@angular/core';

/** Tells kinds of files by the ends of their names. */
@Injectable({ providedIn: 'root' })
export class FileTypeService {
  /** An exported panel. */
  checkKspFile(name: string): boolean {
    return this.checkFileType(name, ['ksp']);
  }

  checkFileType(name: string, extensions: readonly string[]): boolean {
    return extensions.includes(name.slice(name.lastIndexOf('.') + 1).toLowerCase());
  }
}
