import { DOCUMENT, Injectable, inject } from '@angular/core';
import { H5pHttpService } from '../../core/platform/http/h5p-http.service';

/** Brings the scripts of H5P contents into the page: each one once, since a second start of the runtime would forget the first. */
@Injectable({ providedIn: 'root' })
export class H5pFiles {
  private readonly document = inject(DOCUMENT);
  private readonly baseUrl = inject(H5pHttpService).getUrl();
  private readonly scripts = new Map<string, Promise<void>>();

  /** The address of a script or style sheet. Nothing but the configured service may bring any. */
  addressOf(path: string): string {
    const { href } = new URL(path.includes(this.baseUrl) ? path : this.baseUrl + path.replace(/^\//, ''));
    if (!href.startsWith(new URL(this.baseUrl).href)) throw new Error(`${path} doesn't belong to the H5P service`);
    return href;
  }

  /** They load at the same time, and run in the given order. */
  async loadScripts(paths: readonly string[]): Promise<void> {
    const addresses = [...new Set(paths.map((path) => this.addressOf(path)))];
    const missing = addresses.filter((address) => !this.scripts.has(address));
    for (const address of missing) this.scripts.set(address, loadScript(address, this.document.head));
    try {
      await Promise.all(addresses.map((address) => this.scripts.get(address)));
    } catch (error) {
      // Those behind the lost one have run without it, and are of no use either.
      for (const address of missing) this.scripts.delete(address);
      throw error;
    }
  }
}

/** Scripts that are added together run in the order in which they were added. */
export function loadScript(address: string, place: HTMLElement): Promise<void> {
  return new Promise((resolve, reject) => {
    const script = place.ownerDocument.createElement('script');
    script.onload = () => resolve();
    script.onerror = () => {
      script.remove();
      reject(new Error(`${address} could not be loaded`));
    };
    script.src = address;
    script.async = false;
    script.defer = true;
    script.dataset['h5pSrc'] = address;
    place.append(script);
  });
}
