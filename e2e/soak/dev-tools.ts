interface Answer {
  id: number;
  result?: unknown;
  error?: { message: string };
}

interface Target {
  type?: string;
  webSocketDebuggerUrl: string;
}

/**
 * Asks the developer tools of a running browser. Playwright would have them keep the answers to all requests of the page,
 * which looks as if the page did.
 */
export class DevTools {
  private lastId = 0;
  private readonly unanswered = new Map<number, (answer: Answer) => void>();

  private constructor(private readonly socket: WebSocket) {
    socket.onmessage = ({ data }) => {
      const answer = JSON.parse(String(data)) as Answer;
      this.unanswered.get(answer.id)?.(answer);
      this.unanswered.delete(answer.id);
    };
  }

  /** @param address where the developer tools answer */
  static async ofBrowser(address: string): Promise<DevTools> {
    return this.connect(await ask<Target>(`${address}/json/version`));
  }

  /** Of the first window. */
  static async ofPage(address: string): Promise<DevTools> {
    const targets = await ask<Target[]>(`${address}/json`);
    return this.connect(targets.find(({ type }) => type === 'page'));
  }

  private static async connect(target: Target | undefined): Promise<DevTools> {
    if (!target) throw new Error('The browser has no window');
    const socket = new WebSocket(target.webSocketDebuggerUrl);
    await new Promise((resolve, reject) => Object.assign(socket, { onopen: resolve, onerror: reject }));
    return new DevTools(socket);
  }

  async send<Result>(method: string, params: object = {}): Promise<Result> {
    const id = ++this.lastId;
    const answer = new Promise<Answer>((resolve) => this.unanswered.set(id, resolve));
    this.socket.send(JSON.stringify({ id, method, params }));
    const { result, error } = await answer;
    if (error) throw new Error(`${method}: ${error.message}`);
    return result as Result;
  }

  /** Runs a function in the page that needs nothing from here. */
  async evaluate<Value>(run: () => Value): Promise<Value> {
    const { result } = await this.send<{ result: { value: Value } }>('Runtime.evaluate', { expression: `(${run})()`, returnByValue: true });
    return result.value;
  }
}

async function ask<Result>(address: string): Promise<Result> {
  return (await (await fetch(address)).json()) as Result;
}
