import { DestroyRef, Directive, ElementRef, NgZone, inject } from '@angular/core';
import { BrowserDetectionService } from '../../core/platform/browser/browser-detection.service';
import { isWebAddress } from '../../core/platform/http/safe-address';

/**
 * For frames of other sites. In Firefox a window that such a site opens could put something else in the application's place, such
 * as a false login: there it gets the limits of its frame. Elsewhere it can't, and would show no PDF with these limits.
 */
@Directive({ selector: 'iframe[limitedWindows]' })
export class LimitedWindowsDirective {
  private readonly frame = inject<ElementRef<HTMLIFrameElement>>(ElementRef).nativeElement;

  constructor() {
    if (!inject(BrowserDetectionService).isFirefox()) return;
    // Before the frame has an address: what holds then holds for its page.
    this.frame.setAttribute('sandbox', this.frame.getAttribute('sandbox')!.replace('allow-popups-to-escape-sandbox', ''));
    const openLink = ({ source, data }: MessageEvent<{ link?: string } | null>): void => {
      if (source === this.frame.contentWindow && isWebAddress(data?.link)) window.open(data?.link, '_blank', 'noopener');
    };
    inject(NgZone).runOutsideAngular(() => window.addEventListener('message', openLink));
    inject(DestroyRef).onDestroy(() => window.removeEventListener('message', openLink));
  }
}

/**
 * For documents in frames of no origin: sites that they link to would have none either, and hardly one works without cookies.
 * So the application opens them.
 */
export const linkScript = `<script>
addEventListener('click', (event) => {
  const link = event.composedPath().find(({ target, href }) => target === '_blank' && /^https?:/.test(href));
  if (!link || event.defaultPrevented) return;
  event.preventDefault();
  parent.postMessage({ link: link.href }, '*');
});
</script>`;
