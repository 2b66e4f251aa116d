/*
 * Holds an HTML text that can be typed, pasted, imported or taken from a template, and closes with
 * it as a file. The text in `code` and the blob in `document` are kept apart: `setCode` changes
 * the former and marks the latter as outdated, while `show` takes a new blob and gives it a local
 * address for the preview. `apply` makes a new blob only if there is none or the text has changed
 * since, so a loaded document goes back with the bytes it came with.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, type WritableSignal, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import type { MenuItem } from 'primeng/api';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Menu } from 'primeng/menu';
import { Textarea } from 'primeng/textarea';
import { type Observable, from, switchMap } from 'rxjs';
import { TagesschauService } from '../../audio/tagesschau.service';
import { StoredDocumentFrameComponent } from '../../content-display/frames/stored-document-frame.component';
import { injectDialog } from '../../core/dialogs/dialogs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { AcceptAttributeFactory } from '../../core/media/files/accept-attribute-factory';
import { FileSelectionService } from '../../core/media/files/file-selection.service';
import { decodeHtml } from '../../editing/files/decode-html';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';

export interface HtmlConfigData {
  /** Kept from one opening to the next. */
  fileName: WritableSignal<string>;
  /** To begin with. */
  code?: string;
  /** The document that is to be changed. */
  document$?: Observable<Blob>;
}

const mediaType = 'text/html';

/** Has staff write an HTML document, or bring one along. Gives it as a file. */
@Component({
  selector: 'frontend-editor-html-config-dialog',
  imports: [Button, DialogFrameComponent, FormsModule, InputText, Menu, StoredDocumentFrameComponent, Textarea],
  templateUrl: './html-config-dialog.component.html',
  styleUrl: './html-config-dialog.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HtmlConfigDialogComponent {
  private readonly dialog = injectDialog<HtmlConfigData, File>('There is no name for the document');
  private readonly tagesschauService = inject(TagesschauService);
  private readonly fileSelectionService = inject(FileSelectionService);
  private readonly acceptAttributeFactory = inject(AcceptAttributeFactory);
  private readonly toastService = inject(ToastService);
  private readonly destroyRef = inject(DestroyRef);

  /**
   * The signal belongs to the caller. A name set here reaches it at once, even if the dialog is
   * then closed without a result.
   */
  protected readonly fileName = this.dialog.data.fileName;
  protected readonly code = signal(this.dialog.data.code ?? '');
  /** Of the document that is to be changed. */
  protected readonly state = signal<'loading' | 'failed' | undefined>(undefined);
  /** A local address of the document as it was when somebody last wanted to see it. */
  protected readonly preview = signal<string | undefined>(undefined);
  private document?: Blob;
  /** Since `document` was made. */
  private hasCodeChanged = false;
  /**
   * Unlike `hasCodeChanged`, this stays true once set, because a new preview does not save
   * anything. Loading a document or starting with given code leaves it false.
   */
  private hasWork = false;

  protected readonly templates: MenuItem[] = [
    {
      label: 'Tagesschau aktuell (einfache Sprache)',
      icon: 'custom-icon-tagesschau',
      // Runs when the entry is chosen, not when the list is made. The template replaces the whole
      // text.
      command: () => this.setCode(this.tagesschauService.getTagesschauHTML()),
    },
    {
      label: 'Tagesschau aktuell (Gebärdensprache)',
      icon: 'custom-icon-tagesschau',
      command: () => this.setCode(this.tagesschauService.getTagesschauHTML('tagesschau-sign-language')),
    },
  ];

  constructor() {
    // Passed as a function, so that the value at the time of asking counts and not the one at
    // construction.
    protectChanges(() => this.hasWork);
    this.destroyRef.onDestroy(() => this.releasePreview());
    // Given code gets its preview at once. As this does not go through `setCode`, it does not
    // count as work that could be lost.
    if (this.code()) this.generate();
    this.load();
  }

  protected load(): void {
    const { document$ } = this.dialog.data;
    if (!document$) return;
    this.state.set('loading');
    // Reading the text belongs to the stream, so a failure there ends in the same error handler as
    // a failed request. `takeUntilDestroyed` comes last to cover that step too: otherwise `show`
    // could make an address after the dialog's cleanup, and nobody would release it.
    document$
      .pipe(
        switchMap((document) => from(document.text().then((code) => ({ document, code })))),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe({
        next: ({ document, code }) => {
          this.state.set(undefined);
          // Set directly and not through `setCode`, which would mark the document as changed and
          // make `apply` build it anew from the text.
          this.code.set(code);
          // Wrapping the blob keeps its bytes and only sets the media type, whatever type it
          // arrived with.
          this.show(new Blob([document], { type: mediaType }));
        },
        error: (error: unknown) => {
          this.state.set('failed');
          showFailure(this.toastService, 'Das HTML-Dokument konnte nicht geladen werden.', error);
        },
      });
  }

  protected setCode(code: string): void {
    this.code.set(code);
    this.hasCodeChanged = true;
    this.hasWork = true;
  }

  protected async paste(): Promise<void> {
    try {
      // Replaces the whole text instead of inserting at the cursor. If reading is refused, the
      // promise rejects before `setCode` runs and the text stays as it was.
      this.setCode(await navigator.clipboard.readText());
    } catch (error) {
      console.warn(error);
      this.toastService.warn(
        'Einfügen nicht möglich',
        'Der Browser gibt die Zwischenablage nicht frei. Klicken Sie in das Textfeld und drücken Sie Strg+V.',
        8000,
      );
    }
  }

  protected async importFile(): Promise<void> {
    const accept = this.acceptAttributeFactory.generateAcceptAttribute('Html');
    const [file] = await this.fileSelectionService.selectFiles(accept, false);
    if (!file) return;
    try {
      // The raw bytes are handed over because `file.text()` would read every file as UTF-8.
      this.setCode(decodeHtml(await file.arrayBuffer()));
    } catch (error) {
      showFailure(this.toastService, `Die Datei "${file.name}" konnte nicht gelesen werden.`, error);
    }
  }

  protected generate(): void {
    this.show(new Blob([this.code()], { type: mediaType }));
  }

  /** An unchanged document stays as it was stored, to the last byte. */
  protected apply(): void {
    if (!this.document || this.hasCodeChanged) this.generate();
    // `document` is set by now, since `generate` has filled it if it was missing. A name of
    // nothing but blanks becomes "Code.html", and " Seite.html " becomes "Seite.html".
    this.dialog.close(new File([this.document!], this.fileName().trim() || 'Code.html', { type: mediaType }));
  }

  private show(document: Blob): void {
    // Has to come before the new address is set. Afterwards the old one would be forgotten, and
    // the browser would keep its blob in memory.
    this.releasePreview();
    this.document = document;
    this.hasCodeChanged = false;
    this.preview.set(URL.createObjectURL(document));
  }

  /**
   * Leaves the released address in `preview`, so it may only be called where a new one follows at
   * once or the component ends.
   */
  private releasePreview(): void {
    const address = this.preview();
    if (address) URL.revokeObjectURL(address);
  }
}
