import { DOCUMENT, Injectable, inject } from '@angular/core';
import { OAuthService } from 'angular-oauth2-oidc';
import { AppConfigService } from '../platform/config/app-config.service';
import { serviceUrl } from '../platform/http/service-url';
import { PanelService } from './panel.service';

/**
 * Panels that the service has made, and that get what belongs to them only now. Should somebody close or reload the page
 * meanwhile, nobody would finish them: then they are deleted, by requests that the browser sends even without the page.
 */
@Injectable({ providedIn: 'root' })
export class HalfMadePanels {
  private readonly oauthService = inject(OAuthService);
  private readonly panelsUrl = serviceUrl(inject(AppConfigService).getAppConfig().coreUrl) + inject(PanelService).PanelsURL;
  private readonly ids = new Set<number>();

  constructor() {
    inject(DOCUMENT).defaultView?.addEventListener('pagehide', () => this.deleteAll());
  }

  add(id: number): void {
    this.ids.add(id);
  }

  /** It is complete, or has been deleted. */
  remove(id: number | undefined): void {
    if (id !== undefined) this.ids.delete(id);
  }

  private deleteAll(): void {
    const headers = { Authorization: `Bearer ${this.oauthService.getAccessToken()}` };
    // Nobody is left to hear of a failure.
    for (const id of this.ids) fetch(`${this.panelsUrl}/${id}`, { method: 'DELETE', headers, keepalive: true }).catch(() => undefined);
  }
}
