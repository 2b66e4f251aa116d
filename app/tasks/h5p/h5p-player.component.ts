import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  NgZone,
  ViewEncapsulation,
  afterNextRender,
  effect,
  inject,
  input,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { NEVER, type Observable, debounceTime, delay, fromEvent, merge, switchMap } from 'rxjs';
import type { H5pGuessData } from '../../core/resources/tasks/guess-data';
import type { H5pContentEntry, H5pPlayModel } from '../../core/resources/tasks/h5p-play-model';
import { H5pTaskGuessService } from '../../core/resources/tasks/h5p-task-guess.service';
import type { PanelSettings } from '../../model/board/panel-settings';
import { hideButtons, removeHandlers, showResult, unmarkAnswerVideos, withClass } from './h5p-buttons';
import { H5pFiles } from './h5p-files';
import { H5pParts } from './h5p-parts';
import { type H5pInstance, type H5pXapiEvent, type XapiDetail, withinLifetime } from './h5p-runtime';
import { withPlaySettings } from './play-settings';

const localContentId = 'http://h5p.org/x-api/h5p-local-content-id';
/** Milliseconds after a touch until the state is kept; somebody may be about to touch the next thing. */
const PAUSE_BEFORE_SAVING = 250;

/** A content as it is being played. */
interface Play {
  contentId: string;
  run: H5pGuessData;
  model: H5pPlayModel;
  entry?: H5pContentEntry;
  instance: H5pInstance;
  /** As the service knows it. */
  savedState?: string;
}

