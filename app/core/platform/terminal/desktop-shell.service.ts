import { DOCUMENT, Injectable, inject } from '@angular/core';
import { SHELL_PRODUCT_TOKEN } from './shell-product-token';

/** The page's side of the kiosk shell. In a browser its requests do nothing. */
@Injectable({ providedIn: 'root' })
export class DesktopShellService {
  private readonly window = inject(DOCUMENT).defaultView;
  private readonly shellBridge = this.window?.shellBridge;

  readonly isDesktopShell = !!this.window?.navigator.userAgent.toLowerCase().includes(` ${SHELL_PRODUCT_TOKEN.toLowerCase()}/`);

  constructor() {
    // Nobody sees a terminal's console: its lines go to the shell's log file.
    if (this.isDesktopShell) Object.assign(console, this.window?.logger);
  }

  quitShell(): void {
    this.shellBridge?.quitApp();
  }

  /** Logins on embedded sites end: whoever comes now is somebody else. */
  startVisit(): void {
    this.shellBridge?.startVisit();
  }

  openVpn(): void {
    this.shellBridge?.openVpnConnection();
  }

  closeVpn(): void {
    this.shellBridge?.closeVpnConnection();
  }

  /**
   * Keeps an embedded site within what its author allowed; the shell stops other navigations. Browsers can't do that.
   *
   * @param frame an iframe that is already in the page
   * @param url the content's configured address
   */
  addNavigationRestriction(
    frame: HTMLIFrameElement,
    url: string,
    restrictionType: string | undefined,
    whitelist: readonly string[] = [],
  ): void {
    if (!this.shellBridge || !restrictionType) return;
    frame.name ||= `site-${crypto.randomUUID()}`;
    this.shellBridge.restrictFrame(frame.name, url, restrictionType, whitelist);
  }
}
