import { HttpErrorResponse } from '@angular/common/http';
import { DestroyRef, Injectable, computed, inject } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { EMPTY, type Observable, catchError, defer, filter, forkJoin, map, merge, of, skip, switchMap } from 'rxjs';
import { DisplayTimeService } from '../../core/boards/display-time.service';
import { GridBackgroundService } from '../../core/boards/grid-background.service';
import type { HistoryState } from '../../core/navigation/history-state.service';
import { PanelService } from '../../core/boards/panel.service';
import { DateTimeProvider } from '../../core/platform/date-time/date-time-provider';
import { DesktopShellService } from '../../core/platform/terminal/desktop-shell.service';
import { SurveyService } from '../../core/resources/surveys/survey.service';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { UserService } from '../../core/session/current-user/user.service';
import { PolicyHierarchyService } from '../../core/session/rights/policy-hierarchy.service';
import { ActivityService } from '../../core/session/activity/activity.service';
import { UserPresence } from '../../core/session/activity/user-presence';
import { deepEqual } from '../../core/platform/deep-equal';
import { untilConnected } from '../../core/platform/http/until-connected';
import { loggedWithRequest } from '../../core/platform/http/logged-with-request';
import type { Panel } from '../../model/board/panel';
import type { PanelContentDescriptor } from '../../model/board/panel-content-descriptor';
import { LearningSession } from './learning-session';
import { surveyIds, withoutMissingSurveys } from './missing-surveys';
import { PageContentNavigationService } from './page-content-navigation.service';
import { PageContentProgressService } from './page-content-progress.service';
import { PageExit } from './page-exit';
import { orderPages } from './page-order';
import { PageState } from './page-state';
import { PageVisit } from './page-visit';
import { ParticipantLog } from './participant-log';
import { PlaybackControl } from './playback-control';

/** Brings a panel's pages onto the screen. What only accompanies them comes when it comes. */
@Injectable()
export class PageOpening {
  private readonly state = inject(PageState);
  private readonly visit = inject(PageVisit);
  private readonly pageExit = inject(PageExit);
  private readonly learningSession = inject(LearningSession);
  private readonly participantLog = inject(ParticipantLog);
  private readonly playbackControl = inject(PlaybackControl);
  private readonly progressService = inject(PageContentProgressService);
  private readonly pageContentNavigationService = inject(PageContentNavigationService);
  private readonly panelService = inject(PanelService);
  private readonly surveyService = inject(SurveyService);
  private readonly displayTimeService = inject(DisplayTimeService);
  private readonly gridBackgroundService = inject(GridBackgroundService);
  private readonly dateTimeProvider = inject(DateTimeProvider);
  private readonly userService = inject(UserService);
  private readonly policyHierarchyService = inject(PolicyHierarchyService);
  private readonly toastService = inject(ToastService);
  private readonly presence = inject(UserPresence);
  private readonly isDesktopShell = inject(DesktopShellService).isDesktopShell;
  private readonly destroyRef = inject(DestroyRef);

  /** In the order in which they are stored. */
  private today: readonly PanelContentDescriptor[] = [];
  /** From which the participant came to a learning unit. */
  private progressPanelId?: number;

  constructor() {
    const staysOpen = computed(() => !!this.state.panel()?.settings.disableRootGridRedirectTimeOut && !this.state.hasTasks());
    const newDay$ = this.dateTimeProvider.currentDate$.pipe(skip(1));
    // Pages may stand on a screen for days: nobody is to take yesterday's for today's.
    newDay$.pipe(takeUntilDestroyed()).subscribe(() => {
      if (!staysOpen() && !this.state.pages().every((page) => this.isShownToday(page))) void this.pageExit.leave();
    });
    // Those that are meant to stay give way to today's, and to what staff have made of them since.
    const { homeLeftStanding$ } = inject(ActivityService);
    toObservable(staysOpen)
      .pipe(
        switchMap((stays) => (stays ? merge(newDay$, homeLeftStanding$) : EMPTY)),
        switchMap(() => this.readAnew()),
        takeUntilDestroyed(),
      )
      .subscribe((panel) => {
        this.playbackControl.endPage();
        this.visit.end();
        this.visit.open();
        this.state.showAttachmentLinks.set(false);
        this.show(panel, undefined);
      });
  }

  private readAnew(): Observable<Panel> {
    const shown = this.state.panel();
    if (!shown) return EMPTY;
    const askedAt = Date.now();
    return defer(() => this.load(shown.id)).pipe(
      untilConnected(),
      filter(() => this.state.panel() === shown),
      filter(
        ({ pageContentDescriptors: stored, settings }) =>
          // In a browser it is the same person who comes back. While the network was away, somebody may have come and begun.
          (this.isDesktopShell && this.visit.hasAnswers && this.presence.latestInput <= askedAt) ||
          !deepEqual([settings, stored.filter((page) => this.isShownToday(page))], [shown.settings, this.today]),
      ),
      catchError((error: unknown) => {
        // Deleted meanwhile, or no longer for everybody.
        if (error instanceof HttpErrorResponse && [403, 404].includes(error.status)) void this.pageExit.leave();
        return EMPTY; // logged with the request
      }),
    );
  }

