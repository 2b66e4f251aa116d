/*
 * Writes a number of bytes in the largest fitting unit, in steps of 1024.
 */
import { Injectable } from '@angular/core';

const units = ['Bytes', 'KB', 'MB', 'GB', 'TB', 'PB', 'EB', 'ZB', 'YB'];

@Injectable({ providedIn: 'root' })
export class FormatService {
  /** "1.5 KB" */
  formatBytes(bytes: number, decimals = 2): string {
    if (bytes === 0) return '0 Bytes';
    // 1536 gives 1.06, so step 1 and "1.5 KB"; `Number` drops the zero of "1.50".
    const step = Math.floor(Math.log(bytes) / Math.log(1024));
    return `${Number((bytes / 1024 ** step).toFixed(Math.max(decimals, 0)))} ${units[step]}`;
  }
}
