import type { DevToolsPipe } from './devtools-pipe';

interface Frame {
  parentId: string;
  /** Its first load belongs to the page that brought it along; what follows is a visitor's doing. */
  hasLoaded: boolean;
  /** What made it set out for another document last, in the browser's words. */
  reason?: string;
  /** When the page stood that it was sent to, in milliseconds since the epoch; 0 until then. */
  arrivedAt: number;
}

interface Restriction {
  /** The frame's element in our page, as the browser names it. */
  element: string;
  mustStop(target: string): boolean;
}

interface Navigation {
  requestId: string;
  frameId: string;
  url: string;
  /** The request that was answered by sending the frame on to this one. */
  redirectedRequestId?: string | undefined;
}

/** Milliseconds after its loading within which a site may still send people on to its real start. */
const ARRIVAL = 1000;

/** Knows which frame stands in which, and keeps the sites in our page's frames where their authors want them. */
export class EmbeddedFrames {
  private readonly frames = new Map<string, Frame>();
  private readonly restrictions = new Map<string, Restriction>();
  /** Requests under way whose redirections are free, too. */
  private readonly freeRequests = new Set<string>();

  constructor(
    private readonly browser: DevToolsPipe,
    private readonly pageSession: string,
    private readonly pageId: string,
  ) {}

  add(frameId: string, parentId: string): void {
    this.frames.set(frameId, { parentId, hasLoaded: false, arrivedAt: 0 });
  }

  remove(frameId: string): void {
    this.removeInside(frameId);
    this.frames.delete(frameId);
    const restriction = this.restrictions.get(frameId);
    if (!restriction) return;
    this.restrictions.delete(frameId);
    void this.browser.send('Runtime.releaseObject', { objectId: restriction.element }, this.pageSession).catch(() => undefined);
  }

  /** A frame's new document starts without frames of its own. */
  removeInside(frameId: string): void {
    for (const [id, { parentId }] of this.frames) if (parentId === frameId) this.remove(id);
  }

  /** Whether a frame belongs to a site in our page, not to our page itself. */
  isNested(frameId: string): boolean {
    const parentId = this.frames.get(frameId)?.parentId;
    return parentId !== undefined && parentId !== this.pageId;
  }

  /** @param contextId where our page's scripts run */
  async restrict(contextId: number, frameName: string, mustStop: (target: string) => boolean): Promise<void> {
    const expression = `document.querySelector('iframe[name=' + CSS.escape(${JSON.stringify(frameName)}) + ']')`;
    const { result } = await this.browser.send<{ result: { objectId?: string } }>(
      'Runtime.evaluate',
      { expression, contextId },
      this.pageSession,
    );
    if (!result.objectId) {
      console.warn(`There is no frame named "${frameName}" to restrict`);
      return;
    }
    const { node } = await this.browser.send<{ node: { frameId: string } }>(
      'DOM.describeNode',
      { objectId: result.objectId },
      this.pageSession,
    );
    const known = this.restrictions.get(node.frameId);
    this.restrictions.set(node.frameId, { element: known?.element ?? result.objectId, mustStop });
    // Else the page would stay in memory with the frame's element.
    if (known) void this.browser.send('Runtime.releaseObject', { objectId: result.objectId }, this.pageSession).catch(() => undefined);
  }

  setOut(frameId: string, reason: string): void {
    const frame = this.frames.get(frameId);
    if (frame) frame.reason = reason;
  }

  arrive(frameId: string): void {
    const frame = this.frames.get(frameId);
    if (frame) frame.arrivedAt ||= Date.now();
  }

  /** Whether a frame that is about to load another document must stay where it is. */
  async mustStop({ requestId, frameId, url, redirectedRequestId }: Navigation): Promise<boolean> {
    const frame = this.frames.get(frameId);
    const isFree =
      frame?.hasLoaded === false ||
      (redirectedRequestId !== undefined && this.freeRequests.has(redirectedRequestId)) ||
      isSentOn(frame) ||
      (await this.isSource(frameId, url));
    if (frame) frame.hasLoaded = true;
    if (!isFree) return this.restrictionOf(frameId)?.mustStop(url) ?? false;
    // Also where nothing is restricted yet: the restriction may come before the next redirection.
    this.freeRequests.add(requestId);
    if (frame) frame.arrivedAt = 0;
    return false;
  }

  /** A request has got its document, or has failed: nothing redirects it any more. */
  end(requestId: string): void {
    this.freeRequests.delete(requestId);
  }

  /** Whether a page that changed its own address without loading another document has left its place. */
  hasLeft(frameId: string, url: string): boolean {
    return this.restrictionOf(frameId)?.mustStop(url) ?? false;
  }

  private restrictionOf(frameId: string): Restriction | undefined {
    for (let id: string | undefined = frameId; id; id = this.frames.get(id)?.parentId) {
      const restriction = this.restrictions.get(id);
      if (restriction) return restriction;
    }
    return undefined;
  }

  /** Whether our page gives the frame this address; the site inside can't change it. */
  private async isSource(frameId: string, url: string): Promise<boolean> {
    const restriction = this.restrictions.get(frameId);
    if (!restriction) return false;
    const { result } = await this.browser.send<{ result: { value?: string } }>(
      'Runtime.callFunctionOn',
      { objectId: restriction.element, functionDeclaration: 'function () { return this.src.split("#")[0]; }', returnByValue: true },
      this.pageSession,
    );
    return result.value === url;
  }
}

/** Many a site's address leads on by a script or after no seconds, as to the pages in one's language. No link was touched. */
function isSentOn(frame: Frame | undefined): boolean {
  if (!frame?.reason || frame.reason === 'anchorClick') return false;
  return !frame.arrivedAt || Date.now() - frame.arrivedAt < ARRIVAL;
}
