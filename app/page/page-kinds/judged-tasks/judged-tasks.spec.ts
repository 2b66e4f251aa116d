/*
 * Runs JudgedTasks against stubbed page state, sounds and HTTP, with the records and judges of the
 * application. Each test fills `answers` with what the service gives for a path, opens pages
 * through `open`, and then judges, finishes, leaves or taps. What counts is what was sent, what
 * the records hold afterwards, and whether people are kept on the page. Both ways of a panel are
 * covered: results after each page, and results at the end.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Subject, defer, of, throwError } from 'rxjs';
import { ToastService } from '../../../core/dialogs/toast/toast.service';
import { AudioService } from '../../../core/media/sound/audio.service';
import { CoreHttpService } from '../../../core/platform/http/core-http.service';
import type { Point } from '../../../core/resources/tasks/guess-data';
import { MultipleChoiceAnswer, MultipleChoiceContent } from '../../../model/tasks/multiple-choice-content';
import { OrderingEntry, OrderingTaskContent } from '../../../model/tasks/ordering-task-content';
import { SpotTheErrorsTaskContent } from '../../../model/tasks/spot-the-errors-task-content';
import { aPage, aPanel } from '../../../testing/pages';
import { InactivityAdvance } from '../../player/inactivity-advance';
import { LearningSession } from '../../player/learning-session';
import { PageNews } from '../../player/page-news';
import { createPageRecords } from '../../player/page-records';
import { PageState } from '../../player/page-state';
import { ParticipantLog } from '../../player/participant-log';
import { JudgedTasks } from './judged-tasks';

const picture = { filePath: 'picture', style: { scaleType: 2, size: 100 } };
const choice = { multipleChoiceContent: new MultipleChoiceContent(false, [new MultipleChoiceAnswer(true, picture)], 1) };
/**
 * Its only answer has no picture, so there is nothing to choose and the task mustn't ask for a
 * choice.
 */
const emptyChoice = { multipleChoiceContent: new MultipleChoiceContent(false, [new MultipleChoiceAnswer(false)], 1) };
const order = { orderingTaskContent: new OrderingTaskContent([new OrderingEntry(4, 0)], 1) };
/**
 * Entry 4 stands in its place from the start, so finding it there doesn't show that somebody has
 * answered.
 */
const fixedOrder = {
  orderingTaskContent: new OrderingTaskContent([{ ...new OrderingEntry(4, 0), isFixedAtStart: true }, new OrderingEntry(5, 1)], 1),
};
/**
 * The list of errors is empty, yet one error is to be found: the count goes before the length of
 * the list, so a single box completes the task.
 */
const errors = { spotTheErrorsTaskContent: new SpotTheErrorsTaskContent([], 1, 1) };

