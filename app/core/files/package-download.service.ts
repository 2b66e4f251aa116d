/*
 * Saves a blob by clicking a temporary link to an object URL. The link is on the page during the
 * click; afterwards the address is revoked and the link removed, so neither outlives the call.
 */
import { DOCUMENT, inject, Injectable } from '@angular/core';

@Injectable({ providedIn: 'root' })
export class PackageDownloadService {
  private readonly document = inject(DOCUMENT);

  /** Saves an exported panel package as `name`.ksp. */
  downloadPackage({ blob, name }: { blob: Blob; name: string }): void {
    const address = URL.createObjectURL(blob);
    const link = this.document.createElement('a');
    link.href = address;
    link.download = `${name}.ksp`;
    link.hidden = true;
    this.document.body.append(link);
    link.click();
    URL.revokeObjectURL(address);
    link.remove();
  }
}