  open(panelId: number, history: HistoryState): void {
    this.progressService.reset();
    this.rememberOrigin(history);
    this.visit.open();
    this.progressPanelId = history.progressPanelId;
    this.load(panelId)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe({
        next: (panel) => this.show(panel, history.previewIndex),
        error: (error: unknown) => this.giveUp(error),
      });
  }

  private rememberOrigin({ previewIndex, editPanelId, calendarId, navigationDate, origin, gridId }: HistoryState): void {
    const service = this.pageContentNavigationService;
    service.reset();
    if (previewIndex !== undefined && editPanelId && editPanelId > 0) service.outEditor.set(editPanelId);
    service.calendarId.set(calendarId);
    service.navigationDate.set(navigationDate);
    service.origin.set(origin);
    this.state.gridId.set(gridId);
  }

  private load(panelId: number): Observable<Panel> {
    // Asked for beside the panel, whose answer then finds them on their way.
    this.panelService.getPageContentById(panelId).subscribe({ error: loggedWithRequest });
    return this.panelService.getById(panelId).pipe(
      switchMap((panel) => {
        const panel$ = this.panelService.updateWithPageContent(panel).pipe(switchMap((filled) => this.leaveOutMissingSurveys(filled)));
        return forkJoin([panel$, this.policyHierarchyService.mayOpenPanel(panel)]);
      }),
      map(([panel, mayOpen]) => {
        if (!mayOpen) throw new HttpErrorResponse({ status: 403, url: `panels/${panelId}` }); // as a service refuses
        return panel;
      }),
    );
  }

  private leaveOutMissingSurveys(panel: Panel): Observable<Panel> {
    const pages = panel.pageContentDescriptors;
    return this.surveyService.doSurveysExist(surveyIds(pages)).pipe(
      map((existing) => panel.withPageContentDescriptors(withoutMissingSurveys(pages, existing))),
      // Not to know is no reason to hide a survey, let alone the other pages.
      catchError(() => of(panel)),
    );
  }

  private show(panel: Panel, previewIndex: number | undefined): void {
    const { pageContentDescriptors: stored, settings } = panel;
    const shown = (this.today = stored.filter((page) => this.isShownToday(page)));
    if (shown.length === 0) {
      if (!this.isAhead(stored)) this.learningSession.open(panel.id, this.progressPanelId);
      this.toastService.info(
        'Keine Inhalte vorhanden',
        'Zum aktuellen Datum können keine Inhalte angezeigt werden. Sie wurden weitergeleitet',
        3000,
      );
      void this.pageExit.goOn(panel);
      return;
    }
    const isFromEditor = this.pageContentNavigationService.outEditor() !== undefined;
    const isJumping = previewIndex !== undefined && (isFromEditor || !!this.userService.jumpToActivePage());
    // The editor counts all pages. One that isn't shown today gives way to the next.
    const pagesBefore = isJumping ? stored.slice(0, previewIndex).filter((page) => shown.includes(page)).length : 0;
    // Learning paths name a page, too, but theirs is no preview: in an order of its own it stands elsewhere.
    const preview = isFromEditor ? previewIndex : undefined;
    const start = preview === undefined && settings.randomPageOrder ? 0 : Math.min(pagesBefore, shown.length - 1);
    const { pages, index } = orderPages(shown, start, settings, preview);
    this.state.show(panel.withPageContentDescriptors(pages), index, stored);
    this.state.enableBackToStart.set(isJumping && !this.state.hasTasks());
    void this.gridBackgroundService.applyFirstDesign(panel.parentGridId);

    this.progressService
      .load(pages)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe({ error: (error: unknown) => console.error('The pages are shown without their progress', error) });
    void this.playbackControl.startBackgroundAudio();
    if (this.isAhead(stored)) return;
    this.learningSession.open(panel.id, this.progressPanelId);
    if (settings.logActivity) this.participantLog.open(panel.id);
  }

  /**
   * Services judge what is asked today. Whoever looks ahead to another day may find other pages, but goes on learning with
   * those that are always there. A device that has just woken may still be at yesterday.
   */
  private isAhead(pages: readonly PanelContentDescriptor[]): boolean {
    const today = this.dateTimeProvider.createCurrentDate();
    return this.dateTimeProvider.currentDate > today && pages.some((page) => this.isShownToday(page) !== this.isShownToday(page, today));
  }

  private isShownToday({ displayTimeString }: PanelContentDescriptor, day = this.dateTimeProvider.currentDate): boolean {
    const displayTime = this.displayTimeService.createDisplayTimeData(displayTimeString);
    return this.displayTimeService.shouldBeDisplayed(displayTime, day);
  }

  private giveUp(error: unknown): void {
    console.error(error);
    showFailure(
      this.toastService,
      {
        summary: 'Tasteninhalt nicht verfügbar',
        detail: 'Der Tasteninhalt konnte nicht geladen werden. Sie wurden zur Ebene zurückgeleitet',
      },
      error,
    );
    void this.pageExit.leave();
  }
}
