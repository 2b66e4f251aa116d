/*
 * Frames an exercise player and links it with the page. The page's signals to save and to finish
 * go down to the player and are offered again as outputs. Loading is reported for a limited time
 * only, so that a slow exercise doesn't hold people up for good. Once the player has loaded, a
 * video clip is looked for inside it, and clicks on the video then play or pause it.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  computed,
  effect,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { outputFromObservable, toObservable } from '@angular/core/rxjs-interop';
import { NEVER, type Observable, fromEvent, map, share, switchMap } from 'rxjs';
import { YtService } from '../../audio/yt.service';
import type { CellDisplay } from '../../content-display/cell-kinds/cell-display';
import type { H5pGuessData } from '../../core/resources/tasks/guess-data';
import type { PanelSettings } from '../../model/board/panel-settings';
import type { H5pTaskContent } from '../../model/tasks/h5p-task-content';
import { withClass } from './h5p-buttons';
import { H5pClip } from './h5p-clip';
import { H5pPlayerComponent } from './h5p-player.component';

/** Milliseconds for which nobody gets past an exercise that he hasn't seen yet. */
const PATIENCE = 8000;

/** The frame around an exercise, on a page or among the results. */
@Component({
  selector: 'frontend-h5p-player-display',
  imports: [H5pPlayerComponent],
  template: `
    @if (content().h5pContentId; as h5pContentId) {
      <div class="frame">
        <frontend-h5p-player
          [contentId]="h5pContentId"
          [h5pTaskData]="h5pTaskData()"
          [isResultScreen]="finished()"
          [panelSettings]="panelSettings()"
          [saveH5pContentState]="saving$"
          [finishH5pQuestionSetState]="finishing$"
          (h5pLoaded)="onLoaded()"
        />
      </div>
    }
  `,
  styles: `
    :host {
      display: grid;
      /* Else the exercise would make its place as large as itself, and be cut off by the page. */
      grid-template: minmax(0, 1fr) / minmax(0, 1fr);
      place-items: center;
      width: 100%;
      height: 100%;
      min-height: 0;
      pointer-events: auto;
    }
    .frame {
      width: 70vw;
      min-width: min(100%, 26rem);
      max-width: 100%;
      height: 60dvh;
      min-height: min(100%, 26rem);
      max-height: 100%;
      overflow: auto;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class H5pPlayerDisplayComponent implements CellDisplay {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly ytService = inject(YtService);

  readonly content = input.required<H5pTaskContent>();
  readonly h5pTaskData = input.required<H5pGuessData>();
  /** Shows the result of the run. */
  readonly finished = input(false);
  readonly panelSettings = input<PanelSettings>();
  readonly saveH5pContentState = input<Observable<unknown>>(NEVER);
  readonly finishH5pQuestionSetState = input<Observable<unknown>>(NEVER);
  readonly h5pLoaded = output<true>();

  private readonly player = viewChild(H5pPlayerComponent);
  /**
   * True when the patience is used up. The player may go on loading all the same.
   */
  private readonly isHanging = signal(false);
  /**
   * Also false without a player, which is the case when the content has no h5pContentId.
   */
  readonly isLoading = computed(() => this.player()?.status() === 'loading' && !this.isHanging());
  /**
   * The input holds a stream that may be exchanged, so this is a stream of streams, which relayed
   * flattens.
   */
  protected readonly saving$ = relayed(toObservable(this.saveH5pContentState));
  protected readonly finishing$ = relayed(toObservable(this.finishH5pQuestionSetState));
  readonly saveH5pContentStateOut = outputFromObservable(this.saving$);
  readonly finishH5pQuestionSetStateOut = outputFromObservable(this.finishing$);

  /**
   * Ends the search for a clip or, once one is found, its listeners.
   */
  private clip?: AbortController;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.clip?.abort());
    effect((onCleanup) => {
      // Read so that new content starts the patience anew, even if the status stays at loading
      // throughout.
      this.content();
      this.isHanging.set(false);
      // The status is followed too: when it changes, the cleanup stops the timer of the run
      // before.
      if (this.player()?.status() !== 'loading') return;
      const patience = setTimeout(() => this.isHanging.set(true), PATIENCE);
      onCleanup(() => clearTimeout(patience));
    });
  }

  protected onLoaded(): void {
    this.h5pLoaded.emit(true);
    // Not waited for: an exercise without a working clip still counts as loaded.
    this.playClipByTouch().catch((error: unknown) => console.error(error));
  }

  private async playClipByTouch(): Promise<void> {
    // The player can load more than once. With the earlier clip still listening, one click would
    // be answered twice.
    this.clip?.abort();
    const { signal } = (this.clip = new AbortController());
    // The player puts its record on the window before it reports that it has loaded. Content 42 is
    // found there under cid-42.
    const { jsonContent = '' } = window.H5PIntegration?.contents?.[`cid-${this.content().h5pContentId}`] ?? {};
    const clip = await H5pClip.find(this.element, jsonContent, this.ytService.origins, signal);
    if (!clip) return;
    // The abort may come just as the clip is found. A listener added afterwards would never be
    // called, so the clip has to be closed here.
    if (signal.aborted) return clip.close();
    // A clip is found only where there is an h5p-video element, so the first one exists. The
    // clip's frame takes no pointer events, and the click arrives here.
    const touches = fromEvent(withClass(this.element, 'h5p-video')[0], 'click').subscribe(() => clip.toggle());
    signal.addEventListener('abort', () => {
      touches.unsubscribe();
      clip.close();
    });
  }
}

/**
 * When the page hands over another stream, the one before is left. The values become true, as only
 * the moment matters, and share lets several listeners do with one subscription to the source.
 */
function relayed(streams$: Observable<Observable<unknown>>): Observable<true> {
  return streams$.pipe(
    switchMap((signals$) => signals$),
    map(() => true as const),
    share(),
  );
}
