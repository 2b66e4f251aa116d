/*
 * Plays reloads of the pages against KeptAnswers: records are followed and answered, pagehide has
 * them kept, and a new instance fills fresh records from what it finds. The tests share the
 * browser's window and storage, so an instance goes on hearing pagehide after TestBed has dropped
 * it. Besides answers they follow the visit's protocol and session key, which survive only if all
 * its pages were there before.
 */
import { TestBed } from '@angular/core/testing';
import type { SpotTheErrorsGuessData } from '../../core/resources/tasks/guess-data';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import { KeptAnswers } from './kept-answers';
import type { PageRecords } from './page-records';

const records = (): PageRecords[] => [
  { multipleChoiceData: { contentId: 1, selectedAnswers: [] } },
  { labelingTaskData: { contentId: 2, guessedLabelTexts: new Map() } },
];

/**
 * The service lives in the root injector, so only a reset gives a second instance, as a loaded
 * page would have.
 */
const open = () => {
  TestBed.resetTestingModule().configureTestingModule({ providers: [{ provide: CoreHttpService, useValue: {} }] });
  return TestBed.inject(KeptAnswers);
};

/**
 * The old instance must keep its answers before the new one exists, because follow() takes them
 * from the memory.
 */
const reload = () => {
  window.dispatchEvent(new Event('pagehide'));
  vi.spyOn(performance, 'getEntriesByType').mockReturnValue([{ type: 'reload' } as PerformanceNavigationTiming]);
  return open();
};

it('gives answers back after a reload, without their solutions, and to nobody who comes later', () => {
  const [choice, labels] = records();
  const leave = open().follow(7, [choice, labels]);
  // follow() holds on to the record itself and reads it only at pagehide, so it has to be changed
  // in place.
  Object.assign(choice.multipleChoiceData!, { selectedAnswers: [2], correctAnswers: [1] });
  labels.labelingTaskData!.guessedLabelTexts.set('9', 'Tasse');

  // Answers are found by name and content, such as "multipleChoiceData 1", so the reversed order
  // does no harm.
  const again = records().reverse();
  reload().follow(7, again);
  expect(again).toEqual([
    { labelingTaskData: { contentId: 2, guessedLabelTexts: new Map([['9', 'Tasse']]) } },
    { multipleChoiceData: { contentId: 1, selectedAnswers: [2] } },
  ]);
  leave();
});

it('gives them to nobody else, whoever reloads the page', () => {
  // Has the shape of a JSON Web Token; only the middle part, with the subject, means something
  // here.
  const loginOf = (sub: string) => sessionStorage.setItem('access_token', `x.${btoa(JSON.stringify({ sub }))}.x`);
  loginOf('anna');
  const [choice] = records();
  open().follow(7, [choice]);
  choice.multipleChoiceData!.selectedAnswers = [2];
  loginOf('ben'); // and only now the page leaves
  const others = records();
  reload().follow(7, others);
  expect(others).toEqual(records());
  sessionStorage.removeItem('access_token');
});

it('has found errors judged again where results come at the end, and asks anew where they come at once by now', () => {
  const found = () => ({ contentId: 3, finished: false, guessedPositions: [{ x: 1, y: 0 }], errorBoxes: [] });
  const record: SpotTheErrorsGuessData = found();
  open().follow(7, [{ spotTheErrorsTaskData: record }]);
  // The solution comes at the end and brings the maps, so the record is kept with hits. The fresh
  // record has no map: it takes over the touched point, but neither finished nor hits.
  Object.assign(record, {
    finished: true,
    isCorrectGuessMap: new Map([[record.guessedPositions[0], true]]),
    wasLocationGuessedMap: new Map(),
  });
  const again: SpotTheErrorsGuessData = { ...found(), guessedPositions: [] };
  reload().follow(7, [{ spotTheErrorsTaskData: again }]);
  expect(again).toEqual(found());

  // This time the record without maps was kept, so there are no hits. A record that is judged
  // touch by touch then takes nothing and stays empty.
  const atOnce = { ...found(), guessedPositions: [], isCorrectGuessMap: new Map(), wasLocationGuessedMap: new Map() };
  reload().follow(7, [{ spotTheErrorsTaskData: atOnce }]);
  expect(atOnce).toMatchObject({ guessedPositions: [], finished: false });
});

it('begins a new protocol and learning session where staff have changed the pages: both answers would count', () => {
  const kept = open();
  kept.follow(7, records());
  // Only after follow(), which clears describeLog and sets the session key anew.
  kept.describeLog = () => ({ id: 5, totalPoints: 2, hasEnded: false });
  kept.sessionKey = 'key';
  const reloaded = reload();
  reloaded.follow(7, [{ multipleChoiceData: { contentId: 8, selectedAnswers: [] } }]);
  expect([reloaded.log, reloaded.sessionKey]).toEqual([undefined, undefined]);
});

it('goes on with the protocol and the learning session of the visit, and with touches that were judged at once', () => {
  const judged = () => ({
    contentId: 3,
    finished: false,
    guessedPositions: [],
    errorBoxes: [],
    isCorrectGuessMap: new Map(),
    wasLocationGuessedMap: new Map(),
  });
  const record: SpotTheErrorsGuessData = judged();
  const kept = open();
  kept.follow(7, [{ spotTheErrorsTaskData: record }]);
  kept.describeLog = () => ({ id: 5, totalPoints: 2, hasEnded: false });
  kept.sessionKey = 'key';
  record.guessedPositions.push({ x: 1, y: 0 }, { x: 2, y: 0 });
  record.guessedPositions.forEach((point) => record.isCorrectGuessMap!.set(point, point.x === 1));
  // It has no entry in the map, so it is not kept, and two of the three points come back.
  record.guessedPositions.unshift({ x: 3, y: 0 }); // still on its way
  const again: SpotTheErrorsGuessData = judged();
  const reloaded = reload();
  reloaded.follow(7, [{ spotTheErrorsTaskData: again }]);
  expect([reloaded.log, reloaded.sessionKey]).toEqual([{ id: 5, totalPoints: 2, hasEnded: false }, 'key']);
  // The map is keyed by the point objects themselves, so it must have been built anew for the
  // restored points.
  expect(again.guessedPositions.map((point) => again.isCorrectGuessMap!.get(point))).toEqual([true, false]);
});
