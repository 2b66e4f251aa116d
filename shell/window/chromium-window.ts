import type { ChildProcess } from 'node:child_process';
import { readFileSync } from 'node:fs';
import { platform } from 'node:process';
import { type ChromiumOptions, startChromium } from './chromium-process';
import { DevToolsPipe } from './devtools-pipe';
import { EmbeddedFrames } from './embedded-frames';
import { FormerVisitors } from './former-visitors';
import { type Header, liftFramingBan } from './framing-ban';
import type { ShellWindow, UnwantedEnd } from './shell-window';

export interface WindowOptions extends ChromiumOptions {
  /** Where the shell's own pages come from. No other page may fill the window or ask anything of the shell. */
  ownOrigin: string;
  /** The window is about to ask for another document, or for the same one anew. */
  onLeave: () => void;
  /** Added to the browser's name for itself. */
  userAgentSuffix: string;
}

interface TargetInfo {
  targetId: string;
  type: string;
  url: string;
}

interface PausedRequest {
  requestId: string;
  frameId: string;
  request: { url: string };
  /** Present once there is an answer. */
  responseStatusCode?: number;
  responseErrorReason?: string;
  responseHeaders?: Header[];
  redirectedRequestId?: string;
}

interface ContextDescription {
  id: number;
  origin: string;
  auxData?: { frameId?: string; isDefault?: boolean };
}

const pageScript = readFileSync(new URL('page-script.js', import.meta.url), 'utf8');

/** Between a failure of the page and the next try, so that a page that always fails doesn't keep the machine busy. */
const recoveryDelay = 1000;

/** Opens the kiosk window. Rejects with the browser's own words when it doesn't start. */
export async function openChromiumWindow(options: WindowOptions): Promise<ShellWindow> {
  const process = startChromium(options);
  const lastWords: string[] = [];
  process.stdout?.resume();
  process.stderr?.setEncoding('utf8').on('data', (text: string) => {
    lastWords.push(text);
    if (lastWords.length > 20) lastWords.shift();
  });
  const failed = new Promise<never>((_resolve, reject) => {
    process.once('error', reject);
    process.once('exit', () => reject(new Error(lastWords.join('').trim() || 'The browser ended at once')));
  });
  failed.catch(() => undefined); // later ends are no failed starts

  const browser = new DevToolsPipe(process);
  const prepare = async () => {
    const { targetInfos } = await browser.send<{ targetInfos: TargetInfo[] }>('Target.getTargets');
    const page = targetInfos.find(({ type }) => type === 'page');
    if (!page) throw new Error('The browser has no window');
    const { sessionId } = await browser.send<{ sessionId: string }>('Target.attachToTarget', {
      targetId: page.targetId,
      flatten: true,
    });
    const window = new ChromiumWindow(process, browser, sessionId, page.targetId, options);
    await window.prepare();
    return window;
  };
  const prepared = prepare().catch((error: unknown) => {
    console.error(String(error));
    process.kill();
    return failed; // its own words say more than a broken pipe
  });
  return Promise.race([prepared, failed]);
}

class ChromiumWindow implements ShellWindow {
  readonly closed: Promise<UnwantedEnd | undefined>;
  private readonly handlers = new Map<string, (...values: unknown[]) => void>();
  private readonly frames: EmbeddedFrames;
  private readonly formerVisitors: FormerVisitors;
  private readonly otherWindows = new Set<string>();
  private address = '';
  private isClosing = false;
  /** Where the scripts of our own page run; absent while none is shown. */
  private ownContext: number | undefined;

