/*
 * Renders a link as an anchor when its external address is accepted, and otherwise as a button
 * that opens an attachment of the panel. The content and the panel id together give the
 * attachment, which decides whether the host is hidden and whether the link starts out as visited.
 * A click colours the link at once; if DocumentService then fails to open the document, the colour
 * is taken back and a message appears. After rendering, an effect fits the font size to the box.
 */
import { ChangeDetectionStrategy, Component, ElementRef, afterRenderEffect, computed, inject, input, linkedSignal } from '@angular/core';
import { tellParticipant } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { FontService } from '../../core/platform/browser/font.service';
import { hostSize } from '../../core/platform/browser/host-size';
import { DocumentService } from '../../core/resources/documents/document.service';
import { isLinkAddress } from '../../core/platform/http/safe-address';
import { AttachmentService } from '../../core/resources/mappers/attachment.service';
import { ReachableDirective } from '../../interaction/reachable.directive';
import type { Attachment } from '../../model/board/attachment';
import type { BoxedLinkContent } from '../../model/contents/boxed-link-content';

/** A link on a picture: to another site, or to a document that came with the panel. */
@Component({
  selector: 'frontend-boxed-link-content-display',
  imports: [ReachableDirective],
  template: `
    @if (address(); as address) {
      <a
        [href]="address"
        [reachable]="content().text"
        target="_blank"
        rel="noopener noreferrer"
        [class.visited]="isVisited()"
        (click)="follow($event)"
        >{{ content().text }}</a
      >
    } @else {
      <button type="button" [reachable]="isClosed() ? undefined : content().text" [class.visited]="isVisited()" (click)="follow($event)">{{
        content().text
      }}</button>
    }
  `,
  styles: `
    :host {
      display: block;
      width: 100%;
      height: 100%;
    }
    :host([hidden]) {
      display: none;
    }
    a,
    button {
      display: flex;
      align-items: center;
      justify-content: center;
      width: 100%;
      height: 100%;
      color: #00e;
      text-align: center;
      text-decoration: underline;
      pointer-events: auto;
    }
    .visited {
      color: #551a8b;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[hidden]': 'isClosed()' },
})
export class BoxedLinkDisplayComponent {
  private readonly attachmentService = inject(AttachmentService);
  private readonly documentService = inject(DocumentService);
  private readonly toastService = inject(ToastService);

  readonly content = input.required<BoxedLinkContent>();
  /** The panel that the document came with. */
  readonly panelId = input<number>();

  /**
   * Undefined for an unknown id as well as for an attachment that isn't publicly downloadable, so
   * isClosed treats both alike. Without a panel id, -1 is asked for.
   */
  private readonly attachment = computed<Attachment | undefined>(() =>
    this.attachmentService
      .getAttachments(this.panelId() ?? -1)
      .find(({ id, isPubliclyDownloadable }) => isPubliclyDownloadable && id === this.content().attachmentId),
  );
  /** The link names a document that is gone, or that not everybody may have. */
  protected readonly isClosed = computed(() => !!this.content().attachmentId && !this.attachment());
  protected readonly address = computed(() => {
    const { externalLink } = this.content();
    return isLinkAddress(externalLink) ? externalLink : undefined;
  });
  /**
   * Looked up anew when the attachment changes, which also drops what follow() has set. Without an
   * attachment it starts as false, so an outside link counts as visited only after a click on this
   * display.
   */
  protected readonly isVisited = linkedSignal(() => {
    const attachment = this.attachment();
    return !!attachment && this.documentService.wasVisited(attachment);
  });

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const fontService = inject(FontService);
    const size = hostSize();
    // On phones boxes shrink with their picture, and letters stay legible: a second line would lie on the box above.
    afterRenderEffect(() => {
      // Read only to make the effect depend on it: a new text needs a new fit even if the box
      // keeps its size.
      this.content();
      const words = host.querySelector<HTMLElement>('a, button');
      if (!words || !size().height) return;
      // Removes the size set by an earlier fit. Otherwise the computed size below would be the
      // already reduced one, and letters couldn't grow back when the box does.
      words.style.fontSize = '';
      fontService.resolveOverflow(parseFloat(getComputedStyle(words).fontSize), words);
    });
  }

  protected follow(event: Event): void {
    event.stopPropagation();
    this.isVisited.set(true);
    const attachment = this.attachment();
    // With an address the browser follows the anchor's href by itself, even if there is an
    // attachment too. Opening the document here as well would answer one click twice.
    if (this.address() || !attachment) return;
    this.documentService.onClick(attachment).catch((error: unknown) => {
      this.isVisited.set(false);
      tellParticipant(this.toastService, 'Das Dokument kann gerade nicht geöffnet werden.', error);
    });
  }
}
