import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  ErrorHandler,
  NgZone,
  ViewEncapsulation,
  effect,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { openPdf } from '../../core/media/files/open-pdf';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import { isUnreachable } from '../../core/platform/http/until-connected';
import { ReachableDirective } from '../../interaction/reachable.directive';
import { IconComponent } from '../../shell/icon/icon.component';
import { isLoadingError } from '../../core/dialogs/toast/request-failure';

/** Milliseconds. */
const RETRY_AFTER = 60_000;
/** Milliseconds. */
const JUST_STARTED = 60_000;

/** A stored PDF document, each page as large as it fits. Links in it open nothing. */
@Component({
  selector: 'frontend-pdf-viewer',
  imports: [IconComponent, ReachableDirective],
  template: `
    <div #container class="pdf-container" [class.still]="!isInteractable()" role="region" tabindex="0" aria-label="PDF-Dokument">
      <div class="pdfViewer"></div>
    </div>
    @if (isInteractable() && hasSeveralPages()) {
      <!-- For people who can't scroll; others needn't see it. -->
      <button type="button" class="pdf-turn" aria-label="Im Dokument blättern" reachable="Im Dokument blättern" (click)="turn($event)">
        <frontend-icon name="arrow_down" color="dadez-blue" [size]="64" />
      </button>
    }
    @if (hasFailed()) {
      <p class="state">Das Dokument konnte nicht geladen werden.</p>
    }
  `,
  styleUrl: './pdf-viewer.component.css',
  // The pages are drawn by the reader.
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class.interactable]': 'isInteractable() && !hasFailed()' },
})
export class PdfViewerComponent {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly zone = inject(NgZone);
  private readonly errorHandler = inject(ErrorHandler);

  /** Whole address of the document. */
  readonly source = input.required<string>();
  /** All pages can be read; else only the first one shows. */
  readonly isInteractable = input(true);

  private readonly container = viewChild.required<ElementRef<HTMLDivElement>>('container');
  private readonly attempt = signal(0);
  protected readonly hasFailed = signal(false);
  protected readonly hasSeveralPages = signal(false);

  constructor() {
    effect((onCleanup) => {
      const closing = new AbortController();
      onCleanup(() => closing.abort());
      this.attempt();
      this.hasFailed.set(false);
      this.hasSeveralPages.set(false);
      const [source, isInteractable] = [this.source(), this.isInteractable()];
      const { nativeElement: container } = this.container();
      // The reader watches scrolling and sizes by itself.
      this.zone
        .runOutsideAngular(() => this.show(source, container, isInteractable, closing.signal))
        .catch((error: unknown) => {
          if (closing.signal.aborted) return;
          console.error(error);
          this.hasFailed.set(true);
          // After an update only a new start helps; a page that has just started has the present files.
          if (isLoadingError(error) && performance.now() > JUST_STARTED) this.errorHandler.handleError(error);
          // A device that has just woken may still be without a network.
          if (!isUnreachable(error)) return;
          const retry = setTimeout(() => this.attempt.update((count) => count + 1), RETRY_AFTER);
          closing.signal.addEventListener('abort', () => clearTimeout(retry));
        });
    });
  }

  /** On to the next page, and from the last one back to the first. */
  protected turn(click: Event): void {
    // The page around it plays and pauses when it is touched.
    click.stopPropagation();
    const { scrollTop, clientHeight, scrollHeight } = this.container().nativeElement;
    const isAtEnd = scrollTop + clientHeight >= scrollHeight - 2;
    this.container().nativeElement.scrollTo({ top: isAtEnd ? 0 : scrollTop + clientHeight });
  }

  private async show(source: string, container: HTMLDivElement, allPages: boolean, closing: AbortSignal): Promise<void> {
    const file = await firstValueFrom(this.coreHttpService.getBlobResponse(source));
    closing.throwIfAborted();
    const loading = await openPdf(file);
    closing.addEventListener('abort', () => void loading.destroy());
    if (closing.aborted) void loading.destroy(); // its promise fails then
    const pdf = await loading.promise;
    this.hasSeveralPages.set(pdf.numPages > 1);
    const { EventBus, PDFSinglePageViewer, PDFViewer } = await import('pdfjs-dist/legacy/web/pdf_viewer.mjs');
    closing.throwIfAborted();

    const eventBus = new EventBus();
    const viewer = new (allPages ? PDFViewer : PDFSinglePageViewer)({
      container,
      eventBus,
      annotationMode: 0,
      textLayerMode: 0,
      removePageBorders: true,
    });
    const fit = () => (viewer.currentScaleValue = 'page-fit');
    eventBus.on('pagesinit', fit);
    viewer.setDocument(pdf);
    const sizes = new ResizeObserver(() => viewer.pagesCount && fit());
    sizes.observe(container);
    closing.addEventListener('abort', () => {
      sizes.disconnect();
      viewer.cleanup();
    });
  }
}