  constructor(
    private readonly process: ChildProcess,
    private readonly browser: DevToolsPipe,
    private readonly session: string,
    private readonly pageId: string,
    private readonly options: WindowOptions,
  ) {
    this.frames = new EmbeddedFrames(browser, session, pageId);
    this.formerVisitors = new FormerVisitors(browser, session, options.ownOrigin);
    this.closed = new Promise((resolve) => {
      process.once('exit', (code, signal) => {
        // Without a display it ends by itself, and calls that a success. People of a Mac may end it by its menu.
        const wasClosed = code === 0;
        if (this.isClosing || (wasClosed && platform === 'darwin')) resolve(undefined);
        else resolve({ reason: wasClosed ? 'The window was closed' : `The browser has crashed (${signal ?? code})`, wasClosed });
      });
    });
  }

  async prepare(): Promise<void> {
    const { browser, session, options } = this;
    this.listen();
    const { userAgent } = await browser.send<{ userAgent: string }>('Browser.getVersion');
    const permit = (name: string) =>
      browser.send('Browser.setPermission', { origin: options.ownOrigin, permission: { name }, setting: 'granted' });
    await Promise.all([
      browser.send('Runtime.enable', {}, session),
      browser.send('Runtime.addBinding', { name: '__dadezShell' }, session),
      browser.send('Inspector.enable', {}, session),
      browser.send('Emulation.setUserAgentOverride', { userAgent: userAgent + options.userAgentSuffix }, session),
      this.prepareFrames(session),
      permit('camera'),
      permit('microphone'),
      browser.send('Browser.setDownloadBehavior', { behavior: 'deny' }),
      browser.send('Target.setDiscoverTargets', { discover: true }),
      browser.send('Fetch.enable', {
        patterns: ['Request', 'Response'].map((requestStage) => ({ resourceType: 'Document', requestStage })),
      }),
    ]);
    // The browser keeps every object that a page has logged until it is told not to.
    setInterval(() => this.tell('Runtime.discardConsoleEntries'), 30_000).unref();
  }

  async show(address: string): Promise<void> {
    this.address = address;
    const { errorText } = await this.browser.send<{ errorText?: string }>('Page.navigate', { url: address }, this.session);
    if (errorText) console.error(`The window can't show ${address}: ${errorText}`);
  }

  notify(notice: string, payload?: unknown): void {
    if (this.ownContext === undefined) return;
    const event = `${JSON.stringify(`shell:${notice}`)}, { detail: ${JSON.stringify({ payload })} }`;
    this.tell('Runtime.evaluate', { expression: `dispatchEvent(new CustomEvent(${event}))`, contextId: this.ownContext });
  }

  onRequest(request: string, handler: (...values: unknown[]) => void): void {
    this.handlers.set(request, handler);
  }

  restrictFrame(frameName: string, mustStop: (target: string) => boolean): void {
    if (this.ownContext === undefined) return;
    this.frames.restrict(this.ownContext, frameName, mustStop).catch((error: unknown) => {
      console.error(`The frame "${frameName}" is not restricted:`, error);
    });
  }

  startVisit(): void {
    this.formerVisitors.startVisit();
  }

  async close(): Promise<void> {
    this.isClosing = true;
    await this.endBrowser();
  }

  private async endBrowser(): Promise<void> {
    this.browser.send('Browser.close').catch(() => undefined);
    const deadline = setTimeout(() => this.process.kill('SIGKILL'), 3000);
    await this.closed;
    clearTimeout(deadline);
  }

