import { spawn } from 'node:child_process';
import { existsSync } from 'node:fs';
import type { ShellWindow } from './window/shell-window';

const isVpnOpen = () => existsSync('/sys/class/net/wgm');

/** Opens or closes the maintenance VPN, and has the page draw or clear the border that tells of it. */
export function changeVpnState(up: boolean, window: ShellWindow, isOpen = isVpnOpen): void {
  const showBorder = (isDrawn: boolean) => window.notify('toggle-border', isDrawn ? 'red' : null);
  showBorder(up);
  if (process.platform !== 'linux') {
    console.log(`OS not supported for this action: ${changeVpnState.name}`);
    return;
  }
  // In a session of its own the command has no terminal on which it could wait for a password.
  const command = spawn(`sudo wg-quick ${up ? 'up' : 'down'} wgm`, {
    shell: true,
    detached: true,
    stdio: ['ignore', 'ignore', 'pipe'],
  });
  let complaint = '';
  command.stderr.setEncoding('utf8').on('data', (text: string) => (complaint += text));
  command.on('error', (error) => console.error(error.message));
  command.on('close', (code) => {
    if (code !== 0) {
      console.error(`The VPN command failed (${code}): ${command.spawnargs.at(-1)}`);
      showBorder(isOpen());
    }
    if (complaint.trim()) console.error(complaint.trim());
  });
}

/** The border must outlast the page that drew it: each new page asks whether the VPN is open. */
export function acceptBorderQuestions(window: ShellWindow, isOpen = isVpnOpen): void {
  window.onRequest('ask-border', () => {
    if (isOpen()) window.notify('toggle-border', 'red');
  });
}
