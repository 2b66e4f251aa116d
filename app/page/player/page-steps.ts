import { Injectable, computed, effect, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, merge } from 'rxjs';
import { DesktopShellService } from '../../core/platform/terminal/desktop-shell.service';
import { tellParticipant } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { IntervalService } from '../interval.service';
import { PAGE_KINDS } from '../page-kinds/page-kinds';
import { DoubleClickGuard } from './double-click-guard';
import { InactivityAdvance } from './inactivity-advance';
import { LearningSession } from './learning-session';
import { PageExit } from './page-exit';
import { PageNews } from './page-news';
import { PageState } from './page-state';
import { PlaybackControl } from './playback-control';
import { UserPresence } from '../../core/session/activity/user-presence';

/** Longer (milliseconds) than this nobody stands before a page that doesn't turn. */
const PATIENCE = 20_000;
/** After a wait of this time (milliseconds) or longer, people have pressed again and again. They get as much to see what has come. */
const TIME_TO_NOTICE = 1000;
/** Whoever has begun with an exercise may think for so long (milliseconds) before a page with an interval goes on. */
const THINKING_TIME = 600_000;
/** The same for websites and games: at a terminal most people touch them in passing. */
const BROWSING_TIME = 60_000;

/** Turns the pages, and leads on after the last one. */
@Injectable()
export class PageSteps {
  private readonly state = inject(PageState);
  private readonly kinds = inject(PAGE_KINDS);
  private readonly playbackControl = inject(PlaybackControl);
  private readonly doubleClickGuard = inject(DoubleClickGuard);
  private readonly inactivityAdvance = inject(InactivityAdvance);
  private readonly learningSession = inject(LearningSession);
  private readonly pageExit = inject(PageExit);
  private readonly pageNews = inject(PageNews);
  private readonly toastService = inject(ToastService);
  private readonly isDesktopShell = inject(DesktopShellService).isDesktopShell;

  /** An answer is on its way; the page turns once at most. */
  readonly isStepping = signal(false);
  /** Something has come after a wait, and nobody can have seen it yet. */
  readonly isNew = signal(false);

  readonly canReturnToStart = computed(
    () =>
      this.state.hasEnded() || this.kinds.some(({ canStepBack }) => canStepBack?.()) || (!!this.state.panel() && !this.state.isFirstPage()),
  );
  readonly canStepBack = computed(() => this.canReturnToStart() || !!this.state.display()?.hasPrevious);
  readonly canStepForward = computed(
    () => !this.isStepping() && !this.isNew() && !this.state.isQuestionLoading() && !this.state.display()?.shouldBlockNext,
  );

  constructor() {
    const presence = inject(UserPresence);
    let cameAt = 0;
    effect(() => {
      this.state.page();
      cameAt = Date.now();
    });
    const intervalEnds$ = inject(IntervalService).nextIntervalStarts$.pipe(
      filter(() => {
        // Whoever answers or enters something gets his time anew: it would be gone. Without him a slide show goes on.
        const contents = this.state.page()?.layoutContent.cells.map(({ content }) => content) ?? [];
        const hasQuestions = contents.some(
          ({ surveyContent, h5pTaskContent, pictureWithSubContents }) =>
            surveyContent || h5pTaskContent || pictureWithSubContents.some(({ checkboxContents }) => checkboxContents.length > 0),
        );
        const isForHands = hasQuestions || contents.some(({ webContents, gameContents }) => webContents.length + gameContents.length > 0);
        const absence = Date.now() - presence.latestInput;
        // The touch that led here enters nothing.
        const isAtWork = isForHands && presence.latestInput > cameAt && absence < (hasQuestions ? THINKING_TIME : BROWSING_TIME);
        if (isAtWork) this.playbackControl.keepPage();
        return !isAtWork;
      }),
    );
    merge(intervalEnds$, this.inactivityAdvance.timeUp$)
      .pipe(takeUntilDestroyed())
      .subscribe(() => void this.turnByItself());
  }

  /** Nobody has pressed anything, so whatever is touched in this moment doesn't hold the page. */
  async turnByItself(): Promise<void> {
    this.doubleClickGuard.pageHasTurned();
    await this.step(() => this.stepForward());
  }

  async nextContent(touch?: Event): Promise<void> {
    // With gestures a tap counts only a moment later: by then a page may have come that nobody has seen.
    const isTooEarly = this.isStepping() || this.isNew();
    // A hand that trembles isn't asked for the answer to a question that it has just opened.
    if (!(await this.doubleClickGuard.checkForDoubleClick('next', touch)) || isTooEarly) return;
    // The button is closed then. Keys and fingers on the page don't pass by a survey's question, either.
    if (this.isNew() || this.state.isQuestionLoading() || this.askForMissingAnswer()) return;
    await this.step(() => this.stepForward());
  }

