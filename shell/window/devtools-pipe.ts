/*
 * Pairs commands with their answers over two pipes of the browser's process and passes its events
 * on. A command waits in a map under its number until a message with the same number settles its
 * promise; a message with a method goes to the listener of that name instead. Once a pipe fails or
 * the answers end, whatever still waits is rejected, and so is each later command.
 */
import type { ChildProcess } from 'node:child_process';
import type { Readable, Writable } from 'node:stream';

type Answer = { resolve(result: unknown): void; reject(error: Error): void };
export type DevToolsEvent = Record<string, unknown>;
type Listener = (event: never, sessionId: string | undefined) => void;
interface Message {
  id?: number;
  method?: string;
  params?: DevToolsEvent;
  sessionId?: string;
  result?: unknown;
  error?: { message: string };
}

/** Talks to a browser that was started with `--remote-debugging-pipe`: JSON texts, each ended by a zero byte. */
export class DevToolsPipe {
  private readonly commands: Writable;
  private readonly unanswered = new Map<number, Answer>();
  private readonly listeners = new Map<string, Listener>();
  private lastId = 0;
  private isClosed = false;

  constructor(browser: ChildProcess) {
    // Both places need a pipe from spawn: 3 to write to, 4 to read from.
    this.commands = browser.stdio[3] as Writable;
    const answers = browser.stdio[4] as Readable;
    // A dying browser breaks the pipe under a write; its end is noticed by `close`.
    this.commands.on('error', () => this.close());
    answers.on('error', () => this.close());
    answers.on('close', () => this.close());

    let rest: Buffer[] = [];
    answers.on('data', (chunk: Buffer) => {
      let start = 0;
      // A chunk can hold several messages or a part of one. Of {"id":1}, a zero byte and {"id" the
      // first 8 bytes are received, start becomes 9, and the last 5 bytes wait in rest.
      for (let end = chunk.indexOf(0); end >= 0; end = chunk.indexOf(0, start)) {
        rest.push(chunk.subarray(start, end));
        // Decoded only when whole, as a character of several bytes may be split between two
        // chunks.
        this.receive(JSON.parse(Buffer.concat(rest).toString()) as Message);
        rest = [];
        start = end + 1;
      }
      if (start < chunk.length) rest.push(chunk.subarray(start));
    });
  }

  /** Without a session the browser itself is meant. Rejects once the browser is gone. */
  send<Result = unknown>(method: string, params: object = {}, sessionId?: string): Promise<Result> {
    return new Promise<Result>((resolve, reject) => {
      if (this.isClosed) {
        reject(new Error(`${method}: the browser is gone`));
        return;
      }
      const id = ++this.lastId;
      this.unanswered.set(id, { resolve: resolve as Answer['resolve'], reject });
      // JSON leaves out an undefined sessionId, so that the command goes to the browser itself.
      this.commands.write(`${JSON.stringify({ id, method, params, sessionId })}\0`);
    });
  }

  /** One listener for each event. */
  on<Event>(method: string, listener: (event: Event, sessionId: string | undefined) => void): void {
    this.listeners.set(method, listener as Listener);
  }

  private receive({ id, method, params, sessionId, result, error }: Message): void {
    if (method) {
      (this.listeners.get(method) as ((event: unknown, sessionId?: string) => void) | undefined)?.(params, sessionId);
      return;
    }
    const answer = id && this.unanswered.get(id);
    if (!answer) return;
    this.unanswered.delete(id);
    if (error) answer.reject(new Error(error.message));
    else answer.resolve(result);
  }

  private close(): void {
    if (this.isClosed) return;
    this.isClosed = true;
    for (const { reject } of this.unanswered.values()) reject(new Error('The browser is gone'));
    this.unanswered.clear();
  }
}