describe('tasks that are judged', () => {
  const sent = vi.fn();
  const askForAnswer = vi.fn();
  const sound = vi.fn(async () => 'ended');
  const toast = vi.fn();
  // Plays the sound at once, which lets a test count sounds without the real announcements.
  const tellResult = vi.fn((_text: string, play: () => Promise<unknown>) => play());
  let tap$: Subject<Point>;
  /** By path; a number is the status of a refusal. */
  let answers: Record<string, unknown>;

  /** Opens pages with one task each; the first is shown. */
  function open(contents: Parameters<typeof aPage>[0], { isAtOnce = true, canEdit = false } = {}) {
    const pages = (contents ?? []).map((content) => aPage([content]));
    const records = pages.map((page) => createPageRecords(page, isAtOnce));
    tap$ = new Subject();
    // The answer is looked up on subscription and not when the request is built, so each new try
    // is recorded and sees the current `answers`. A path without an entry succeeds with undefined.
    const send = (path: string, body: unknown) =>
      defer(() => {
        sent(path, body);
        const answer = answers[path];
        return typeof answer === 'number' ? throwError(() => new HttpErrorResponse({ status: answer })) : of(answer);
      });
    const useValue = (provide: unknown, value: object) => ({ provide, useValue: value });
    TestBed.configureTestingModule({
      providers: [
        JudgedTasks,
        useValue(PageState, {
          records: () => records,
          currentIndex: () => 0,
          page: () => pages[0],
          pages: () => pages,
          panel: () => aPanel(pages, { showEachResultImmediately: isAtOnce }),
          canEdit: () => canEdit,
          spotTheErrorsTaskGuess: tap$,
        }),
        useValue(LearningSession, { count: (answers$: unknown) => answers$ }),
        useValue(ParticipantLog, { panelLogId: async () => 5 }),
        useValue(PageNews, { tellResult, askForAnswer }),
        useValue(InactivityAdvance, { arm: () => undefined }),
        useValue(ToastService, { error: toast }),
        useValue(CoreHttpService, { postData: send, putData: send }),
        useValue(AudioService, {
          playAudioForMultipleChoiceGuess: sound,
          playAudioForSpotTheErrorsGuess: sound,
          playCorrectTestAnswerAudio: sound,
          playWrongTestAnswerAudio: sound,
        }),
      ],
    });
    // The constructor subscribes to the taps, and a Subject doesn't replay: a tap counts only
    // after this.
    return { tasks: TestBed.inject(JudgedTasks), records };
  }

  beforeEach(() => {
    // Clears the recorded calls but keeps the implementations, so `sound` still resolves to
    // 'ended'.
    vi.clearAllMocks();
    vi.spyOn(console, 'error').mockReturnValue();
    answers = {};
  });

  it.each([
    { who: 'participants stay', options: {}, content: choice, isKept: true, reminders: 1 },
    { who: 'those who make pages pass by', options: { canEdit: true }, content: choice, isKept: false, reminders: 0 },
    { who: 'nobody is kept by results that come at the end', options: { isAtOnce: false }, content: choice, isKept: false, reminders: 0 },
  ])('ask for the missing answer: $who', async ({ options, content, isKept, reminders }) => {
    const { tasks } = open([content], options);
    expect(await tasks.judge()).toBe(isKept);
    // Nothing is sent in any of the three cases: the first two stop at the missing answer, the
    // third before a task is even looked at.
    expect([askForAnswer.mock.calls.length, sent.mock.calls.length]).toEqual([reminders, 0]);
  });

  it('ask for no answer that cannot be given', async () => {
    answers['multiple-choice/guesses'] = [];
    const { tasks, records } = open([emptyChoice]);
    // The empty list from the service counts as a result. It is told and holds the page once; the
    // second call finds the task solved and lets people pass.
    expect(await tasks.judge()).toBe(true);
    expect(records[0].multipleChoiceData?.correctAnswers).toEqual([]);
    expect(await tasks.judge()).toBe(false);
  });

  it('hold people once when the service is away, and are judged at the end', async () => {
    answers = { 'multiple-choice/guesses': 500, 'multiple-choice/guesses/multiple': [[0]] };
    const { tasks, records } = open([choice, order]);
    records[0].multipleChoiceData!.selectedAnswers = [0];
    // The first 500 is remembered for this record and thrown on. The second try is sent too and
    // fails the same way, but is only logged, and judge() gives false.
    await expect(tasks.judge()).rejects.toThrow();
    expect(await tasks.judge()).toBe(false);

    // Judging at the end uses other paths than judging a single page, so the choice gets its
    // result although its single path still answers 500.
    answers['ordering-task/guesses/multiple'] = [[4]];
    await tasks.finish();
    expect(records[0].multipleChoiceData?.correctAnswers).toEqual([0]);
    expect(records[1].orderingTaskData?.correctOrder).toEqual([4]);
    sent.mockClear();
    // Both records are solved by now, so each kind is skipped and no request goes out.
    await tasks.finish();
    expect(sent).not.toHaveBeenCalled();
  });

  it('are sent at the end, whatever is wrong with one of them', async () => {
    answers = { 'multiple-choice/guesses/multiple': 404, 'ordering-task/guesses/multiple': [[4]] };
    const { tasks, records } = open([choice, order], { isAtOnce: false });
    // The 404 is collected while the ordering task is still sent, and is thrown only after both
    // are through. That is why the order has its result although finish() rejects.
    await expect(tasks.finish()).rejects.toThrow();
    expect(records[1].orderingTaskData?.correctOrder).toEqual([4]);
    await tasks.finish(); // people get on
  });

  it.each([
    { who: 'has answered and seen the last page', selectedAnswers: [0], hasFinished: true, sends: ['multiple-choice/guesses/multiple'] },
    { who: 'has only looked', selectedAnswers: [], hasFinished: true, sends: [] },
    { who: 'has broken off', selectedAnswers: [0], hasFinished: false, sends: [] },
  ])('send what was answered when somebody leaves who $who', async ({ selectedAnswers, hasFinished, sends }) => {
    answers = { 'multiple-choice/guesses/multiple': [[0]] };
    // The last page has no task at all and must not disturb the sending.
    const { tasks, records } = open([choice, fixedOrder, {}], { isAtOnce: false });
    records[0].multipleChoiceData!.selectedAnswers = selectedAnswers;
    // Only the fixed entry is in place, so this page counts as merely looked at. In the first case
    // the choice is therefore sent without the order.
    records[1].orderingTaskData!.guessedOrder = [4, '']; // as its display leaves it
    tasks.leave(hasFinished);
    // leave() returns no promise. A timer lets the chain of resolved promises behind it run
    // through before the calls are counted.
    await new Promise((resolve) => setTimeout(resolve));
    expect(sent.mock.calls.map(([path]) => path)).toEqual(sends);
  });

  it('judge each touch on a picture, and end with the last error', async () => {
    const box = { order: 0, location: { x: 1, y: 1, width: 9, height: 9 }, playWithPreviousSimultaneously: false, playAfterDelay: 0 };
    // The touch brings the one box that was missing, 1 of 1, which sets off the finishing request.
    // That gives the same box again, and it must not be counted twice.
    answers = { 'spot-the-errors-task/guesses/continuous': [box], 'spot-the-errors-task/guesses/finish': [box] };
    const { records } = open([errors]);
    tap$.next({ x: 5, y: 5 });
    await vi.waitFor(() => expect(records[0].spotTheErrorsTaskData?.finished).toBe(true));
    expect(records[0].spotTheErrorsTaskData?.errorBoxes).toHaveLength(1);
    // The touch has its sound; finishing the task adds none.
    expect(sound).toHaveBeenCalledTimes(1);
  });

  it('take back a touch that the service refuses, so that nobody waits for its result', async () => {
    answers = { 'spot-the-errors-task/guesses/continuous': 500 };
    const { records } = open([errors]);
    const point = { x: 5, y: 5 };
    // The record and the tap share one object, because a refused touch is removed by identity.
    // Another point with the same coordinates would stay.
    records[0].spotTheErrorsTaskData!.guessedPositions = [point];
    tap$.next(point);
    await vi.waitFor(() => expect(records[0].spotTheErrorsTaskData?.guessedPositions).toEqual([]));
  });
});
