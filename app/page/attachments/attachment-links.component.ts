/*
 * Lists the publicly downloadable documents of a panel as buttons. At the start the file
 * information of each is fetched, and the list takes the place of the loading ring once the last
 * request has ended, well or badly. Meanwhile `PageState.areDocumentsLoading` is set, but no
 * longer than `PATIENCE`. Clicks go to `DocumentService`, which also says which documents count as
 * visited.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, type OnInit, inject, input, signal } from '@angular/core';
import { DocumentService } from '../../core/resources/documents/document.service';
import { FileInfoService } from '../../core/media/files/file-info.service';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { ReachableDirective } from '../../interaction/reachable.directive';
import { Attachment } from '../../model/board/attachment';
import { PageState } from '../player/page-state';

/** Milliseconds for which nobody gets past documents that he hasn't seen yet. */
const PATIENCE = 8000;

/** The documents of a panel that people may take with them. */
@Component({
  selector: 'frontend-attachment-links',
  imports: [ReachableDirective],
  template: `
    <h1>Anhänge</h1>
    @if (attachmentsToShow(); as attachments) {
      <ul>
        @for (attachment of attachments; track attachment.id) {
          <li>
            <button
              type="button"
              [reachable]="attachment.fileInformation?.fileName"
              [class.visited]="wasVisited(attachment)"
              (click)="onClick(attachment)"
            >
              {{ attachment.fileInformation?.fileName }}.{{ attachment.fileInformation?.fileExtension }}
            </button>
          </li>
        }
      </ul>
    } @else {
      <span class="notice-ring" role="status" aria-label="Die Anhänge werden geladen"></span>
    }
  `,
  styles: `
    :host {
      display: block;
      height: 100%;
      padding: var(--space-4);
      overflow-y: auto;
      border-radius: var(--radius-tile);
      background: var(--surface);
    }
    h1,
    button {
      font-size: var(--font-size-display);
    }
    ul {
      margin-top: var(--space-3);
      list-style: none;
    }
    button {
      min-height: var(--target-board);
      color: #00e;
      text-align: left;
      text-decoration: underline;
      overflow-wrap: anywhere;
    }
    .visited {
      color: #551a8b;
    }
    button:active {
      color: var(--danger-dark);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AttachmentLinksComponent implements OnInit {
  private readonly attachmentService = inject(DocumentService);
  private readonly fileInfoService = inject(FileInfoService);
  private readonly toastService = inject(ToastService);
  private readonly state = inject(PageState);

  /**
   * Read once, in `ngOnInit`: a later change of this input doesn't alter the list.
   */
  readonly attachments = input.required<readonly Attachment[]>();
  /** Absent while their names are on their way. */
  protected readonly attachmentsToShow = signal<readonly Attachment[] | undefined>(undefined);

  private readonly destroyRef = inject(DestroyRef);

  constructor() {
    // Registered in the constructor, so the reset also happens when people leave while the names
    // are still being fetched.
    this.destroyRef.onDestroy(() => this.attachmentService.reset());
  }

  async ngOnInit(): Promise<void> {
    const open = this.attachments().filter(({ isPubliclyDownloadable }) => isPubliclyDownloadable);
    this.state.areDocumentsLoading.set(true);
    // May run twice, by the timer and after the requests, which does no harm. Once the component
    // is destroyed it leaves the flag alone, as the component no longer speaks for what is on the
    // screen.
    const endLoading = () => this.destroyRef.destroyed || this.state.areDocumentsLoading.set(false);
    const patience = setTimeout(endLoading, PATIENCE);
    // `withFileInformation` catches its own failures. If one of them rejected here, the list would
    // never be set and the loading ring would stay. The results keep the order of the attachments.
    const shown = await Promise.all(open.map((attachment) => this.withFileInformation(attachment)));
    clearTimeout(patience);
    endLoading();
    // Drops the files that couldn't be had: [a, undefined, c] becomes [a, c]. If none is left, the
    // empty array still ends the loading ring, since the template only waits for a value.
    this.attachmentsToShow.set(shown.flatMap((attachment) => attachment ?? []));
  }

  protected wasVisited(attachment: Attachment): boolean {
    return this.attachmentService.wasVisited(attachment);
  }

  /**
   * Awaited inside the `try`, so that a failure that comes later also ends in a message.
   */
  protected async onClick(attachment: Attachment): Promise<void> {
    try {
      await this.attachmentService.onClick(attachment);
    } catch (error) {
      showFailure(this.toastService, { summary: 'Anhang nicht verfügbar' }, error);
      // The copy has the same entries, but a signal only reports a changed reference; without it
      // the template wouldn't ask `wasVisited` again.
      this.attachmentsToShow.update((shown) => shown && [...shown]); // this one doesn't count as visited
    }
  }

  /** Nothing for a file that can't be had; the others are there all the same. */
  private async withFileInformation({ id, documentGuid }: Attachment): Promise<Attachment | undefined> {
    try {
      // A new object takes the file information, so the attachments of the input stay as they
      // were.
      return new Attachment(id, documentGuid, true, await this.fileInfoService.getDocumentInfo(documentGuid));
    } catch (error) {
      console.error(`Attachment ${id} is left out`, error);
      return undefined;
    }
  }
}