  private askForMissingAnswer(): boolean {
    const isMissing = !!this.state.display()?.shouldBlockNext;
    if (isMissing) this.pageNews.askForAnswer();
    return isMissing;
  }

  async previousContent(touch?: Event): Promise<void> {
    if (await this.doubleClickGuard.checkForDoubleClick('previous', touch)) await this.step(() => this.stepBack());
  }

  async firstContent(touch?: Event): Promise<void> {
    if (await this.doubleClickGuard.checkForDoubleClick('first', touch)) await this.step(() => this.returnToStart());
  }

  /**
   * One step at a time. What can't be sent keeps the page, and people can try again or leave.
   *
   * @param step tells whether the page stays
   */
  private async step(step: () => Promise<boolean>): Promise<void> {
    if (this.isStepping()) return;
    this.isStepping.set(true);
    this.inactivityAdvance.disarm();
    const start = performance.now();
    let isPageKept = true;
    try {
      isPageKept = await step();
    } catch (error) {
      console.error(error);
      const detail = 'Deine Antwort ist noch nicht angekommen. Tippe bitte noch einmal auf den Pfeil.';
      tellParticipant(this.toastService, { summary: 'Antwort nicht gesendet', detail }, error);
      void this.pageNews.speak(detail); // only with the "Sprachassistent"
    } finally {
      this.isStepping.set(false);
      if (performance.now() - start >= TIME_TO_NOTICE) this.holdForMoment();
      // Else a terminal that turns its pages by itself would stand still here.
      if (isPageKept) this.playbackControl.keepPage();
    }
  }

  private holdForMoment(): void {
    this.isNew.set(true);
    setTimeout(() => this.isNew.set(false), TIME_TO_NOTICE);
  }

  private async stepForward(): Promise<boolean> {
    if (!this.state.panel()) return true; // pages that are still loading aren't at their end
    if (!this.state.hasEnded()) {
      if (await this.isStepTaken('next')) return true;
      this.playbackControl.endPage();
      if ((await this.isPageKept()) || this.state.display()?.next()) return true;
      if (!this.state.isLastPage()) {
        this.state.turnTo(this.state.currentIndex() + 1);
        return false;
      }
    }
    await this.endPages();
    return false;
  }

  private async stepBack(): Promise<boolean> {
    if (!this.canStepBack() || this.returnToLastPage() || (await this.isStepTaken('previous'))) return true;
    this.playbackControl.endPage();
    if (this.state.display()?.previous() || this.state.isFirstPage()) return true;
    this.state.turnTo(this.state.currentIndex() - 1);
    return false;
  }

  private async returnToStart(): Promise<boolean> {
    if (this.returnToLastPage() || (await this.isStepTaken('previous')) || this.state.isFirstPage()) return true;
    this.playbackControl.endPage();
    this.state.turnTo(0);
    return false;
  }

  private returnToLastPage(): boolean {
    if (!this.state.hasEnded()) return false;
    if (this.state.showAttachmentLinks()) this.state.showAttachmentLinks.set(false);
    else this.state.showTaskResults.set(false);
    return true;
  }

  private async isStepTaken(direction: 'next' | 'previous'): Promise<boolean> {
    for (const kind of this.kinds) if (await kind.takeStep?.(direction)) return true;
    return false;
  }

  private async isPageKept(): Promise<boolean> {
    for (const kind of this.kinds) if (await inTime(kind.judge?.())) return true;
    return false;
  }

  /** Results and documents come first, then the board behind the pages or the one before them. */
  private async endPages(): Promise<void> {
    for (const kind of this.kinds) await inTime(kind.finish?.());
    await this.learningSession.completeSession();

    const panel = this.state.panel();
    const hasTasks = this.state.hasTasks();
    if (hasTasks && !this.state.showTaskResults() && !panel?.settings.showSingleRandomPage) {
      this.state.showTaskResults.set(true);
      return;
    }
    const isOffered = !this.isDesktopShell && (!hasTasks || this.state.showTaskResults());
    const hasDocuments = panel?.attachments.some(({ isPubliclyDownloadable }) => isPubliclyDownloadable);
    if (isOffered && hasDocuments && !this.state.showAttachmentLinks()) {
      this.state.showAttachmentLinks.set(true);
      return;
    }
    await this.pageExit.goOn(panel);
  }
}

/** Fails when the service doesn't answer; the request itself goes on. */
async function inTime<T>(work: Promise<T> | undefined): Promise<T | undefined> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const expiry = new Promise<never>((_, reject) => (timer = setTimeout(() => reject(new Error('No answer')), PATIENCE)));
  return Promise.race([work, expiry]).finally(() => clearTimeout(timer));
}