  private listen(): void {
    const { browser, session, pageId, frames } = this;

    browser.on<{ context: ContextDescription }>('Runtime.executionContextCreated', ({ context }, from) => {
      const { frameId, isDefault } = context.auxData ?? {};
      const isOurs = from === session && frameId === pageId && isDefault && context.origin === this.options.ownOrigin;
      if (isOurs) this.ownContext = context.id;
    });
    const forget = (id?: number) => {
      if (id === undefined || id === this.ownContext) this.ownContext = undefined;
    };
    browser.on<{ executionContextId: number }>('Runtime.executionContextDestroyed', ({ executionContextId }, from) => {
      if (from === session) forget(executionContextId);
    });
    browser.on('Runtime.executionContextsCleared', (_event, from) => {
      if (from === session) forget();
    });
    browser.on<{ name: string; payload: string; executionContextId: number }>('Runtime.bindingCalled', (call, from) => {
      // The context decides: frames of the same site share the page's process, and could reach the binding.
      if (from !== session || call.executionContextId !== this.ownContext) return;
      const [request, ...values] = JSON.parse(call.payload) as [string, ...unknown[]];
      this.handlers.get(request)?.(...values);
    });

    browser.on('Inspector.targetCrashed', (_event, from) => {
      if (from === session) this.recover('The page has crashed');
    });
    browser.on<{ type: string }>('Page.javascriptDialogOpening', ({ type }, from) => {
      // "Leave this page?" would keep the window from falling back to the loading page.
      if (type === 'beforeunload') this.tell('Page.handleJavaScriptDialog', { accept: true }, from);
    });

    browser.on<{ targetInfo: TargetInfo }>('Target.targetCreated', ({ targetInfo: { type, targetId, url } }) => {
      if (type !== 'page' || targetId === pageId || url.startsWith('devtools:')) return;
      this.otherWindows.add(targetId);
      this.browser.send('Target.closeTarget', { targetId }).catch(() => undefined);
    });
    browser.on<{ targetId: string }>('Target.targetDestroyed', ({ targetId }) => {
      this.otherWindows.delete(targetId);
      // Whoever comes by a terminal with a keyboard can close its window: that is no order to stay away. Programs of a Mac
      // outlive their last window.
      if (targetId === pageId && platform !== 'darwin') void this.endBrowser();
    });

    browser.on<{ sessionId: string }>('Target.attachedToTarget', ({ sessionId }) => {
      if (sessionId === session) return;
      this.prepareFrames(sessionId).catch(() => undefined); // the frame may be gone again; a worker has none
      this.tell('Runtime.runIfWaitingForDebugger', {}, sessionId);
    });
    browser.on<{ frameId: string; parentFrameId: string }>('Page.frameAttached', ({ frameId, parentFrameId }) =>
      frames.add(frameId, parentFrameId),
    );
    browser.on<{ frameId: string; reason: string }>('Page.frameDetached', ({ frameId, reason }) => {
      if (reason === 'remove') frames.remove(frameId); // otherwise it moves to a process of its own
    });
    browser.on<{ frameId: string; reason: string }>('Page.frameRequestedNavigation', ({ frameId, reason }) =>
      frames.setOut(frameId, reason),
    );
    browser.on<{ frameId: string }>('Page.frameStoppedLoading', ({ frameId }) => frames.arrive(frameId));
    browser.on<{ frame: { id: string; url: string } }>('Page.frameNavigated', ({ frame: { id, url } }) => {
      frames.removeInside(id);
      // Addresses such as about:blank can't be refused beforehand. The window itself starts with a data address.
      const isForeign = id === pageId && !this.isOurs(url) && !url.startsWith('data:');
      if (isForeign) this.recover(`The window must not show ${url}`);
    });
    browser.on('Page.domContentEventFired', (_event, from) => {
      if (from === session) void this.startHistory().catch(() => undefined);
    });
    browser.on<{ frameId: string; url: string }>('Page.navigatedWithinDocument', ({ frameId, url }, from) => {
      if (frames.hasLeft(frameId, url)) void this.stopLoading(frameId, from).catch(() => undefined);
    });

    browser.on<PausedRequest>('Fetch.requestPaused', (paused) => {
      this.decide(paused).catch(() => {
        // The frame went away meanwhile, or its answer can't be read: then the browser shows what it can.
        this.browser.send('Fetch.continueRequest', { requestId: paused.requestId }).catch(() => undefined);
      });
    });
  }

