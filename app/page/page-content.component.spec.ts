/*
 * Opens panels in `PageContentComponent` with faked services and a display that plays nothing, and
 * checks how pages are turned, timed, judged, logged and left. `open` builds the component and
 * returns handles with which a test presses buttons, reports playback and reads what is shown. The
 * clock is fake, so time only passes through `pass`, `press` or a direct advance of the timers.
 * The mocks are shared between the tests and have their calls cleared before each; voice commands
 * and volume are made anew by `open`.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, Router, convertToParamMap } from '@angular/router';
import { BehaviorSubject, EMPTY, NEVER, type Observable, Subject, defer, isObservable, of, throwError } from 'rxjs';
import { IframePlaybackService } from '../audio/iframe-playback.service';
import { AccessibilityService } from '../core/session/accessibility/accessibility.service';
import { ActivityService } from '../core/session/activity/activity.service';
import { type HistoryState, HistoryStateService } from '../core/navigation/history-state.service';
import { NavigationService } from '../core/navigation/navigation.service';
import { PanelService } from '../core/boards/panel.service';
import { DateTimeProvider } from '../core/platform/date-time/date-time-provider';
import { LearningProgressService } from '../core/resources/learning-paths/learning-progress.service';
import { FileInfoService } from '../core/media/files/file-info.service';
import { AudioService } from '../core/media/sound/audio.service';
import { BackgroundAudioService } from '../core/media/sound/background-audio.service';
import { VolumeService } from '../core/media/sound/volume.service';
import { PageInteractionService } from '../core/resources/tasks/page-interaction.service';
import { ToastService } from '../core/dialogs/toast/toast.service';
import { UserService } from '../core/session/current-user/user.service';
import { PolicyHierarchyService } from '../core/session/rights/policy-hierarchy.service';
import { GamepadService } from '../interaction/gamepad.service';
import { SpeakingService } from '../interaction/voice/speaking.service';
import { VoiceCommand } from '../interaction/voice/voice-command';
import { Attachment } from '../model/board/attachment';
import type { Panel } from '../model/board/panel';
import { AudioStatus } from '../model/options/audio-status';
import type { CompositionContent } from '../model/contents/composition-content';
import { OrderingTaskContent } from '../model/tasks/ordering-task-content';
import { fakeServices } from '../testing/core-service';
import { aPage, aPanel } from '../testing/pages';
import { ContentDisplayComponent } from '../content-display/content-display.component';
import { TextFitting } from '../content-display/text-fitting';
import { PageContentComponent } from './page-content.component';
import type { PageKind } from './page-kinds/page-kind';
import { PAGE_KINDS } from './page-kinds/page-kinds';
import { PanelLogService } from './panel-log.service';
import { PageContentProgressService } from './player/page-content-progress.service';

/** Says which page it was given. Tests report what it plays. */
@Component({
  selector: 'frontend-content-display',
  template: 'Seite {{ contentDescriptor()?.order }}',
  providers: [{ provide: ContentDisplayComponent, useExisting: FakeDisplayComponent }],
})
class FakeDisplayComponent extends ContentDisplayComponent {
  /** Nothing is played, and no text has to fit. */
  override readonly ngOnChanges = () => undefined;
  /**
   * While this is true, the display reports nothing to show, like a page whose contents are still
   * on their way.
   */
  readonly isLoading = signal(false);
  /**
   * The empty entry in front makes even a page without contents look loaded, unless a test sets
   * `isLoading`.
   */
  override displaysIn(content: CompositionContent) {
    return this.isLoading() ? [] : [{}, ...super.displaysIn(content)];
  }
}

