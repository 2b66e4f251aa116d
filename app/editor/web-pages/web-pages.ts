/*
 * Opens the dialogs for web pages and HTML documents and turns their answers into new content or
 * into changes of existing content. `makePage` and `makeDocument` give the result to whoever adds
 * content, while `change` writes it into the open page itself. Both ways share `askForPage` and
 * `askForDocument`, which give `undefined` when a dialog ends without an answer. A page can turn
 * into a document on the way, so the callers of `askForPage` must expect either shape.
 */
import { Injectable, inject, signal } from '@angular/core';
import { type Observable, defer, filter, firstValueFrom, of } from 'rxjs';
import { YtService } from '../../audio/yt.service';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import type { WebRestrictionType } from '../../model/contents/web-content';
import type { EditorContent } from '../../model/editor/editor-content';
import type { NewContent } from '../add-menu/content-makers';
import { EditorMenuService } from '../add-menu/editor-menu.service';
import { ContentManagementService } from '../contents/content-management.service';
import { EditorSession } from '../editor-session';
import { slotIn } from '../../editing/files/file-slot';
import { LocalFiles } from '../../editing/media/local-files';
import { ContentDialogs } from '../properties/content-dialogs';
import { getFileName } from '../properties/file-names';
import type { HtmlConfigData } from './html-config-dialog.component';
import type { WebConfigResult } from './web-config-dialog.component';
import type { WebPageDraft } from '../../editing/web-pages/web-config.component';

type Web = EditorContent<'WebContent'>;

/** Has staff put pages of the web and HTML documents onto the open page, and change them. The editor's screen provides it. */
@Injectable()
export class WebPages {
  private readonly session = inject(EditorSession);
  private readonly editorMenuService = inject(EditorMenuService);
  private readonly contentManagementService = inject(ContentManagementService);
  private readonly contentDialogs = inject(ContentDialogs);
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly localFiles = inject(LocalFiles);
  private readonly ytService = inject(YtService);

  /** Of the document that was written last. */
  private readonly fileName = signal('Code.html');

  /**
   * `defer` opens the dialog on subscription, and again for each further one. After a cancelled
   * dialog the stream completes without a value.
   */
  makePage(): Observable<NewContent> {
    return defer(() => this.askForPage()).pipe(filter((made) => !!made));
  }

  makeDocument(): Observable<NewContent> {
    return defer(() => this.askForDocument()).pipe(filter((made) => !!made));
  }

  async change(content: Web): Promise<void> {
    // A stored file tells a document from a page that is only linked.
    if (content.content.file) await this.changeDocument(content);
    else await this.changePage(content);
    // Also runs when the dialog was cancelled, since both branches then simply return.
    this.session.contentUpdate$.next();
  }

  private async changePage(content: Web): Promise<void> {
    const { url, restrictionType, whitelist } = content.content;
    const changed = await this.askForPage({
      url: url ?? '',
      restrictionType: (restrictionType ?? 'Domain') as WebRestrictionType,
      whitelist: whitelist ?? [],
    });
    // Looked up after the answer, because the dialog may be open for long. If the content no
    // longer has a page by then, nothing is written.
    const page = this.session.pageOf(content);
    if (!changed || !page) return;
    if ('content' in changed) {
      // Written into the existing object, so others who hold this content see the new address too.
      Object.assign(content.content, changed.content);
    } else {
      // The page became a document, which is a new content: the old one goes, and the document is
      // added to the same cell.
      this.contentManagementService.removeContent(page, content, this.session.canvasOf(page));
      this.editorMenuService.addHtmlPage(changed.htmlPage, { page, cellIndex: content.cellIndex });
    }
  }

  private async changeDocument(content: Web): Promise<void> {
    const page = this.session.currentContentPage();
    const cell = page?.layout.cells[content.cellIndex];
    if (!cell) return;
    const name = getFileName(page, content);
    // The dialog gets this same signal and so begins with the document's own name. Without one,
    // the name used last stays.
    if (name) this.fileName.set(name);
    // A file set since the last save goes before the stored one, else the editor would open an
    // older state and applying it would undo the newer.
    const unsaved = cell.newFiles[content.id]?.file;
    const changed = await this.askForDocument({
      document$: unsaved ? of(unsaved) : this.coreHttpService.getBlobResponse(`files/htmls/${content.content.file}`, true),
    });
    if (!changed) return;
    // The content's reference and the cell's file have to change together: the reference leads to
    // the local address of the new document, while the cell takes the file itself.
    slotIn('htmls', content.content)?.refer(this.localFiles.addressOf(changed.htmlPage));
    cell.setFile(content, changed.htmlPage);
  }

  /** A clip may become a document instead, in which its player is embedded. */
  private async askForPage(page?: WebPageDraft) {
    const answer$ = this.contentDialogs.open<WebConfigResult>('WebContent', { header: 'Webseite hinzufügen', data: page });
    // Without a default, `firstValueFrom` rejects with an error when the dialog closes without
    // giving a value.
    const answer = await firstValueFrom(answer$, { defaultValue: undefined });
    if (!answer) return undefined;
    // The clip's player becomes the code to begin with. If this second dialog is cancelled too,
    // the result is `undefined` and an existing page stays unchanged.
    if ('clip' in answer) return this.askForDocument({ code: this.ytService.generateEmbed(answer.clip, true) });
    const { url, restrictionType, whitelist } = answer.page;
    // The list is copied because an untouched new page still carries the array that the dialog
    // shares between its openings.
    return { type: 'WebContent' as const, content: { url, restrictionType, whitelist: [...whitelist] } };
  }

  private async askForDocument(document: Omit<HtmlConfigData, 'fileName'> = {}) {
    // `fileName` comes last, so every document dialog works on the one signal of this class.
    const data: HtmlConfigData = { ...document, fileName: this.fileName };
    const options = { header: 'HTML Editor', data, maximizable: true, width: '90vw', height: '90vh' };
    const htmlPage = await firstValueFrom(this.contentDialogs.open<File>('HtmlContent', options), { defaultValue: undefined });
    return htmlPage && { htmlPage };
  }
}
