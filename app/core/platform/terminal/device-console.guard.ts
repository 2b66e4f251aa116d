import { inject } from '@angular/core';
import { type CanActivateFn, type CanDeactivateFn, RedirectCommand, Router } from '@angular/router';
import { DesktopShellService } from './desktop-shell.service';
import { DevicePinState } from './device-pin-state';

/** The device console opens on terminals only, and there to those who know the PIN. */
export const deviceConsoleGuard: CanActivateFn = () => {
  if (!inject(DesktopShellService).isDesktopShell) return false;
  return inject(DevicePinState).hasValidPin || new RedirectCommand(inject(Router).parseUrl('/'));
};

/** Staff who leave the console must not leave it open to whoever finds the way back. */
export const forgetDevicePin: CanDeactivateFn<unknown> = () => {
  inject(DevicePinState).forget();
  return true;
};
