import { readFileSync } from 'node:fs';
import path from 'node:path';
import { SHELL_PRODUCT_TOKEN } from '../app/core/platform/terminal/shell-product-token';
import { acceptFrameRestrictions, setupIpcHandlers } from './bridge';
import { FileLog, acceptPageLog, initLogging } from './log';
import { acceptBorderQuestions } from './maintenance-vpn';
import { PageServer } from './page-server';
import { RemoteCommands } from './remote-commands';
import { StartUp } from './start-up';
import { TerminalConfig } from './terminal-config';
import { openChromiumWindow } from './window/chromium-window';
import type { ShellWindow } from './window/shell-window';

export interface ShellSettings {
  /** The application's storage and its rights at the services hang on the port: it stays the same from start to start. */
  port: number;
  configFile: string;
  applicationFolder: string;
  /** Holds the log file and the browser's profile. */
  dataFolder: string;
  /** The browser that draws the window. */
  browser: string;
  browserArguments?: string[];
}

const { version } = JSON.parse(readFileSync(new URL('../package.json', import.meta.url), 'utf8')) as { version: string };

/** Runs the kiosk until its window is gone. Gives the exit code: only 0 means that it shall stay away. */
export async function runShell(settings: ShellSettings): Promise<number> {
  const log = new FileLog(path.join(settings.dataFolder, 'logs', 'main.log'));
  initLogging(log);
  process.on('uncaughtException', (error) => {
    console.error('An error nobody expected');
    console.error(error);
  });

  const config = new TerminalConfig(settings.configFile);
  const pages = await PageServer.start({ port: settings.port, applicationFolder: settings.applicationFolder, config });
  const window = await createWindow(settings, pages);
  acceptPageLog(log, window);
  acceptFrameRestrictions(window);
  acceptBorderQuestions(window);

  const commands = new RemoteCommands(config);
  const start = new StartUp(window, pages, config, commands);
  const startUp = () => start.startUp();
  void startUp().then(() => setupIpcHandlers(startUp, window, commands));

  const unwanted = await window.closed;
  commands.stopPolling();
  if (!unwanted) return 0;
  console.error(unwanted.reason);
  return unwanted.wasClosed ? 10 : 1;
}

function createWindow({ browser, dataFolder, browserArguments = [] }: ShellSettings, pages: PageServer): Promise<ShellWindow> {
  return openChromiumWindow({
    program: browser,
    profileFolder: path.join(dataFolder, 'browser'),
    extraArguments: browserArguments,
    ownOrigin: pages.origin,
    onLeave: () => pages.leavePage(),
    userAgentSuffix: ` ${SHELL_PRODUCT_TOKEN}/${version}`,
  });
}
