import { restrictNavigation } from '../app/core/platform/terminal/navigation-restriction';
import { changeVpnState } from './maintenance-vpn';
import type { RemoteCommands } from './remote-commands';
import type { ShellWindow } from './window/shell-window';

/** Answers what the shell's own pages ask for. Until this has been called, their requests are dropped. */
export function setupIpcHandlers(startUp: () => Promise<void>, window: ShellWindow, commands: Pick<RemoteCommands, 'stopPolling'>): void {
  window.onRequest('retry-check', () => void startUp());
  window.onRequest('quit-app', () => {
    console.log('quit');
    commands.stopPolling();
    void window.close(); // the process ends with its window
  });
  window.onRequest('start-visit', () => window.startVisit());
  window.onRequest('set-vpn-state', (isOpen) => changeVpnState(isOpen === true, window));
}

/** Lets the application keep the sites in its frames where their authors want them. */
export function acceptFrameRestrictions(window: ShellWindow): void {
  window.onRequest('restrict-frame', (frameName, url, restrictionType, whitelist) => {
    const sites = Array.isArray(whitelist) ? whitelist.map(String) : [];
    window.restrictFrame(String(frameName), (target) => restrictNavigation(target, String(url), String(restrictionType), sites));
  });
}
