/*
 * Lets staff enter a web page, checks its address on confirmation and closes with the page or with
 * a clip's address. Edits collect in the `page` signal and leave the dialog only through `apply`.
 * That method completes the address, refuses it if it is no web address, and asks a further
 * question if `WebService` finds a snippet in it.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { filter } from 'rxjs';
import { WebService } from '../../audio/web.service';
import { ConfirmDialogResult } from '../../core/dialogs/confirm-dialog-result';
import { Dialogs, injectDialog } from '../../core/dialogs/dialogs';
import { isWebAddress } from '../../core/platform/http/safe-address';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { completeWebAddress } from '../../editing/content-kinds/boxed-link/link-address';
import { WebConfigComponent, type WebPageDraft } from '../../editing/web-pages/web-config.component';

/** The page, or the address of a clip that somebody would rather embed in an HTML document. */
export type WebConfigResult = { page: WebPageDraft } | { clip: string };

/**
 * Shared by all openings without data, so neither it nor its `whitelist` may be changed in place;
 * an entry added there would show up in the next new page.
 */
const newPage: WebPageDraft = { url: '', restrictionType: 'Domain', whitelist: [] };

/** Asks for a page of the web. Given one, it gives the changed page; that itself stays as it is. */
@Component({
  selector: 'frontend-editor-web-config-dialog',
  imports: [DialogFrameComponent, WebConfigComponent],
  template: `
    <frontend-dialog-frame confirmLabel="Übernehmen" [confirmDisabled]="!hasUrl()" (confirm)="apply()">
      <frontend-editor-web-config [cwkn]="page()" (cwknChange)="change($event)" />
      @if (isRefused()) {
        <p role="alert">Diese Adresse kann nicht angezeigt werden. Webseiten beginnen mit "https://".</p>
      }
    </frontend-dialog-frame>
  `,
  styles: `
    :host {
      width: min(36rem, 100%);
    }
    p {
      margin: 0;
      color: var(--danger-dark);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WebConfigDialogComponent {
  private readonly dialog = injectDialog<WebPageDraft | undefined, WebConfigResult>();
  private readonly dialogs = inject(Dialogs);
  private readonly webService = inject(WebService);

  protected readonly page = signal(this.dialog.data ?? newPage);
  protected readonly hasUrl = computed(() => this.page().url.length > 0);
  protected readonly isRefused = signal(false);

  protected change(page: WebPageDraft): void {
    this.page.set(page);
    // The refusal was about the former input, so the message goes with the next change.
    this.isRefused.set(false);
  }

  protected apply(): void {
    // The address is completed on a copy. If it is refused, the field still shows what was typed.
    const page = { ...this.page(), url: completeWebAddress(this.page().url) };
    if (!isWebAddress(page.url)) return this.isRefused.set(true);
    const snippet = this.webService.detectSnippet(page);
    if (!snippet) return this.dialog.close({ page });
    const description = 'YouTube Videos können im HTML Editor automatisch eingebettet werden. Möchten Sie zum HTML Editor wechseln?';
    // Three answers are possible: accepting gives the clip, declining gives the page with its
    // address as it is, and cancelling is filtered out, so that this dialog stays open with its
    // input.
    this.dialogs
      .ask({ caption: 'Wechseln zum HTML Editor', description, cancelable: true })
      .pipe(filter((answer) => answer !== ConfirmDialogResult.CANCEL))
      .subscribe((answer) => this.dialog.close(answer === ConfirmDialogResult.ACCEPT ? { clip: snippet.url } : { page }));
  }
}
