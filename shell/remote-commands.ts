import { askProxy, reasonOf } from './local-proxy';
import { changeVpnState } from './maintenance-vpn';
import type { TerminalConfig } from './terminal-config';
import type { ShellWindow } from './window/shell-window';

/** The spelling is that of the administration service. */
export enum CommandType {
  Reregister = 0,
  OpenMaintanance = 1,
  CloseMaintanace = 2,
  Restart = 3,
}

export interface ProxyCommand {
  id: string | number;
  type: CommandType;
}

const pollInterval = 10_000;

/** Carries out what administrators have left for this terminal, each command once. */
export class RemoteCommands {
  /** Started, and not yet acknowledged with success. */
  private readonly commandsInExecution: ProxyCommand['id'][] = [];
  /** Carried out, though the proxy doesn't know: after a restart it would have them carried out anew. */
  private readonly unacknowledged = new Set<ProxyCommand['id']>();
  private timer: NodeJS.Timeout | undefined;

  constructor(private readonly config: Pick<TerminalConfig, 'localProxyUrl'>) {}

  /** Starts once for the life of the process. */
  pollForCommands(window: ShellWindow): void {
    this.timer ??= setInterval(() => void this.poll(window), pollInterval);
  }

  stopPolling(): void {
    clearInterval(this.timer);
  }

  async fetchCommands(): Promise<ProxyCommand[]> {
    try {
      const answer = await askProxy(`${this.config.localProxyUrl}commands`);
      const commands = (await answer.json()) as unknown;
      return Array.isArray(commands) ? commands.filter((command) => command !== null) : [];
    } catch (error) {
      console.error(`Commands can't be read: ${reasonOf(error)}`);
      return [];
    }
  }

  async executeCommand(command: ProxyCommand, window: ShellWindow): Promise<void> {
    this.handleCommand(command, window);
    await this.acknowledge(command.id);
  }

  private async acknowledge(id: ProxyCommand['id']): Promise<void> {
    this.unacknowledged.delete(id); // one try at a time
    try {
      const answer = await askProxy(`${this.config.localProxyUrl}commands/${encodeURIComponent(id)}/executed`, 'PUT');
      if (!answer.ok) throw new Error('Refused', { cause: await answer.text() });
      const place = this.commandsInExecution.indexOf(id);
      if (place >= 0) this.commandsInExecution.splice(place, 1);
    } catch (error) {
      this.unacknowledged.add(id);
      console.error(`Error while trying to mark command as executed: ${reasonOf(error)}`);
    }
  }

  handleCommand(command: ProxyCommand, window: ShellWindow): void {
    switch (command.type) {
      case CommandType.OpenMaintanance:
        return changeVpnState(true, window);
      case CommandType.CloseMaintanace:
        return changeVpnState(false, window);
      case CommandType.Reregister:
      case CommandType.Restart:
        return console.log(CommandType[command.type]);
      default:
        return console.log(`Command not supported: ${JSON.stringify(command)}`);
    }
  }

  private async poll(window: ShellWindow): Promise<void> {
    // A list that was on its way meanwhile still holds what has just been acknowledged.
    const startedBefore = [...this.commandsInExecution];
    const commands = await this.fetchCommands();
    for (const { id } of commands) if (this.unacknowledged.has(id)) void this.acknowledge(id);
    // Compared before any of them starts: one that is listed twice is carried out twice.
    const started = [...startedBefore, ...this.commandsInExecution];
    for (const command of commands.filter(({ id }) => !started.includes(id))) {
      void this.executeCommand(command, window);
      this.commandsInExecution.push(command.id);
    }
  }
}
