import { DestroyRef, Injectable, computed, inject, signal } from '@angular/core';
import { Subject } from 'rxjs';
import { ScreenShape } from '../../core/platform/browser/screen-shape';
import type { Point } from '../../core/resources/tasks/guess-data';
import type { Panel } from '../../model/board/panel';
import type { PanelContentDescriptor } from '../../model/board/panel-content-descriptor';
import { AudioStatus } from '../../model/options/audio-status';
import { isTaskContent } from '../../model/tasks/is-task-content';
import { Role } from '../../model/users/role';
import type { ContentDisplayComponent } from '../../content-display/content-display.component';
import { pageTraits } from '../../content-display/page-traits';
import { KeptAnswers } from './kept-answers';
import { PageContentProgressService } from './page-content-progress.service';
import { type PageRecords, createPageRecords } from './page-records';
import { PlayableContentAnalyzer } from './playable-content-analyzer';

/** What the page player shows, and to whom. Its controllers write here; whatever follows from it is computed. */
@Injectable()
export class PageState {
  private readonly progressService = inject(PageContentProgressService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly screenShape = inject(ScreenShape);
  private readonly keptAnswers = inject(KeptAnswers);

  private readonly loadedPanel = signal<Panel | undefined>(undefined);
  /** With the pages that are shown, in the order in which they are shown; absent until they have loaded. */
  readonly panel = this.loadedPanel.asReadonly();
  readonly pages = computed(() => this.panel()?.pageContentDescriptors ?? []);
  readonly currentIndex = this.progressService.currentPageIndex.asReadonly();
  readonly page = computed(() => this.pages()[this.currentIndex()]);
  readonly isFirstPage = computed(() => this.currentIndex() === 0);
  readonly isLastPage = computed(() => this.currentIndex() >= this.pages().length - 1);
  private readonly allRecords = signal<readonly PageRecords[]>([]);
  /** By page. The displays change the records in place. */
  readonly records = this.allRecords.asReadonly();

  readonly traits = computed(() => {
    const panel = this.panel();
    const page = this.page();
    return panel && page && pageTraits(page, panel.settings);
  });
  readonly hasTasks = computed(() => this.pages().some(({ layoutContent }) => isTaskContent(layoutContent.cells[0]?.content)));
  private readonly pageContentAvailabilityMap = computed(() => new PlayableContentAnalyzer(this.pages()));
  readonly hasPlayableMultipleChoice = computed(
    () => this.pageContentAvailabilityMap().hasPlayableMultipleChoice[this.currentIndex()] ?? false,
  );
  readonly hasPlayableWidgets = computed(() => this.pageContentAvailabilityMap().hasPlayableWidgets[this.currentIndex()] ?? false);

  /** What shows the page; absent while something else is shown. */
  readonly display = signal<ContentDisplayComponent | undefined>(undefined);
  /** The names of the documents after the last page are on their way. */
  readonly areDocumentsLoading = signal(false);
  /** What shows a task or a survey is still being loaded: nobody has seen the question yet. */
  readonly isQuestionLoading = computed(() => {
    if (this.hasEnded()) return this.showAttachmentLinks() && this.areDocumentsLoading();
    const contents = this.page()?.layoutContent.cells.map(({ content }) => content) ?? [];
    // Only a page's first cell can hold a task.
    const questions = contents.filter((content, index) => !!content.surveyContent || (index === 0 && isTaskContent(content)));
    return questions.some((content) => {
      const displays = this.display()?.displaysIn(content) ?? [];
      return !displays.length || displays.some(({ isLoading }) => isLoading?.());
    });
  });
  /** Ask an H5P content to keep its state, and to end its question set. */
  readonly saveH5pContentState = new Subject<true>();
  readonly finishH5pQuestionSetState = new Subject<true>();
  /** What the page's display reports of its H5P content, and of touches on the picture of a spot-the-errors task. */
  readonly h5pLoaded = new Subject<void>();
  readonly spotTheErrorsTaskGuess = new Subject<Point>();
  readonly playbackStatus = signal(AudioStatus.STOPPED);

  /** What follows the last page. */
  readonly showTaskResults = signal(false);
  readonly showAttachmentLinks = signal(false);
  /** The last page has been passed, and something is shown in its place. */
  readonly hasEnded = computed(() => this.showTaskResults() || this.showAttachmentLinks());
  readonly wasOnLastPage = signal(false);
  /** A preview has started in the middle. */
  readonly enableBackToStart = signal(false);

  /** The board to return to, as far as the pages were opened with one. */
  readonly gridId = signal<number | undefined>(undefined);
  /** The shown page's place among all stored pages, which its editor counts. */
  readonly storedIndex = computed(() => {
    const page = this.page();
    return page ? Math.max(this.storedPages.indexOf(page), 0) : this.currentIndex();
  });
  private storedPages: readonly PanelContentDescriptor[] = [];
  /** Until then a reload of the application goes on with what was answered. */
  forgetAnswers = (): void => undefined;

  private readonly roles = signal<readonly Role[]>([]);
  readonly canEdit = computed(() => this.roles().some((role) => role === Role.Editor || role === Role.Coordinator));

  readonly isPortrait = this.screenShape.isPortrait;
  readonly isMediumScreen = this.screenShape.isMediumScreen;

  constructor() {
    this.destroyRef.onDestroy(() => this.forgetAnswers());
  }

  setRoles(roles: readonly Role[]): void {
    this.roles.set(roles);
  }

  /** The screen has been left. */
  get isClosed(): boolean {
    return this.destroyRef.destroyed;
  }

  /**
   * @param firstIndex the page to start with
   * @param storedPages also those that aren't shown
   */
  show(panel: Panel, firstIndex: number, storedPages: readonly PanelContentDescriptor[]): void {
    this.storedPages = storedPages;
    const { pageContentDescriptors: pages, settings } = panel;
    const records = pages.map((page) => createPageRecords(page, settings.showEachResultImmediately));
    this.forgetAnswers = this.keptAnswers.follow(panel.id, records);
    this.allRecords.set(records);
    this.loadedPanel.set(panel);
    this.wasOnLastPage.set(false);
    this.turnTo(firstIndex);
  }

  turnTo(index: number): void {
    // The count of pages is shared: it belongs to the next screen by now.
    if (this.isClosed) return;
    this.progressService.currentPageIndex.set(index);
    this.progressService.indexInPage.set(0);
    if (this.isLastPage()) this.wasOnLastPage.set(true);
  }
}
