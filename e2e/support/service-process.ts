import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import type { BackendSettings } from '../../backend/server';
import { freePort } from './free-port';

/** The local back end as a program of its own, so that it can die and freeze. */
export class ServiceProcess {
  private program: ChildProcess | undefined;
  private environment: NodeJS.ProcessEnv = {};

  /** @param otherProxy outlives it as the terminal's local proxy */
  constructor(private readonly otherProxy?: string) {}

  async start({ dataFolder }: BackendSettings): Promise<this> {
    this.environment = { ...process.env, PORT: String(await freePort()), DATA_FOLDER: dataFolder };
    await this.restart();
    return this;
  }

  get address(): string {
    return `http://localhost:${this.environment['PORT']}`;
  }

  get proxy(): string {
    return this.otherProxy ?? `${this.address}/proxy/`;
  }

  /** Resolves once it answers. */
  async restart(): Promise<void> {
    this.program = spawn(process.execPath, ['--import', 'tsx', 'backend/main.ts'], {
      stdio: ['ignore', 'pipe', 'inherit'],
      env: this.environment,
    });
    if (this.program.stdout) await once(this.program.stdout, 'data');
  }

  /** Keeps its connections open and answers nobody, until it is thawed. */
  freeze(): void {
    this.program?.kill('SIGSTOP');
  }

  thaw(): void {
    this.program?.kill('SIGCONT');
  }

  async close(): Promise<void> {
    if (!this.program?.kill('SIGKILL')) return;
    await once(this.program, 'exit');
  }
}