/** Plays an exercise of the H5P service in the runtime that the service brings. */
@Component({
  selector: 'frontend-h5p-player',
  template: `
    <div #holder class="h5p-holder">
      <div #area class="h5p-area" [style.visibility]="h5pFinished()"></div>
    </div>
    @switch (status()) {
      @case ('loading') {
        <div class="h5p-notice" role="status" aria-label="Die Übung wird geladen"><span class="notice-ring"></span></div>
      }
      @case ('failed') {
        <div class="h5p-notice" role="alert">
          <p>Die Übung kann gerade nicht gezeigt werden.</p>
          <button type="button" class="notice-button" (click)="attempt.set(attempt() + 1)">Nochmal versuchen</button>
        </div>
      }
      @default {
        @if (h5pFinished() === 'hidden') {
          <p class="h5p-notice h5p-left" role="status">Diese Übung ist beendet.</p>
        }
      }
    }
  `,
  styleUrl: './h5p-player.component.css',
  // What the runtime draws isn't ours, and has to be reached.
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class H5pPlayerComponent {
  private readonly h5pTaskGuessService = inject(H5pTaskGuessService);
  private readonly files = inject(H5pFiles);
  private readonly zone = inject(NgZone);

  readonly contentId = input.required<string>();
  readonly h5pTaskData = input.required<H5pGuessData>();
  /** The run is over, and people look at it again. */
  readonly isResultScreen = input(false);
  readonly panelSettings = input<PanelSettings>();
  /** The participant leaves the current question or page. */
  readonly saveH5pContentState = input<Observable<unknown>>(NEVER);
  /** The last question of a set has been left. */
  readonly finishH5pQuestionSetState = input<Observable<unknown>>(NEVER);
  readonly h5pLoaded = output<true>();

  private readonly holder = viewChild.required<ElementRef<HTMLElement>>('holder');
  private readonly area = viewChild.required<ElementRef<HTMLElement>>('area');

  readonly status = signal<'loading' | 'failed' | 'playing'>('loading');
  protected readonly h5pFinished = signal<'visible' | 'hidden'>('visible');
  protected readonly attempt = signal(0);
  private readonly existingStyles = new Set<string>();
  private readonly parts = new H5pParts();
  private play?: Play;

  constructor() {
    effect((onCleanup) => {
      const contentId = this.contentId();
      const run = this.h5pTaskData();
      this.attempt();
      const isWanted = new AbortController();
      untracked(() => void this.show(contentId, run, isWanted.signal));
      onCleanup(() => {
        isWanted.abort();
        this.end();
      });
    });
    toObservable(this.saveH5pContentState)
      .pipe(
        switchMap((signals$) => signals$),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.leaveStep());
    toObservable(this.finishH5pQuestionSetState)
      .pipe(
        switchMap((signals$) => signals$),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.leaveQuestionSet());

    const destroyRef = inject(DestroyRef);
    afterNextRender(() =>
      this.zone.runOutsideAngular(() => {
        const area = this.area().nativeElement;
        // The runtime reacts to the touch first, and may bring new buttons.
        fromEvent(document, 'click')
          .pipe(delay(10), takeUntilDestroyed(destroyRef))
          .subscribe(() => this.hideButtons());
        merge(fromEvent(area, 'click'), fromEvent(area, 'input'))
          .pipe(debounceTime(PAUSE_BEFORE_SAVING), takeUntilDestroyed(destroyRef))
          .subscribe(() => this.saveState());
      }),
    );
  }

  private async show(contentId: string, run: H5pGuessData, isWanted: AbortSignal): Promise<void> {
    this.h5pFinished.set('visible');
    this.status.set('loading');
    try {
      const model = await this.h5pTaskGuessService.getPlay(contentId);
      const entry = model.integration.contents?.[`cid-${contentId}`];
      if (entry) {
        entry.jsonContent = withPlaySettings(entry.jsonContent);
        if (run.taskId) entry.contentUserData = await this.h5pTaskGuessService.getContentUserDataByTaskId(run.taskId);
        else if (!this.isResultScreen()) entry.contentUserData = [];
      }
      if (isWanted.aborted) return;
      window.H5P ??= { preventInit: true };
      window.H5PIntegration = model.integration; // the runtime looks at it as soon as it loads
      await this.zone.runOutsideAngular(() => Promise.all([this.addStyles(model.styles), this.files.loadScripts(model.scripts)]));
      if (isWanted.aborted) return;
      await this.zone.runOutsideAngular(() => this.start({ contentId, run, model, entry }, isWanted));
      if (isWanted.aborted) return;
      this.status.set('playing');
      this.h5pLoaded.emit(true);
      unmarkAnswerVideos(document);
    } catch (error) {
      if (isWanted.aborted) return;
      console.error('An exercise is not shown:', error);
      this.end();
      this.status.set('failed');
    }
  }

  /** Ends when they have loaded, so that nobody sees the exercise fall into place. It can do without one that is lost. */
  private async addStyles(paths: readonly string[]): Promise<void> {
    const missing = paths.map((path) => this.files.addressOf(path)).filter((address) => !this.existingStyles.has(address));
    const links = missing.map((address) => {
      this.existingStyles.add(address);
      const link = document.createElement('link');
      link.rel = 'stylesheet';
      link.href = address;
      link.dataset['h5pHref'] = address;
      const loaded = new Promise((resolve) => (link.onload = link.onerror = resolve));
      this.holder().nativeElement.append(link);
      return loaded;
    });
    await Promise.all(links);
  }

  private async start(content: Omit<Play, 'instance'>, isWanted: AbortSignal): Promise<void> {
    const { contentId, run, model, entry } = content;
    const area = this.area().nativeElement;
    const place = document.createElement('div');
    place.className = 'h5p-iframe';
    const mount = document.createElement('div');
    mount.className = 'h5p-content';
    mount.dataset['contentId'] = String(model.contentId);
    place.append(mount);
    area.replaceChildren(place);

    // Another player may have put its own record there while the scripts loaded.
    window.H5PIntegration = model.integration;
    window.H5P?.externalDispatcher?.off('xAPI', this.passOn);
    window.H5P?.externalDispatcher?.on('xAPI', this.passOn);
    await withinLifetime(isWanted, () => window.H5P?.init?.(area));
    if (isWanted.aborted) return;
    // We keep the state ourselves. The runtime's own timer would never end.
    model.integration.saveFreq = false;
    const instance = window.H5P?.instances?.filter((each) => String(each.contentId) === contentId).at(-1);
    if (!instance) throw new Error(`The H5P runtime didn't start the content ${contentId}`);
    const savedState = entry?.contentUserData?.[0]?.state;
    this.play = { ...content, instance, savedState };

    if (entry && !this.isResultScreen()) run.library = entry.library;
    if (this.isOver()) {
      for (const answer of withClass(area, 'h5p-answer')) removeHandlers(answer);
      showResult(area);
    } else if (this.panelSettings()?.showEachResultImmediately && savedState !== undefined && run.maxScore >= 0) {
      // Whoever has only looked back at another page goes on where he was.
      showResult(area);
    }
    this.hideButtons();
    for (const button of withClass(area, 'h5p-question-prev')) button.click();
  }

  private hideButtons(): void {
    const area = this.area().nativeElement;
    hideButtons(area, this.isOver());
    this.parts.follow(this.isOver() ? undefined : area);
  }

  private isOver(run = this.h5pTaskData()): boolean {
    return run.answered || this.isResultScreen();
  }

  private leaveStep(): void {
    const isSet = this.h5pTaskData().library.includes('QuestionSet');
    // The result isn't for now, and shows as soon as the answer is checked.
    if (this.play && this.panelSettings()?.showEachResultImmediately === false && !isSet) this.h5pFinished.set('hidden');
    this.saveState();
    this.hideButtons();
  }

  private leaveQuestionSet(): void {
    this.h5pFinished.set('hidden');
    this.saveState();
    this.hideButtons();
  }

  /** Keeps what has been answered so far, so that it is there again when the participant comes back. */
  private saveState(): void {
    const { play } = this;
    // The page may have come to its next run by now.
    if (!play || this.isOver(play.run)) return;
    const { contentId, run, model, entry, instance } = play;
    const state = instance.getCurrentState?.();
    if (state === undefined) return;
    window.H5PIntegration = model.integration; // where the runtime puts it
    window.H5P?.setUserData?.(contentId, 'state', state, { deleteOnChange: true });
    const userData = entry?.contentUserData?.[0];
    if (!userData || !run.taskId || userData.state === play.savedState) return;
    play.savedState = userData.state;
    userData.taskId = run.taskId;
    this.h5pTaskGuessService.saveContentUserData(userData, contentId);
  }

  /** Lets go of everything that the runtime holds of the content. */
  private end(): void {
    window.H5P?.externalDispatcher?.off('xAPI', this.passOn);
    this.saveState();
    if (this.play) {
      const { contentId, model, instance } = this.play;
      const instances = window.H5P?.instances ?? [];
      if (instances.includes(instance)) instances.splice(instances.indexOf(instance), 1);
      // Else each content that was ever shown would go on measuring the window.
      if (instances.length === 0) window.H5P?.jQuery?.(window).off('resize');
      delete model.integration.contents?.[`cid-${contentId}`];
      this.play = undefined;
    }
    this.area().nativeElement.replaceChildren();
    this.parts.follow();
  }

  /** Tells the page of what happens in this content, and not in others. */
  private readonly passOn = (event: H5pXapiEvent): void => {
    const { statement } = event.data;
    const { contentId } = this;
    if (String(statement.object?.definition?.extensions?.[localContentId]) !== contentId()) return;
    const detail: XapiDetail = { statement, context: { contentId: contentId() }, event };
    window.dispatchEvent(new CustomEvent('xAPI', { detail }));
  };
}
