/*
 * Shows one tree of the media pool at a time: the public one, the personal one or the recycle bin.
 * The chosen type and the service's filters feed a resource that loads again when either changes,
 * and computed signals offer its folder or its failure as text. Apart from that, a ResizeObserver
 * keeps the width from which the layout follows. The filters live in a service that outlasts the
 * component, so they are reset at its end.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, DestroyRef, ElementRef, inject, signal } from '@angular/core';
import { rxResource, toSignal } from '@angular/core/rxjs-interop';
import { Splitter } from 'primeng/splitter';
import type { Observable } from 'rxjs';
import { failureText } from '../core/dialogs/toast/request-failure';
import type { MediaPoolDirectory } from '../model/media-pool/media-pool-entry';
import { FolderRoute } from './contents/folder-route';
import { MediaPoolContentsViewComponent } from './contents/media-pool-contents-view.component';
import { MediaPoolRootType } from './media-pool-root-type';
import { MediaPoolSidebarComponent } from './media-pool-sidebar.component';
import { MediaPoolService } from './media-pool.service';
import { MediaPoolProgressDialogComponent } from './progress/media-pool-progress-dialog.component';
import { MediaPoolSelectionService } from './selection/media-pool-selection.service';
import { MediaPoolThumbnailService } from './selection/media-pool-thumbnail.service';

/** Pixels; a narrower media pool has its trees in a bar below. */
const MOBILE_BREAKPOINT = 600;
const SIDEBAR_WIDTH = 250;

/** The media pool as it stands on its own page and in the dialog that inserts files. */
@Component({
  selector: 'frontend-media-pool',
  imports: [MediaPoolContentsViewComponent, MediaPoolProgressDialogComponent, MediaPoolSidebarComponent, NgTemplateOutlet, Splitter],
  templateUrl: './media-pool.component.html',
  styleUrl: './media-pool.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [FolderRoute],
  host: { '(window:dragover)': 'keepFiles($event)', '(window:drop)': 'keepFiles($event)' },
})
export class MediaPoolComponent {
  private readonly mediaPoolService = inject(MediaPoolService);
  private readonly mediaPoolSelectionService = inject(MediaPoolSelectionService);
  private readonly mediaPoolThumbnailService = inject(MediaPoolThumbnailService);
  /**
   * The subject behind filters$ emits on subscription, so the signal has its filters before the
   * resource loads for the first time.
   */
  private readonly filters = toSignal(this.mediaPoolService.filters$);

  protected readonly rootDirectoryType = signal(MediaPoolRootType.PUBLIC);
  protected readonly root = rxResource({
    // The filters stand here only to set off a load when they change. The stream leaves them out,
    // because the service reads its own when it builds the request.
    params: () => ({ type: this.rootDirectoryType(), filters: this.filters() }),
    stream: ({ params: { type } }) => this.load(type),
  });
  /**
   * hasValue() comes first because value() throws while the resource is in its error state.
   */
  protected readonly rootDirectory = computed(() => (this.root.hasValue() ? this.root.value() : undefined));
  protected readonly rootError = computed(() => this.root.error() && failureText(this.root.error()));
  /**
   * Holds until the observer reports for the first time: the layout starts as the wide one, with a
   * sidebar of at least 25 percent.
   */
  private readonly width = signal(1000);
  protected readonly isMobile = computed(() => this.width() < MOBILE_BREAKPOINT);
  /** Percent. */
  protected readonly minSidebarWidth = computed(() => (SIDEBAR_WIDTH / this.width()) * 100);

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const observer = new ResizeObserver(() => this.width.set(element.clientWidth));
    observer.observe(element);

    // Remembers the object, not its content: if anything else has been assigned by the time of
    // destruction, even equal filters, the three services stay as they are.
    const { filters } = this.mediaPoolService;
    inject(DestroyRef).onDestroy(() => {
      observer.disconnect();
      // A dialog that is on its way out must not disturb the next one, which has a filter of its own.
      if (filters !== this.mediaPoolService.filters) return;
      this.mediaPoolSelectionService.reset();
      this.mediaPoolThumbnailService.reset();
      this.mediaPoolService.reset();
    });
  }

  /** The same tree once more is loaded again. */
  protected onRootDirectoryTypeChange(type: MediaPoolRootType): void {
    // Setting a signal to the value it has changes nothing, so the resource must be told to
    // reload.
    if (type === this.rootDirectoryType()) this.root.reload();
    else this.rootDirectoryType.set(type);
  }

  /** A file that misses its folder would open in place of the application. */
  protected keepFiles(event: DragEvent): void {
    // Dragged text passes untouched. The window hears the event last, so a drop zone inside that
    // lets it bubble up has its dropEffect overwritten with 'none'.
    if (!event.dataTransfer?.types.includes('Files')) return;
    event.preventDefault();
    event.dataTransfer.dropEffect = 'none';
  }

  private load(type: MediaPoolRootType): Observable<MediaPoolDirectory> {
    if (type === MediaPoolRootType.PERSONAL) return this.mediaPoolService.getPersonalRootDirectory();
    if (type === MediaPoolRootType.RECYCLE_BIN) return this.mediaPoolService.getPublicRecycleBinDirectory();
    return this.mediaPoolService.getPublicRootDirectory();
  }
}
