import { Pipe, type PipeTransform, inject } from '@angular/core';
import { DomSanitizer, type SafeResourceUrl } from '@angular/platform-browser';

/**
 * Lets frames and media elements load an address from contents. Anything that could run as a script in the
 * application's own name (`javascript:`, `data:` …) becomes an empty page instead.
 */
@Pipe({ name: 'bypassSecurity' })
export class BypassSecurityPipe implements PipeTransform {
  private readonly sanitizer = inject(DomSanitizer);

  transform(url: string | null | undefined): SafeResourceUrl {
    return this.sanitizer.bypassSecurityTrustResourceUrl(url && isLoadable(url) ? url : 'about:blank');
  }
}

/** A relative address takes the page's own scheme, so it passes too. */
function isLoadable(url: string): boolean {
  if (!URL.canParse(url, document.baseURI)) return false;
  return ['http:', 'https:', 'blob:'].includes(new URL(url, document.baseURI).protocol);
}
