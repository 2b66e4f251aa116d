import type { DevToolsPipe } from './devtools-pipe';

interface Frame {
  parentId: string;
  /** Its first load belongs to the page that brought it along; what follows is a visitor's doing. */
  hasLoaded: boolean;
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
    this.frames.set(frameId, { parentId, hasLoaded: false });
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

  /** Whether a frame that is about to load another document must stay where it is. */
  async mustStop({ requestId, frameId, url, redirectedRequestId }: Navigation): Promise<boolean> {
    const frame = this.frames.get(frameId);
    const isFirstLoad = frame?.hasLoaded === false;
    if (frame) frame.hasLoaded = true;

    const found = this.restrictionOf(frameId);
    if (!found) {
      if (isFirstLoad) this.freeRequests.add(requestId); // it may be redirected when the restriction is known
      return false;
    }
    const isFree =
      isFirstLoad ||
      (redirectedRequestId !== undefined && this.freeRequests.has(redirectedRequestId)) ||
      (found.frameId === frameId && (await this.sourceOf(found.restriction)) === url);
    if (isFree) this.freeRequests.add(requestId);
    return !isFree && found.restriction.mustStop(url);
  }

  /** A request has got its document, or has failed: nothing redirects it any more. */
  end(requestId: string): void {
    this.freeRequests.delete(requestId);
  }

  /** Whether a page that changed its own address without loading another document has left its place. */
  hasLeft(frameId: string, url: string): boolean {
    return this.restrictionOf(frameId)?.restriction.mustStop(url) ?? false;
  }

  private restrictionOf(frameId: string): { frameId: string; restriction: Restriction } | undefined {
    for (let id: string | undefined = frameId; id; id = this.frames.get(id)?.parentId) {
      const restriction = this.restrictions.get(id);
      if (restriction) return { frameId: id, restriction };
    }
    return undefined;
  }

  /** The address that our page gives the frame; the site inside can't change it. */
  private async sourceOf({ element }: Restriction): Promise<string | undefined> {
    const { result } = await this.browser.send<{ result: { value?: string } }>(
      'Runtime.callFunctionOn',
      { objectId: element, functionDeclaration: 'function () { return this.src.split("#")[0]; }', returnByValue: true },
      this.pageSession,
    );
    return result.value;
  }
}
