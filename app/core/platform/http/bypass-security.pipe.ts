import { Pipe, type PipeTransform, inject } from '@angular/core';
import { DomSanitizer, type SafeResourceUrl } from '@angular/platform-browser';
import { isWebAddress } from './safe-address';

/** Lets frames and media elements load an address from contents. An unsafe one becomes an empty page instead. */
@Pipe({ name: 'bypassSecurity' })
export class BypassSecurityPipe implements PipeTransform {
  private readonly sanitizer = inject(DomSanitizer);

  transform(url: string | null | undefined): SafeResourceUrl {
    // Files that the application itself has loaded have `blob:` addresses.
    const isSafe = isWebAddress(url) || url?.startsWith('blob:');
    return this.sanitizer.bypassSecurityTrustResourceUrl(isSafe && url ? url : 'about:blank');
  }
}
