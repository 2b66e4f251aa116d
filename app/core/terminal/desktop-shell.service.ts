import { DOCUMENT, Injectable, inject } from '@angular/core';
import type { ShellBridge } from './shell-bridge';
import { SHELL_PRODUCT_TOKEN } from './shell-product-token';

/** The page's side of the kiosk shell. In a browser its requests do nothing. */
@Injectable({ providedIn: 'root' })
export class DesktopShellService {
  private readonly window = inject(DOCUMENT).defaultView as (Window & { shellBridge?: ShellBridge }) | null;
  private readonly shellBridge = this.window?.shellBridge;

  readonly isDesktopShell = !!this.window?.navigator.userAgent
    .toLowerCase()
    .includes(` ${SHELL_PRODUCT_TOKEN.toLowerCase()}/`);

  quitShell(): void {
    this.shellBridge?.quitApp();
  }

  openVpn(): void {
    this.shellBridge?.openVpnConnection();
  }

  closeVpn(): void {
    this.shellBridge?.closeVpnConnection();
  }
}