describe('a panel with pages', () => {
  const went = vi.fn();
  const toast = vi.fn();
  const progress = { createSession: vi.fn(), completeSession: vi.fn(), viewPage: vi.fn(), countFor: () => of };
  const log = { createLog: vi.fn(), setEndedStatus: vi.fn(), setCanceledStatus: vi.fn() };
  const postPageInteractions = vi.fn();
  const loginEnds$ = new Subject<void>();
  // Set by `open`, so a test can use these two only after it.
  let voiceCommand$: Subject<VoiceCommand>;
  let volume: { baseVolume: number; setStartVolume(): void };

  const useValue = (provide: unknown, value: object) => ({ provide, useValue: value });

  /** Opens the pages and gives people something to do with them. */
  async function open(
    panel: Panel | Error | Observable<Panel>,
    { history = {}, kind = {} }: { history?: HistoryState; kind?: PageKind } = {},
  ) {
    voiceCommand$ = new Subject();
    volume = { baseVolume: 74, setStartVolume: () => undefined };
    // Has to happen before the component is first created. The kind from the test is the only one
    // provided, so a test decides alone what a page's task answers.
    TestBed.overrideComponent(PageContentComponent, {
      remove: { imports: [ContentDisplayComponent] },
      add: { imports: [FakeDisplayComponent], providers: [{ provide: PAGE_KINDS, useValue: [kind] }] },
    });
    // Templates that lie in files of their own must be loaded before `createComponent`.
    await TestBed.compileComponents();
    fakeServices([
      useValue(ActivatedRoute, { snapshot: { paramMap: convertToParamMap({ panelId: '7' }) } }),
      useValue(HistoryStateService, { getHistoryState: () => of(history) }),
      useValue(PanelService, {
        // An error makes the loading fail, an observable lets the test choose the moment at which
        // the panel arrives, and a plain panel is there at once.
        getById: () => (panel instanceof Error ? throwError(() => panel) : isObservable(panel) ? panel : of(panel)),
        getPageContentById: () => EMPTY,
        updateWithPageContent: of,
      }),
      useValue(NavigationService, {
        // Board 3 is where people come from: tests expect to end there unless the panel names
        // another board.
        getNavigationPath: () => [3],
        navigateToGrid: async (id: number) => went(id),
      }),
      useValue(UserService, { getRoles: async () => [], jumpToActivePage: () => true, loginEnds$ }),
      useValue(PolicyHierarchyService, { mayOpenPanel: async () => true }),
      useValue(AccessibilityService, {
        isActive$: new BehaviorSubject(false),
        getIsActive: () => false,
        startAccessibilityDisableTimer: () => undefined,
        wheelchairMode: signal(false),
      }),
      useValue(ActivityService, {
        getUserActivity: () => new BehaviorSubject(Date.now()),
        // No redirect for inactivity interferes, however far a test moves the clock.
        getRemaingSecondsRootGridRedirectTimer$: () => NEVER,
        startRootGridRedirectTimeoutTimer: async () => undefined,
        stopRootGridRedirectTimeoutTimer: () => undefined,
      }),
      useValue(BackgroundAudioService, {
        play: () => undefined,
        pause: () => undefined,
        clearRemainingBackgroundAudio: () => undefined,
      }),
      useValue(IframePlaybackService, { contentInitialized$: NEVER, startedByHand$: NEVER, hasPlayableIframes: false }),
      useValue(GamepadService, { getNavigationInput$: () => NEVER }),
      useValue(SpeakingService, { voiceCommand$, displayText$: NEVER, currentMessage$: NEVER }),
      useValue(AudioService, { currentAudioStatus$: new BehaviorSubject(AudioStatus.STOPPED) }),
      useValue(TextFitting, { forget: () => undefined }),
      useValue(VolumeService, volume),
      useValue(ToastService, { error: toast, info: toast }),
      useValue(LearningProgressService, progress),
      useValue(PanelLogService, log),
      useValue(FileInfoService, { getDocumentInfo: async () => ({}) }),
      useValue(PageInteractionService, { postPageInteractions }),
    ]);
    const fixture = TestBed.createComponent(PageContentComponent);
    const element: HTMLElement = fixture.nativeElement;
    // The first change detection lets the component react to what the test has just done, so that
    // its timers are set before the clock moves; the second brings what happened meanwhile into
    // the DOM.
    const pass = async (milliseconds: number) => {
      fixture.detectChanges();
      await vi.advanceTimersByTimeAsync(milliseconds);
      fixture.detectChanges();
    };
    const button = (name: string) => element.querySelector<HTMLButtonElement>(`button[aria-label="${name}"]`);
    // Looked up anew on each call, since turning a page may replace the display. Undefined while
    // none is shown.
    const display = () =>
      fixture.debugElement.query(({ name }) => name === 'frontend-content-display')?.componentInstance as FakeDisplayComponent;
    // Even a wait of 0 settles pending promises and due timers. The second round is for what only
    // starts once the first has been rendered.
    await pass(0);
    await pass(0);
    return {
      pass,
      button,
      display,
      close: () => fixture.destroy(),
      // The 300 ms after the click count towards the times in the tests. A button that isn't there
      // is passed over without an error, so the expectation afterwards has to notice it.
      press: async (name: string) => {
        button(name)?.click();
        await pass(300);
      },
      /** The page has been heard. */
      fallSilent: () => {
        display().playbackStatus.emit(AudioStatus.PLAYING);
        display().playbackStatus.emit(AudioStatus.STOPPED);
      },
      // Where no `.page` is shown, the text of the whole `.stage` is read instead.
      shown: () => (element.querySelector('.page') ?? element.querySelector('.stage'))?.textContent?.trim(),
    };
  }

  // The fake display prints `order`, so a page made with 2 is read as "Seite 2".
  const pageAt = (order: number, options?: Parameters<typeof aPage>[1], contents?: Parameters<typeof aPage>[0]) =>
    Object.assign(aPage(contents, options), { order });
  const threePages = (options?: Parameters<typeof aPage>[1]) => [1, 2, 3].map((order) => pageAt(order, options));
  // A page with this content has something to judge, so that results follow after the last page.
  const task = { orderingTaskContent: new OrderingTaskContent([], 1) };

  beforeEach(() => {
    vi.useFakeTimers();
    // Forgets the calls. Return values that single tests replace are set again below, or they
    // would leak into the next test.
    vi.clearAllMocks();
    vi.spyOn(console, 'error').mockReturnValue();
    progress.createSession.mockReturnValue(of(undefined));
    progress.completeSession.mockReturnValue(of(undefined));
    progress.viewPage.mockReturnValue(of(undefined));
    // The protocol's id, 5, is what later expectations look for when answers are posted and the
    // protocol is ended.
    log.createLog.mockReturnValue(of({ id: 5, totalPoints: 0 }));
    log.setEndedStatus.mockReturnValue(of(undefined));
    log.setCanceledStatus.mockReturnValue(of(undefined));
    postPageInteractions.mockReturnValue(of(undefined));
  });

  it('is turned page by page, also by hands that touch twice', async () => {
    const { button, pass, shown } = await open(aPanel(threePages()));
    const touchTwice = async (name: string) => {
      // The second touch comes 200 ms after the first and must not turn another page; the 1000 ms
      // after it keep the next pair apart from this one.
      for (const time of [200, 1000]) {
        // Sends what a finger causes, a `pointerdown` and then a click with a count of 1; a plain
        // `click()` has no `pointerdown`.
        button(name)?.dispatchEvent(new MouseEvent('pointerdown', { bubbles: true }));
        button(name)?.dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 1 }));
        await pass(time);
      }
    };
    expect(button('Vorherige Seite')?.getAttribute('aria-disabled')).toBe('true');
    await touchTwice('Nächste Seite');
    expect(shown()).toBe('Seite 2');
    // With gestures, two taps mean "play" wherever they are.
    Object.assign(TestBed.inject(AccessibilityService), { isGestureControlled: true });
    await touchTwice('Nächste Seite');
    await touchTwice('Wiedergabe beenden');
    // Neither pair of taps did anything: the page is still the second, and nobody was led away.
    expect([shown(), went.mock.calls]).toEqual(['Seite 2', []]);
    // A single tap still works with gestures.
    button('Vorherige Seite')?.dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 1 }));
    await pass(300);
    expect(shown()).toBe('Seite 1');
  });

  it('leads back to the board after the last page, and on to the board behind it', async () => {
    for (const [navigationGridId, target] of [
      [undefined, 3],
      [9, 9],
    ]) {
      // The loop opens two panels within one test, and TestBed can't be set up again before it is
      // reset.
      TestBed.resetTestingModule();
      const { press } = await open(aPanel([pageAt(1)], {}, { navigationGridId }));
      await press('Nächste Seite');
      expect(went.mock.calls[0]).toEqual([target]);
      // Otherwise `calls[0]` would still be the target of the first round.
      went.mockClear();
    }
  });

  it.each([
    ['counts also for people who look ahead to another day', {}, 1],
    ['counts for nobody who looks ahead where another is asked today: services judge that one', { displayTime: 'AFTER:2098-01-01' }, 0],
  ])('%s', async (_, options, times) => {
    // The panel is opened as if it were 2099. The page without a display time would be shown today
    // as well, so it counts; the one for after 2098 is shown then but not today, so nothing is
    // logged.
    const day = vi.spyOn(DateTimeProvider.prototype, 'currentDate', 'get').mockReturnValue(new Date(2099, 0, 1));
    await open(aPanel([pageAt(1, options, [task])], { logActivity: true }));
    // Restored before the expectations, so that a failing one doesn't leave the wrong day to other
    // tests.
    day.mockRestore();
    expect(log.createLog).toHaveBeenCalledTimes(times);
    expect(progress.createSession).toHaveBeenCalledTimes(times);
  });

  it('runs as a slide show, whatever is touched meanwhile', async () => {
    const { fallSilent, pass, press, shown } = await open(aPanel(threePages(), { pageInterval: 5 }));
    // The five seconds start when the page has fallen silent. The click after 4.9 seconds must not
    // start them anew, so the page turns within the next 0.2.
    fallSilent();
    await pass(4900);
    document.body.click();
    await pass(200);
    expect(shown()).toBe('Seite 2');
    fallSilent();
    await press('Pausieren');
    await pass(20_000);
    expect(shown()).toBe('Seite 2');
    // The page gets its whole time again: the 300 ms of the press and 4600 ms make 4.9 seconds,
    // still too few, and 200 ms more are enough.
    await press('Abspielen');
    await pass(4600);
    expect(shown()).toBe('Seite 2');
    await pass(200);
    expect(shown()).toBe('Seite 3');
    // A display that never says that it has finished holds nobody up.
    await pass(36_000);
    expect(went).toHaveBeenCalledWith(3);
  });

  it.each([
    { what: 'has touched a website, and may have gone', content: { webContents: [{}] }, turnsAfter: 1 },
    { what: 'has begun with a survey, and may be thinking', content: { surveyContent: {} }, turnsAfter: 10 },
  ])('goes on as a slide show some minutes after somebody $what', async ({ content, turnsAfter }) => {
    const { fallSilent, pass, shown } = await open(aPanel([pageAt(1, {}, [content as never]), pageAt(2)], { pageInterval: 5 }));
    fallSilent();
    await pass(1000);
    document.body.click();
    // Makes 54 seconds since the touch for a website, or 9 minutes 54 for a survey: the interval
    // of five seconds is long over, but the page has to stay. Twelve seconds later the wait is
    // over and the page turns.
    await pass(turnsAfter * 60_000 - 6000);
    expect(shown()).toBe('Seite 1');
    await pass(12_000);
    expect(shown()).toBe('Seite 2');
  });

  it('gives each page its own time, and the results as much as people want, when somebody goes on before the end', async () => {
    const { display, pass, press, shown } = await open(aPanel([pageAt(1, {}, [task]), pageAt(2), pageAt(3)], { pageInterval: 2 }));
    // Imitates a film that plays until it is told to stop. It answers a microtask later, so that
    // its status doesn't arrive while the command is still being handed out.
    const playLong = () => {
      const { contentController$, playbackStatus } = display();
      contentController$()?.subscribe((command) => command === 'stop' && queueMicrotask(() => playbackStatus.emit(AudioStatus.STOPPED)));
      playbackStatus.emit(AudioStatus.PLAYING);
    };
    await press('Nächste Seite');
    playLong();
    // Stops the film of page 2 and goes on to page 3. The late STOPPED of the old film must not
    // start the two seconds of the new page, which hasn't reported anything yet.
    await press('Nächste Seite');
    await pass(2500); // its film is still on its way
    expect(shown()).toBe('Seite 3');
    playLong();
    // Leads from the last page to the results of the task on page 1. They have no time of their
    // own, so 2.5 seconds later nobody has been led back to the board.
    await press('Nächste Seite');
    await pass(2500);
    expect(went).not.toHaveBeenCalled();
  });

  it('waits for the film of an exercise, and stops it when somebody goes on', async () => {
    const playbackStatus = signal(AudioStatus.PAUSED);
    const toggle = vi.fn();
    // A kind can bring a player of its own, whose status holds up the page just like that of the
    // display.
    const kind = { player: signal({ playbackStatus, toggle }) };
    const { fallSilent, pass, press, shown } = await open(aPanel(threePages(), { pageInterval: 10 }), { kind });
    fallSilent();
    await pass(5000);
    // Five of the ten seconds are gone when the film starts. Its minute doesn't count, and the
    // page turns within ten seconds of its end.
    playbackStatus.set(AudioStatus.PLAYING);
    await pass(60_000);
    expect(shown()).toBe('Seite 1');
    playbackStatus.set(AudioStatus.STOPPED);
    await pass(10_000);
    expect(shown()).toBe('Seite 2');
    // The film ended by itself, so there was nothing to stop; only going on while it plays calls
    // `toggle`.
    expect(toggle).not.toHaveBeenCalled();
    playbackStatus.set(AudioStatus.PLAYING);
    await pass(1000);
    await press('Nächste Seite');
    expect(toggle).toHaveBeenCalledOnce();
  });

  it('keeps a question that nobody has seen yet', async () => {
    const { display, pass, press, shown } = await open(aPanel([pageAt(1, {}, [task]), pageAt(2)]));
    // With nothing reported by the display, the press must not skip the task. Once it has loaded
    // and a moment has passed, the same press goes on.
    display().isLoading.set(true);
    await press('Nächste Seite');
    expect(shown()).toBe('Seite 1');
    display().isLoading.set(false);
    await pass(400);
    await press('Nächste Seite');
    expect(shown()).toBe('Seite 2');
  });

  it('shows results and documents at the end, and the way back through them', async () => {
    const panel = aPanel([pageAt(1), pageAt(2, {}, [task])]);
    panel.attachments.push(new Attachment(1, 'plan', true));
    const { pass, press, shown } = await open(panel);
    // The way leads from page 1 over page 2 and the results to the documents, one step for each
    // press, and back in the same steps.
    await press('Nächste Seite');
    await press('Nächste Seite');
    expect(shown()).not.toContain('Seite');
    await press('Nächste Seite');
    expect(shown()).toContain('Anhänge');
    await press('Vorherige Seite');
    expect(shown()).not.toContain('Anhänge');
    await press('Vorherige Seite');
    expect(shown()).toBe('Seite 2');
    await press('Nächste Seite');
    await press('Nächste Seite');
    await pass(0); // nobody gets past documents that are still loading
    await press('Nächste Seite');
    expect(went).toHaveBeenCalledWith(3);
  });

  it('keeps the page while its task is judged, and when the answer cannot be sent', async () => {
    // The three answers in turn: true keeps the page, a failure keeps it and shows a message,
    // false lets people go on.
    const judge = vi.fn().mockResolvedValueOnce(true).mockRejectedValueOnce(new Error('offline')).mockResolvedValue(false);
    const { press, shown } = await open(aPanel(threePages()), { kind: { judge } });
    await press('Nächste Seite');
    expect([shown(), toast.mock.calls.length]).toEqual(['Seite 1', 0]);
    await press('Nächste Seite');
    // The messages are counted over the whole test: none after the first press, one after the
    // failure.
    expect([shown(), toast.mock.calls.length]).toEqual(['Seite 1', 1]);
    await press('Nächste Seite');
    expect(shown()).toBe('Seite 2');
  });

  it('waits for people who pressed again and again while a slow service answered', async () => {
    const judge = () => new Promise<boolean>((resolve) => setTimeout(() => resolve(false), 3000));
    const { pass, press, shown } = await open(aPanel(threePages()), { kind: { judge } });
    // Twelve presses take 3.6 seconds, so the answer to the first comes between them, after 3. The
    // page turns once; the presses after that must not turn it again, for which the 3.5 seconds
    // that follow would be long enough.
    for (let presses = 0; presses < 12; presses++) await press('Nächste Seite');
    await pass(3500);
    expect(shown()).toBe('Seite 2');
  });

  // With two pages the late answer could turn the page, with one it could lead to board 9. Neither
  // may happen.
  it.each([[[pageAt(1), pageAt(2)]], [[pageAt(1)]]])('leads nowhere when the answer comes after people have left', async (pages) => {
    let answer!: (isKept: boolean) => void;
    const judge = () => new Promise<boolean>((resolve) => (answer = resolve));
    const { press, close } = await open(aPanel(pages, {}, { navigationGridId: 9 }), { kind: { judge } });
    await press('Nächste Seite');
    close();
    answer(false);
    // Moves the clock directly, since `pass` would run change detection on a destroyed fixture.
    await vi.advanceTimersByTimeAsync(1000);
    expect([TestBed.inject(PageContentProgressService).currentPageIndex(), went.mock.calls]).toEqual([0, []]);
  });

  it('says so when nothing is shown today, or nothing can be had', async () => {
    // The only page ended in 2020, so none is left to show, and people are led on to the board
    // that the panel names.
    await open(aPanel([pageAt(1, { displayTime: 'UNTIL:2020-01-01' })], {}, { navigationGridId: 9 }));
    expect([toast.mock.calls[0][0], went.mock.calls[0]]).toEqual(['Keine Inhalte vorhanden', [9]]);
    vi.clearAllMocks();
    TestBed.resetTestingModule();
    await open(new Error('offline'));
    await vi.advanceTimersByTimeAsync(0);
    // Without a panel no other target is known, so the way leads back to board 3.
    expect([toast.mock.calls[0][0], went.mock.calls[0]]).toEqual(['Tasteninhalt nicht verfügbar', [3]]);
  });

  it('waits for its pages when somebody already wants the next one', async () => {
    const panel$ = new Subject<Panel>();
    const { press, pass, shown } = await open(panel$);
    // Pressed while there are no pages yet. This must neither leave the panel nor be made up for
    // later, so the first page is shown.
    await press('Nächste Seite');
    panel$.next(aPanel(threePages()));
    panel$.complete();
    await pass(0);
    await pass(0);
    expect([shown(), went.mock.calls]).toEqual(['Seite 1', []]);
  });

  it('starts a preview at the page that the editor shows', async () => {
    const pages = [pageAt(1), pageAt(2, { displayTime: 'UNTIL:2020-01-01' }), pageAt(3), pageAt(4)];
    // The index counts from 0 over all pages, including the hidden second one, and so means page
    // 3. Counted among the pages shown today it would be page 4.
    const { press, shown, button } = await open(aPanel(pages), { history: { previewIndex: 2, editPanelId: 7 } });
    expect(shown()).toBe('Seite 3');
    await press('Zur ersten Seite');
    expect(shown()).toBe('Seite 1');
    expect(button('Zur ersten Seite')?.getAttribute('aria-disabled')).toBe('true');
  });

  it('opens and closes without its learning session', async () => {
    // The session is never answered. The pages must open all the same, and without a session no
    // viewed page is reported.
    progress.createSession.mockReturnValue(NEVER);
    const { press, shown } = await open(aPanel(threePages()));
    expect(shown()).toBe('Seite 1');
    await press('Wiedergabe beenden');
    // A second press while the panel is already closing must not lead away twice.
    await press('Wiedergabe beenden');
    await vi.advanceTimersByTimeAsync(1000);
    expect(went).toHaveBeenCalledExactlyOnceWith(3);
    expect(progress.viewPage).not.toHaveBeenCalled();
  });

  it.each([
    { way: 'by its button', leave: ({ press }) => press('Wiedergabe beenden') },
    { way: 'to another screen', leave: () => TestBed.inject(Router).navigateByUrl('/') },
    { way: 'since somebody else logs in', leave: async () => loginEnds$.next() },
  ] satisfies { way: string; leave: (pages: Awaited<ReturnType<typeof open>>) => Promise<unknown> }[])(
    'is left once, $way, and tells whether somebody had seen the last page',
    async ({ leave }) => {
      // The expectation inside `leave` checks the order: a kind has to finish its work before the
      // learning session is completed.
      const kind = { open: vi.fn(), leave: vi.fn(() => expect(progress.completeSession).not.toHaveBeenCalled()) };
      const pages = await open(aPanel(threePages().slice(1)), { kind });
      await pages.press('Nächste Seite');
      // People leave from the first of the two pages, but have seen the last one before; that is
      // why `leave` is to be given true.
      await pages.press('Vorherige Seite');
      expect(kind.leave).not.toHaveBeenCalled();
      await leave(pages);
      // Destroying the component after it has been left must not call `leave` a second time.
      pages.close();
      expect([kind.open.mock.calls, kind.leave.mock.calls]).toEqual([[[]], [[true]]]);
    },
  );

  const boxes = {
    boxedAudioContents: [],
    boxedPictureContents: [],
    boxedVideoContents: [],
    boxedWebVideoContents: [],
    inputboxContents: [],
  };
  const pictureWith = (id: number) => ({ pictureWithSubContents: [{ ...boxes, checkboxContents: [{ id }] }] }) as never;

  it.each([0, 500])('keeps what was ticked until it has a protocol, with the picture on which it was ticked (%s)', async (status) => {
    const answers = [throwError(() => new HttpErrorResponse({ status })), of({ id: 5, totalPoints: 0 })];
    // `defer` takes the next answer at each subscription, so a repeated attempt counts even if it
    // subscribes to the same observable again: first the failure, then the protocol.
    log.createLog.mockReturnValue(defer(() => answers.shift() ?? EMPTY));
    const { close, display } = await open(aPanel([pageAt(1, {}, [pictureWith(4), pictureWith(6)])], { logActivity: true }));
    // Ticked in the opposite order to the pictures, so that the result can't be right just by
    // following the order of the ticks.
    const ticks = [6, 4].map((checkboxId) => ({ checkboxId, checked: true }));
    display()
      .pageInteractionData()
      ?.checkboxInteractions.push(...ticks);
    close();
    // Leaves time for another attempt after people have gone.
    await vi.advanceTimersByTimeAsync(10_000);
    // Content 1 holds checkbox 4 and content 2 checkbox 6, so they get `ticks[1]` and `ticks[0]`.
    const interactions = [1, 2].map((contentId) => ({ contentId, checkboxInteractions: [ticks[2 - contentId]], inputboxInteractions: [] }));
    expect(postPageInteractions).toHaveBeenCalledExactlyOnceWith(interactions, 5);
    expect(log.setEndedStatus).toHaveBeenCalledWith(5);
  });

  it('tells nobody of lost answers who has ticked nothing, and opens no protocol for him once he has gone', async () => {
    log.createLog.mockReturnValue(throwError(() => new HttpErrorResponse({ status: 500 })));
    const { close } = await open(aPanel([pageAt(1, {}, [pictureWith(4)])], { logActivity: true }));
    close();
    await vi.advanceTimersByTimeAsync(10_000);
    // One attempt was made on opening. With nothing ticked there is nothing to save, so neither a
    // second attempt nor a message follows.
    expect([log.createLog.mock.calls.length, toast.mock.calls]).toEqual([1, []]);
  });

  it('goes on by itself when a survey has taken the step', async () => {
    const { fallSilent, pass, shown, display } = await open(aPanel(threePages(), { pageInterval: 5 }));
    // The survey takes the first step itself, so the page stays and its five seconds run once
    // more; it declines the second, and the page turns.
    const next = vi.fn().mockReturnValueOnce(true).mockReturnValue(false);
    display().displays.set([{ content: display().cells()[0].content, display: { steps: { next } as never } }]);
    fallSilent();
    await pass(5100);
    expect([next.mock.calls.length, shown()]).toEqual([1, 'Seite 1']);
    await pass(5100);
    expect([next.mock.calls.length, shown()]).toEqual([2, 'Seite 2']);
  });

  it('does what people say, and nothing when it is done already', async () => {
    const sound = { audioContents: [{ file: 'a', volume: 1, startsAt: 0 }] };
    const { display } = await open(aPanel([pageAt(1, {}, [sound])]));
    const commands: string[] = [];
    display()
      .contentController$()
      ?.subscribe((command) => commands.push(command));
    // The status goes first, since the same command does different things depending on what is
    // playing.
    const say = (command: VoiceCommand, status: AudioStatus) => {
      display().playbackStatus.emit(status);
      voiceCommand$.next(command);
    };
    // Pausing what has stopped and starting what already plays send no command.
    say(VoiceCommand.VideoPause, AudioStatus.STOPPED);
    say(VoiceCommand.VideoStart, AudioStatus.PLAYING);
    expect(commands).toEqual([]);
    // "Stop" only pauses, so that a later start resumes at the same place.
    say(VoiceCommand.Stop, AudioStatus.PLAYING);
    say(VoiceCommand.VideoStart, AudioStatus.PAUSED);
    expect(commands).toEqual(['pause', 'resume']);
    say(VoiceCommand.VolumeUp, AudioStatus.PLAYING);
    // `open` sets the base volume to 74; one spoken step leads to 80.
    expect(volume.baseVolume).toBe(80);
  });
});