  /** For our page and for each embedded site that runs in a process of its own. */
  private async prepareFrames(session: string): Promise<void> {
    const source = `(${pageScript.trim().replace(/;$/, '')})(${JSON.stringify(this.options.ownOrigin)})`;
    const commands: [string, object?][] = [
      ['Page.enable'],
      ['Page.addScriptToEvaluateOnNewDocument', { source }],
      // Nobody at a terminal has files to give, and the dialog would show its folders and stay.
      ['Page.setInterceptFileChooserDialog', { enabled: true, cancel: true }],
      // Workers wait as well, whether they are asked for or not: see to it that each is let go.
      [
        'Target.setAutoAttach',
        { autoAttach: true, waitForDebuggerOnStart: true, flatten: true, filter: [{ type: 'iframe' }, { type: 'worker' }] },
      ],
    ];
    await Promise.all(commands.map(([method, values]) => this.browser.send(method, values, session)));
  }

  /**
   * "Back" must not lead from the application to a loading page that nobody ends. The second entry, for the same page,
   * is there for embedded sites: each could close a window that has only one.
   */
  private async startHistory(): Promise<void> {
    await this.browser.send('Page.resetNavigationHistory', {}, this.session);
    await this.browser.send('Runtime.evaluate', { expression: 'history.pushState(history.state, "")' }, this.session);
  }

  /** Lets a document through, stops it, or frees its answer from the framing ban. */
  private async decide(paused: PausedRequest): Promise<void> {
    const { requestId, frameId, request, responseStatusCode: status, responseHeaders, redirectedRequestId } = paused;
    const goOn = () => this.browser.send('Fetch.continueRequest', { requestId });
    const isAnswer = status !== undefined || paused.responseErrorReason !== undefined;

    if (!isAnswer) {
      const mustStop =
        frameId === this.pageId
          ? !this.isOurs(request.url)
          : this.otherWindows.has(frameId) || (await this.frames.mustStop({ requestId, frameId, url: request.url, redirectedRequestId }));
      if (!mustStop) {
        if (frameId === this.pageId) this.options.onLeave();
        else await this.formerVisitors.forgetAt(request.url);
        await goOn();
        return;
      }
      console.warn(`Navigation refused: ${request.url}`);
      await this.browser.send('Fetch.failRequest', { requestId, errorReason: 'Aborted' });
      return;
    }

    const isRedirection = status !== undefined && status >= 300 && status < 400;
    if (!isRedirection) this.frames.end(requestId);
    const headers =
      frameId !== this.pageId && status !== undefined && status >= 200 && status < 300
        ? liftFramingBan(responseHeaders ?? [], this.options.ownOrigin, this.frames.isNested(frameId))
        : undefined;
    if (!headers) {
      await goOn();
      return;
    }
    // Changed headers count only together with a body of ours.
    const { body, base64Encoded } = await this.browser.send<{ body: string; base64Encoded: boolean }>('Fetch.getResponseBody', {
      requestId,
    });
    await this.browser.send('Fetch.fulfillRequest', {
      requestId,
      responseCode: status,
      responseHeaders: headers,
      body: base64Encoded ? body : Buffer.from(body).toString('base64'),
    });
  }

  /** Ends what a site still loads after it has moved itself. One that only arranges itself at its start may go on. */
  private async stopLoading(frameId: string, session: string | undefined): Promise<void> {
    const { executionContextId } = await this.browser.send<{ executionContextId: number }>(
      'Page.createIsolatedWorld',
      { frameId, worldName: 'dadez-shell' },
      session,
    );
    const expression = 'if (document.readyState === "complete") stop()';
    await this.browser.send('Runtime.evaluate', { expression, contextId: executionContextId }, session);
  }

  private recover(reason: string): void {
    console.error(reason);
    setTimeout(() => void this.show(this.address).catch(() => undefined), recoveryDelay);
  }

  private isOurs(address: string): boolean {
    return address.startsWith(`${this.options.ownOrigin}/`);
  }

  /** For commands whose outcome doesn't matter, or that find nobody any more. */
  private tell(method: string, values: object = {}, session: string | undefined = this.session): void {
    this.browser.send(method, values, session).catch(() => undefined);
  }
}
