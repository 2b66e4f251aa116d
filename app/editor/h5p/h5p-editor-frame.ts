import type { H5pDraft, H5pEditModel, H5pEditorSettings } from '../../core/resources/tasks/h5p-edit-model';
import { loadScript } from '../../tasks/h5p/h5p-files';

/** Milliseconds. Some versions of the editor say nothing when a field isn't filled in. */
const PATIENCE = 15_000;

/** The H5P editor as its scripts define it. */
interface EditorLibrary extends Omit<Partial<H5pEditorSettings>, 'language' | 'libraryUrl'> {
  $?: unknown;
  basePath?: string;
  baseUrl?: string;
  contentLanguage?: string;
  contentId?: string;
  getAjaxUrl?(action: string, parameters?: Record<string, unknown>): string;
  /** Takes the place of the element. */
  Editor: new (library: string | undefined, params: string | undefined, place: HTMLElement) => Editor;
}

interface Editor {
  /** The settings come as JSON. */
  getContent(done: (content: { library: string; params: string }) => void, failed: (reason: unknown) => void): void;
}

interface Runtime {
  preventInit?: boolean;
  jQuery?: unknown;
  init?(area: HTMLElement): void;
  externalDispatcher?: { on(event: 'editorloaded', listener: (event: { data: unknown }) => void): void };
}

interface EditorWindow {
  document: Document;
  JSON: JSON;
  H5P?: Runtime;
  H5PIntegration?: unknown;
  H5PIsInitialized?: boolean;
  H5PEditor?: EditorLibrary;
}

/**
 * The H5P editor in a frame of its own: it is made of other people's scripts, which keep all they know in the window. There
 * they meet neither ours nor those of the exercises on a page, and everything goes with the frame.
 */
export class H5pEditorFrame {
  private constructor(
    private readonly editor: Editor,
    /** Somebody has changed something, or has at least touched it. */
    readonly isTouched: () => boolean,
  ) {}

  /**
   * @param contentId absent: a new content
   * @param addressOf gives the whole address of a script or style sheet, and refuses those of other sites
   */
  static async open(
    frame: HTMLIFrameElement,
    { integration, scripts, styles, library, params, metadata }: H5pEditModel,
    contentId: string | undefined,
    addressOf: (path: string) => string,
  ): Promise<H5pEditorFrame> {
    await emptyDocument(frame);
    const window = frame.contentWindow as unknown as EditorWindow;
    const { head, body } = window.document;
    const { assets, ...others } = integration.editor;
    const settings = { ...others, assets: { css: assets.css.map(addressOf), js: assets.js.map(addressOf) } };
    window.H5P = { preventInit: true };
    // Scripts ask what something is an instance of, and know only what was made in their own window.
    const known = window.JSON.parse(JSON.stringify({ ...integration, editor: settings })) as typeof integration;
    window.H5PIntegration = known;
    for (const path of styles) head.append(styleSheet(window.document, addressOf(path)));
    await Promise.all([...new Set(scripts.map(addressOf))].map((address) => loadScript(address, body)));

    const { H5P, H5PEditor } = window;
    if (!H5P || !H5PEditor) throw new Error('The H5P service has brought no editor');
    H5PEditor.getAjaxUrl = (action, parameters) => ajaxUrl(settings.ajaxPath + action, parameters);
    H5P.init?.(body);
    window.H5PIsInitialized = true;
    let isAnnounced = false;
    H5P.externalDispatcher?.on('editorloaded', ({ data: ubername }) => {
      if (isAnnounced) return;
      isAnnounced = true;
      globalThis.dispatchEvent(new CustomEvent('editorloaded', { detail: { contentId: contentId ?? 'new', ubername } }));
    });
    const { libraryUrl, language, ...named } = known.editor;
    Object.assign(H5PEditor, named, {
      $: H5P.jQuery,
      basePath: libraryUrl,
      contentLanguage: language,
      baseUrl: '',
      contentId,
      enableContentHub: named.enableContentHub ?? false,
    });
    const place = body.querySelector<HTMLElement>('.h5p-editor')!;
    const editor = new H5PEditor.Editor(library, library && JSON.stringify({ metadata, params }), place);
    return new H5pEditorFrame(editor, careForFields(body));
  }

  async getContent(): Promise<H5pDraft> {
    const content = await new Promise<{ library: string; params: string }>((resolve, reject) => {
      const late = setTimeout(() => reject(new Error('The H5P editor gives no content')), PATIENCE);
      const first =
        <T>(next: (value: T) => void) =>
        (value: T) => {
          clearTimeout(late);
          next(value);
        };
      this.editor.getContent(first(resolve), first(reject));
    });
    return { library: content.library, params: JSON.parse(content.params) as unknown };
  }
}

function emptyDocument(frame: HTMLIFrameElement): Promise<unknown> {
  const isLoaded = new Promise((resolve) => frame.addEventListener('load', resolve, { once: true }));
  frame.srcdoc = '<!doctype html><html lang="de"><body><div class="h5p-editor"></div></body></html>';
  return isLoaded;
}

function styleSheet(document: Document, href: string): HTMLLinkElement {
  return Object.assign(document.createElement('link'), { rel: 'stylesheet', href });
}

/** The service also gets what stands behind the question mark of our own address. */
function ajaxUrl(address: string, parameters: Record<string, unknown> = {}): string {
  const query = Object.entries(parameters).map(([name, value]) => `&${name}=${encodeURIComponent(String(value))}`);
  return address + query.join('') + location.search.replaceAll('?', '&');
}

/** The editor draws its fields in a frame within, which it may fill more than once. */
function careForFields(body: HTMLElement): () => boolean {
  let isTouched = false;
  const fields = body.querySelector('iframe');
  const care = () => {
    const document = fields?.contentDocument;
    if (!document?.head || document.getElementById('fitting')) return;
    const style = Object.assign(document.createElement('style'), { id: 'fitting', textContent: 'html, body { max-width: 100%; }' });
    document.head.append(style);
    for (const event of ['input', 'click']) document.addEventListener(event, () => (isTouched = true), { capture: true });
  };
  // Fields can be filled in while a slow picture still holds up their frame. The timer ends with the editor's own frame.
  const early = body.ownerDocument.defaultView?.setInterval(care, 100);
  fields?.addEventListener('load', () => {
    body.ownerDocument.defaultView?.clearInterval(early);
    care();
  });
  care();
  return () => isTouched;
}
