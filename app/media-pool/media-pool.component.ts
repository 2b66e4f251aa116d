import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, DestroyRef, ElementRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Splitter } from 'primeng/splitter';
import { catchError, EMPTY, map, merge, type Observable, Subject, switchMap, tap } from 'rxjs';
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

  protected readonly rootDirectoryType = signal(MediaPoolRootType.PUBLIC);
  protected readonly rootDirectory = signal<MediaPoolDirectory | undefined>(undefined);
  protected readonly isLoadingRoot = signal(true);
  protected readonly rootError = signal<string | undefined>(undefined);
  private readonly width = signal(1000);
  protected readonly isMobile = computed(() => this.width() < MOBILE_BREAKPOINT);
  /** Percent. */
  protected readonly minSidebarWidth = computed(() => (SIDEBAR_WIDTH / this.width()) * 100);

  private readonly chosenTrees = new Subject<MediaPoolRootType>();

  constructor() {
    merge(this.mediaPoolService.filters$.pipe(map(() => MediaPoolRootType.PUBLIC)), this.chosenTrees)
      .pipe(
        // The answer for a tree that nobody waits for any more is dropped.
        switchMap((type) => this.load(type)),
        takeUntilDestroyed(),
      )
      .subscribe();

    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const observer = new ResizeObserver(() => this.width.set(element.clientWidth));
    observer.observe(element);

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

  protected onRootDirectoryTypeChange(type: MediaPoolRootType): void {
    this.rootDirectoryType.set(type);
    this.chosenTrees.next(type);
  }

  /** A file that misses its folder would open in place of the application. */
  protected keepFiles(event: DragEvent): void {
    if (!event.dataTransfer?.types.includes('Files')) return;
    event.preventDefault();
    event.dataTransfer.dropEffect = 'none';
  }

  /** A failed load leaves what was there. */
  private load(type: MediaPoolRootType): Observable<unknown> {
    this.isLoadingRoot.set(true);
    return this.rootOf(type).pipe(
      tap({
        next: (root) => {
          this.rootError.set(undefined);
          this.rootDirectory.set(root);
          this.isLoadingRoot.set(false);
        },
        error: (error: unknown) => {
          this.rootError.set(failureText(error));
          this.isLoadingRoot.set(false);
        },
      }),
      catchError(() => EMPTY),
    );
  }

  private rootOf(type: MediaPoolRootType): Observable<MediaPoolDirectory> {
    if (type === MediaPoolRootType.PERSONAL) return this.mediaPoolService.getPersonalRootDirectory();
    if (type === MediaPoolRootType.RECYCLE_BIN) return this.mediaPoolService.getPublicRecycleBinDirectory();
    return this.mediaPoolService.getPublicRootDirectory();
  }
}
