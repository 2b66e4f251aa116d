import type { DevToolsPipe } from './devtools-pipe';

interface Cookie {
  name: string;
  domain: string;
  path: string;
  partitionKey?: object;
}

/**
 * What people leave behind on embedded sites, such as a login. A site loses it when the next visitor opens it: until then it
 * may still be on the screen and write more, and the power may go.
 */
export class FormerVisitors {
  private readonly ownHost: string;
  private cookiesGone: Promise<unknown> | undefined;
  /** By the sites that the present visitor has opened. */
  private readonly storageGone = new Map<string, Promise<unknown>>();

  constructor(
    private readonly browser: DevToolsPipe,
    private readonly pageSession: string,
    private readonly ownOrigin: string,
  ) {
    this.ownHost = new URL(ownOrigin).hostname;
  }

  /** Whoever comes now is somebody else. */
  startVisit(): void {
    this.cookiesGone = undefined;
    this.storageGone.clear();
  }

  /** Resolves once the site at the address knows nothing of them. */
  async forgetAt(address: string): Promise<void> {
    const { origin } = new URL(address);
    if (origin === this.ownOrigin) return;
    this.cookiesGone ??= this.clearCookies();
    let storageGone = this.storageGone.get(origin);
    if (!storageGone) this.storageGone.set(origin, (storageGone = this.clearStorage(origin)));
    await Promise.all([this.cookiesGone, storageGone]).catch((error: unknown) => {
      console.error(`What former visitors did at ${origin} may still be there:`, error);
    });
  }

  /** Those of all sites at once: a login often belongs to another one. */
  private async clearCookies(): Promise<unknown> {
    const { cookies } = await this.browser.send<{ cookies: Cookie[] }>('Storage.getCookies');
    const ofSites = cookies.filter(({ domain }) => domain !== this.ownHost);
    return Promise.all(
      ofSites.map(({ name, domain, path, partitionKey }) =>
        this.browser.send('Network.deleteCookies', { name, domain, path, partitionKey }, this.pageSession),
      ),
    );
  }

  /** The browser keeps what a site stores within our page apart from what it stores elsewhere. */
  private clearStorage(origin: string): Promise<unknown> {
    const keys = [`${origin}/`, `${origin}/^0${new URL(this.ownOrigin).protocol}//${this.ownHost}`];
    return Promise.all(
      keys.map((storageKey) => this.browser.send('Storage.clearDataForStorageKey', { storageKey, storageTypes: 'all' }, this.pageSession)),
    );
  }
}
