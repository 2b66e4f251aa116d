/*
 * Checks how the guess services send answers and write solutions back into the records they were
 * given. One spy stands in for sending and its return value plays the server, so a test can change
 * the answer, or make it fail, between two calls. Most expectations look at the record after the
 * call, because that is where the displays find the result. The picture tasks need the most cases,
 * as touches and the end of a task can be answered in either order.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, of, throwError } from 'rxjs';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { H5pHttpService } from '../../platform/http/h5p-http.service';
import { CategoryAssignmentTaskGuessService } from './category-assignment-task-guess.service';
import type { SpotTheErrorsGuessData } from './guess-data';
import { H5pTaskGuessService } from './h5p-task-guess.service';
import { LabelingTaskGuessService } from './labeling-task-guess.service';
import { MultipleChoiceGuessService } from './multiple-choice-guess.service';
import { OrderingTaskGuessService } from './ordering-task-guess.service';
import { SpotTheErrorsTaskGuessService } from './spot-the-errors-task-guess.service';

describe('answers to tasks', () => {
  // Has to run before the first `inject`, since TestBed can't be configured afterwards. Posting
  // and putting share one spy, so the tests don't depend on which of the two a service uses.
  const setup = (answer: unknown) => {
    const send = vi.fn((_path: string, _body: unknown) => of(answer));
    TestBed.configureTestingModule({
      providers: [
        { provide: CoreHttpService, useValue: { postData: send, putData: send } },
        { provide: H5pHttpService, useValue: {} },
      ],
    });
    return send;
  };
  // A square of 10 by 10 whose top is at y 10: `box(10)` covers x and y from 10 to 20. Without a
  // file the error has no sound.
  const box = (x: number, file?: string) => ({
    order: 0,
    location: { x, y: 10, width: 10, height: 10 },
    audioContent: file ? { file, volume: 1, startsAt: 0 } : null,
    style: null,
    playWithPreviousSimultaneously: false,
    playAfterDelay: 0,
  });
  // Without the two maps the record is one whose results may not be shown yet; tests that want
  // immediate results pass empty maps.
  const spotted = (fields: Partial<SpotTheErrorsGuessData> = {}): SpotTheErrorsGuessData => ({
    contentId: 7,
    guessedPositions: [],
    errorBoxes: [],
    finished: false,
    ...fields,
  });

  it('go out together, and the solutions come back to their pages', async () => {
    // One solution for each guess sent, in the same order: `[2]` belongs to content 4 and `[0, 1]`
    // to content 6.
    const send = setup([[2], [0, 1]]);
    const answered = { contentId: 1, selectedAnswers: [1], correctAnswers: [1] };
    const open = [4, 6].map((contentId) => ({ contentId, selectedAnswers: [contentId], correctAnswers: undefined }));
    // Pages without a task and an answered one lie between the open ones, so matching solutions by
    // page index would put them into the wrong records.
    const pages = [undefined, open[0], answered, undefined, open[1]];
    await firstValueFrom(TestBed.inject(MultipleChoiceGuessService).postGuesses(pages, 9));
    expect(send).toHaveBeenCalledWith('multiple-choice/guesses/multiple', {
      guesses: [
        { contentId: 4, answers: [4], panelLogId: 9 },
        { contentId: 6, answers: [6], panelLogId: 9 },
      ],
    });
    expect([answered, ...open].map((data) => data.correctAnswers)).toEqual([[1], [2], [0, 1]]);
  });

  it('stay open when sending fails', async () => {
    setup([]).mockReturnValue(throwError(() => new Error('offline')));
    const data = { contentId: 1, guessedOrder: [3, '' as const], correctOrder: undefined };
    // The error has to reach the caller, and the record must stay without a solution so that it
    // can be sent again.
    await expect(firstValueFrom(TestBed.inject(OrderingTaskGuessService).postGuess(data, -1))).rejects.toThrow('offline');
    expect(data.correctOrder).toBeUndefined();
  });

  it('of exercises go out as numbers, once, and again after a failure', async () => {
    // Only the first call fails; later ones get the empty answer from `setup`.
    const send = setup([]).mockReturnValueOnce(throwError(() => new Error('offline')));
    const run = (contentId: number, maxScore: number, answered = false) =>
      ({ contentId, h5pContentId: 'x', library: 'Set 1.0', answered, maxScore, score: maxScore, taskId: `run ${contentId}` }) as const;
    // Nobody has finished the last one.
    const runs = [undefined, run(1, 3), run(2, 3, true), run(4, -1)].map((each) => each && { ...each });
    const service = TestBed.inject(H5pTaskGuessService);
    const sent = () => (send.mock.lastCall?.[1] as { guesses: unknown[] }).guesses;
    await expect(firstValueFrom(service.postGuesses(9, runs))).rejects.toThrow('offline');
    // The failed attempt must not have marked run 1 as answered. Run 2 was answered before and run
    // 4 still has a maximum score of -1, so run 1 goes out alone.
    await firstValueFrom(service.postGuesses(9, runs));
    expect(sent()).toEqual([
      { contentId: 1, h5pContentId: 'x', taskId: 'run 1', panelLogId: 9, score: 3, maxScore: 3, library: 'Set 1.0' },
    ]);
    await firstValueFrom(service.postGuesses(9, runs));
    // An empty list proves that run 1 was marked after the success. It also shows that a request
    // was made, as the last call would otherwise still hold run 1.
    expect(sent()).toEqual([]);
  });

  it('of category assignments are solved item by item', async () => {
    // Category 1 is named first here, yet the result starts with category 0, because whole-number
    // keys are walked in ascending order.
    setup({ 1: [12], 0: [11, 13] });
    const data = { contentId: 1, guessedAssignments: [], correctAssignments: undefined };
    await firstValueFrom(TestBed.inject(CategoryAssignmentTaskGuessService).postGuess(data, 9));
    expect(data.correctAssignments).toEqual([
      { categoryIndex: 0, taskItemId: 11 },
      { categoryIndex: 0, taskItemId: 13 },
      { categoryIndex: 1, taskItemId: 12 },
    ]);
  });

  it('of labelling tasks send label ids as they came', async () => {
    const send = setup({ 5: ['Rhein', 'Der Rhein'] });
    // The texts are keyed by the id as text, while `labelIds` keeps the id as it came; the request
    // has to take its ids from the latter.
    const data = { contentId: 1, guessedLabelTexts: new Map([['5', 'rhein']]), correctLabelTexts: undefined, labelIds: [5] };
    await firstValueFrom(TestBed.inject(LabelingTaskGuessService).postGuess(9, data));
    expect(send).toHaveBeenCalledWith('labeling-task/guesses', { contentId: 1, answers: [{ labelId: 5, text: 'rhein' }], panelLogId: 9 });
    expect(data.correctLabelTexts).toEqual(new Map([['5', ['Rhein', 'Der Rhein']]]));

    // An id that came as text has to go out as text, without conversion. The solution is cleared
    // because the first call filled it in.
    const withText = { ...data, correctLabelTexts: undefined, labelIds: ['5'] as unknown as number[] };
    await firstValueFrom(TestBed.inject(LabelingTaskGuessService).postGuess(9, withText));
    expect(send.mock.lastCall).toMatchObject([expect.anything(), { answers: [{ labelId: '5' }] }]);
  });

  it('on a picture tell what a touch found', async () => {
    // The boxes overlap, from x 10 to 20 and from 12 to 22, so a touch at 15 finds both. Only the
    // first has a sound, hence the single audio below.
    const send = setup([box(10, 'bell'), box(12)]);
    const service = TestBed.inject(SpotTheErrorsTaskGuessService);
    const data = spotted({ isCorrectGuessMap: new Map(), wasLocationGuessedMap: new Map() });
    const [hit, miss] = [
      { x: 15, y: 15 },
      { x: 90, y: 90 },
    ];
    expect(await firstValueFrom(service.postGuess(9, data, hit))).toEqual({
      correctGuess: true,
      audios: [expect.objectContaining({ file: 'bell' })],
    });
    // An empty answer means that the touch found no new error; at 90 it doesn't lie in a known box
    // either, so it is a miss.
    send.mockReturnValue(of([]));
    expect(await firstValueFrom(service.postGuess(9, data, miss))).toEqual({ correctGuess: false, audios: [] });
    expect(data.isCorrectGuessMap).toEqual(
      new Map([
        [hit, true],
        [miss, false],
      ]),
    );
    expect([...(data.wasLocationGuessedMap?.values() ?? [])]).toEqual([true, true]);

    // The end reveals what is missing; a box of the same size elsewhere is another error.
    send.mockReturnValue(of([box(10), box(12), box(60)]));
    await firstValueFrom(service.finishGuess(9, data));
    // The boxes at 10 and 12 are known and must not be added twice, although the one at 10 now
    // comes without its sound. Only the box at 60 is new.
    expect(data.errorBoxes.map(({ location }) => location.x)).toEqual([10, 12, 60]);
    // Errors that the end revealed are listed but don't count as found.
    expect([...(data.wasLocationGuessedMap?.values() ?? [])]).toEqual([true, true, false]);
    expect(data.finished).toBe(true);
  });

  it('on a picture count as found when the task ends before their own answer has come', async () => {
    const send = setup([box(10)]);
    const service = TestBed.inject(SpotTheErrorsTaskGuessService);
    const late = { x: 15, y: 15 };
    // The touch is already in the record, but its own request hasn't been answered.
    const data = spotted({ guessedPositions: [late], isCorrectGuessMap: new Map(), wasLocationGuessedMap: new Map() });
    await firstValueFrom(service.finishGuess(9, data));
    expect([...(data.wasLocationGuessedMap?.values() ?? [])]).toEqual([true]);
    send.mockReturnValue(of([]));
    // The answer holds no new box, as the end has already delivered it. The touch still counts as
    // correct because it lies within a box that the record knows.
    expect(await firstValueFrom(service.postGuess(9, data, late))).toEqual({ correctGuess: true, audios: [] });
  });

  it('on a picture are judged at the end when nothing was shown before', async () => {
    // The outer list has one entry for each task sent, the inner one holds its boxes.
    setup([[box(10), box(40)]]);
    // The box at 10 ends at x 20, and its border belongs to it: 20 is a hit, 21 a miss. The y of
    // 10 lies on the upper border.
    const [edge, miss] = [
      { x: 20, y: 10 },
      { x: 21, y: 10 },
    ];
    // Neither map exists yet, so the service has to create them at the end and judge both touches
    // then.
    const data = spotted({ guessedPositions: [edge, miss] });
    await firstValueFrom(TestBed.inject(SpotTheErrorsTaskGuessService).postGuesses(9, [undefined, data]));
    expect(data.isCorrectGuessMap).toEqual(
      new Map([
        [edge, true],
        [miss, false],
      ]),
    );
    // No touch reached the box at 40, so it is revealed but not found.
    expect([...(data.wasLocationGuessedMap?.values() ?? [])]).toEqual([true, false]);
    expect(data.finished).toBe(true);
  });
});
