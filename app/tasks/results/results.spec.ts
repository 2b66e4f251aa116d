/*
 * Checks how stored guesses turn into a result, points and wrong pins for each kind of task. Most
 * cases build a content and a guess, let the scoring service turn them into a record, and send
 * that through `resultsOf`. They then ask the service itself for the points, so that both ways of
 * counting must agree. Exercises, unjudged answers and open questions skip the services and write
 * their records or answers by hand.
 */
import { TestBed } from '@angular/core/testing';
import { BoxedAudioContent } from '../../model/contents/boxed-audio-content';
import { CompositionContent } from '../../model/contents/composition-content';
import { CategoryAssignmentItem, CategoryAssignmentTaskContent } from '../../model/tasks/category-assignment-task-content';
import {
  CategoryAssignmentGuess,
  GuessPosition,
  LabelAnswer,
  LabelingGuess,
  MultipleChoiceGuess,
  OrderingGuess,
  SpotTheErrorsGuess,
} from '../../model/tasks/guesses';
import { H5pTaskContent } from '../../model/tasks/h5p-task-content';
import { LabelingLabel, LabelingTaskContent } from '../../model/tasks/labeling-task-content';
import { MultipleChoiceAnswer, MultipleChoiceContent } from '../../model/tasks/multiple-choice-content';
import type { OpenEndedQuestionContent } from '../../model/tasks/open-ended-question-content';
import { OrderingEntry, OrderingTaskContent } from '../../model/tasks/ordering-task-content';
import { SpotTheErrorsTaskContent } from '../../model/tasks/spot-the-errors-task-content';
import { fakeServices } from '../../testing/core-service';
import { resultsOf } from './results';
import { CategoryAssignmentTaskResultService } from './scoring/category-assignment-task-result.service';
import { LabelingTaskResultService } from './scoring/labeling-task-result.service';
import { MultipleChoiceResultService } from './scoring/multiple-choice-result.service';
import { OrderingTaskResultService } from './scoring/ordering-task-result.service';
import { SpotTheErrorsTaskResultService } from './scoring/spot-the-errors-task-result.service';
import type { TaskRecords } from './task-score';

/**
 * The 1 comes back in the guesses and records below, which must refer to this content.
 */
const contentWith = (tasks: Partial<CompositionContent>) => new CompositionContent(1).with(tasks);

/** The first three answers are right. */
function choice(partialPoints?: number) {
  // Indexes 0, 1 and 2 are right, 3 and 4 wrong; the selections below are such indexes.
  const answers = [true, true, true, false, false].map((correct) => new MultipleChoiceAnswer(correct));
  // Without `partialPoints` it is all or nothing: 5 points or 0.
  return new MultipleChoiceContent(true, answers, 5, partialPoints);
}

describe('what came out of a task', () => {
  beforeEach(() => void fakeServices());

  // Gives result, gained points, total points and wrong pins, in the order of the `result` lists
  // below. The -1 has the total worked out from the content.
  const resultOf = (content: CompositionContent, records: TaskRecords) => {
    const { tasks, gainedPoints, totalPoints, wrongPins } = resultsOf([content], [records], [], -1);
    return [tasks[0]?.result, gainedPoints, totalPoints, wrongPins];
  };

  // With partial points each wrong choice cancels a right one: [0, 1, 3] has two hits and one
  // miss, so 1 * 2 = 2 points; [0, 3] comes to 0, and [0, 3, 4] would be -1 but stops at 0. All
  // three right give 3 * 2 = 6, while the total stays 5 because it is read from `points` alone.
  // Without partial points, one choice too many costs everything.
  it.each([
    { selected: [0, 1, 3], partialPoints: 2, result: ['half-correct', 2, 5, 0], text: 'Richtige Antworten: 2 / 3' },
    { selected: [0, 3], partialPoints: 2, result: ['wrong', 0, 5, 0], text: 'Richtige Antworten: 1 / 3' },
    { selected: [0, 3, 4], partialPoints: 2, result: ['wrong', 0, 5, 0], text: 'Richtige Antworten: 1 / 3' },
    { selected: [2, 0, 1], partialPoints: 2, result: ['correct', 6, 5, 0], text: 'Richtige Antworten: 3 / 3 (Fehler: 0)' },
    { selected: [2, 0, 1], result: ['correct', 5, 5, 0], text: 'Richtige Antworten: 3 / 3' },
    { selected: [2, 0, 1, 4], result: ['wrong', 0, 5, 0], text: 'Richtige Antworten: 3 / 3 (Fehler: 1)' },
  ])('multiple choice: $selected', ({ selected, partialPoints, result, text }) => {
    const service = TestBed.inject(MultipleChoiceResultService);
    const task = choice(partialPoints);
    const content = contentWith({ multipleChoiceContent: task });
    const guess = new MultipleChoiceGuess(1, selected);
    const [multipleChoiceData] = service.multipleChoiceGuessesToDisplayDTO([guess], [content]);
    expect(resultOf(content, { multipleChoiceData })).toEqual(result);
    // The service must reach the same points as `resultsOf`, which counts from the record.
    expect(service.calcPoints(selected, task)).toBe(result[1]);
    expect(service.createTaskResultCorrectAnswers(guess, task)).toBe(text);
  });

  // Entry 10 is fixed and earns nothing, so three entries at 2 points make the total of 6. In [10,
  // 11, 13, 12] only 11 counts, and a guess that breaks off after 11 gets the same 2 points.
  it.each([
    { order: [10, 11, 12, 13], result: ['correct', 6, 6, 0] },
    { order: [10, 11, 13, 12], result: ['wrong', 2, 6, 0] },
    { order: [10, 11], result: ['wrong', 2, 6, 0] },
  ])('ordering, with an entry that is fixed from the start: $order', ({ order, result }) => {
    const entry = (orderNumber: number) =>
      new OrderingEntry(10 + orderNumber, orderNumber, undefined, undefined, undefined, undefined, undefined, orderNumber === 0);
    // Handed over as 12, 10, 13, 11, so the right order has to come from the order numbers and not
    // from the list.
    const task = new OrderingTaskContent([2, 0, 3, 1].map(entry), 2);
    const content = contentWith({ orderingTaskContent: task });
    const service = TestBed.inject(OrderingTaskResultService);
    const [orderingTaskData] = service.orderingTaskGuessesToDisplayDTO([new OrderingGuess(1, order)], [content]);
    expect(resultOf(content, { orderingTaskData })).toEqual(result);
    expect(service.calcPoints(order, task)).toBe(result[1]);
  });

  it('category assignment: an item counts once', () => {
    const task = new CategoryAssignmentTaskContent([{}, {}], [new CategoryAssignmentItem(7, 0), new CategoryAssignmentItem(8, 1)], 3);
    const content = contentWith({ categoryAssignmentTaskContent: task });
    // Item 7 is right but named twice, 8 is never assigned, and 9 doesn't belong to the task.
    const items = [7, 7, 9].map((id) => ({ id, categoryIndex: 0 }));
    const service = TestBed.inject(CategoryAssignmentTaskResultService);
    const [categoryAssignmentTaskData] = service.categoryAssignmentTaskGuessesToDisplayDTO(
      [new CategoryAssignmentGuess(1, items)],
      [content],
    );
    // One of two items at 3 points each: 3 of 6.
    expect(resultOf(content, { categoryAssignmentTaskData })).toEqual(['wrong', 3, 6, 0]);
    expect(service.calcPoints(items, task)).toBe(3);
  });

  it('spot the errors: edges count, two touches in one error count once', () => {
    // A box of 10 by 10 that starts at the given x, so the two errors cover 0 to 10 and 50 to 60.
    const error = (x: number) => new BoxedAudioContent(0, { x, y: 0, width: 10, height: 10 }, null, null, false, 0);
    const task = new SpotTheErrorsTaskContent([error(0), error(50)], 1, 2);
    const content = contentWith({ spotTheErrorsTaskContent: task });
    // The first touch lies exactly on the corner of the first box, the second inside the same box,
    // the third between the boxes.
    const positions = [new GuessPosition(10, 10), new GuessPosition(5, 5), new GuessPosition(30, 5)];
    const service = TestBed.inject(SpotTheErrorsTaskResultService);
    const [spotTheErrorsTaskData] = service.spotTheErrorsTaskGuessesToDisplayDTO([new SpotTheErrorsGuess(1, positions)], [content]);
    // One error found at 1 point, two errors in all, and one wrong pin for the touch at x = 30.
    expect(resultOf(content, { spotTheErrorsTaskData })).toEqual(['wrong', 1, 2, 1]);
    expect([service.calcSpottedErrorsCount(positions, task.errors), service.calcWrongGuessesCount(positions, task.errors)]).toEqual([1, 1]);
  });

  it('labelling: neither letter case nor the blank behind a word counts', () => {
    const label = (id: number) => new LabelingLabel(id, ['Apfel', 'Äpfel'], { x: 0, y: 0, width: 1, height: 1 }, []);
    const task = new LabelingTaskContent(2, [label(1), label(2), label(3)], []);
    const content = contentWith({ labelingTaskContent: task });
    // Labels 1 and 2 match in spite of case and blank. Label 3 has no answer, and 9 is no label of
    // this task, so its right word earns nothing: 2 * 2 = 4 of 6.
    const answers = [new LabelAnswer(1, 'äPFEL'), new LabelAnswer(2, 'Apfel '), new LabelAnswer(9, 'Apfel')];
    const service = TestBed.inject(LabelingTaskResultService);
    const [labelingTaskData] = service.labelingTaskGuessesToDisplayDTO([new LabelingGuess(1, answers)], [content]);
    expect(resultOf(content, { labelingTaskData })).toEqual(['wrong', 4, 6, 0]);
    expect(service.calcPoints(answers, task)).toBe(4);
  });

  // A missing `maxPoints` makes the total come from the record's `maxScore`; a known one must not
  // be added to it a second time. The -1 of an unfinished exercise may lower neither the gained
  // points nor the total.
  it.each([
    { case: 'finished', score: 3, maxScore: 3, maxPoints: 3, result: ['correct', 3, 3, 0] },
    { case: 'whose points nobody knew before', score: 2, maxScore: 3, maxPoints: undefined, result: ['wrong', 2, 3, 0] },
    { case: 'never finished', score: -1, maxScore: -1, maxPoints: 3, result: ['wrong', 0, 3, 0] },
  ])('an exercise $case', ({ score, maxScore, maxPoints, result }) => {
    const h5pTaskContent = new H5pTaskContent('a', 0, maxPoints, '', 'H5P.Blanks');
    const h5pData = { contentId: 1, h5pContentId: 'a', library: 'H5P.Blanks', answered: true, taskId: 't', score, maxScore };
    expect(resultOf(contentWith({ h5pTaskContent }), { h5pData })).toEqual(result);
  });

  it('never calls an answer wrong that nobody has judged', () => {
    // The record holds a choice but no right answers to compare it with, so the result stays
    // undefined while the 5 points still count towards the total.
    const multipleChoiceData = { contentId: 1, selectedAnswers: [0] };
    expect(resultOf(contentWith({ multipleChoiceContent: choice() }), { multipleChoiceData })).toEqual([undefined, 0, 5, 0]);
    // No error boxes and not finished: the touch must not be counted as a wrong pin yet.
    const spotTheErrorsTaskData = { contentId: 1, guessedPositions: [{ x: 1, y: 1 }], errorBoxes: [], finished: false };
    // The total is 2 although the list of errors is empty, because the error count is used before
    // the list's length.
    const spotTheErrorsTaskContent = new SpotTheErrorsTaskContent([], 1, 2);
    expect(resultOf(contentWith({ spotTheErrorsTaskContent }), { spotTheErrorsTaskData })).toEqual([undefined, 0, 2, 0]);
  });

  // Out of 4 points: 1 + 3 is all, 1 + 1 a part, 0 + 0 nothing. In the last row the 4 points are
  // gained already, yet a single ungraded answer keeps the whole task without a result.
  it.each([
    { points: [1, 3], result: 'correct', ungradedTasks: 0 },
    { points: [1, 1], result: 'half-correct', ungradedTasks: 0 },
    { points: [0, 0], result: 'wrong', ungradedTasks: 0 },
    { points: [4, undefined], result: undefined, ungradedTasks: 1 },
  ])('open questions graded with $points', ({ points, result, ungradedTasks }) => {
    const questions = points.map((_, index) => ({ id: `q${index}` }));
    const openEndedQuestion: OpenEndedQuestionContent = { _openEndedQuestionTaskContentMarker: undefined, points: 4, questions };
    // Both answers carry the same `contentReferenceId`, so they belong to one task and can add at
    // most 1 to `ungradedTasks`.
    const answers = points.map((each, index) => ({
      id: index,
      questionId: `q${index}`,
      contentReferenceId: 1,
      panelLogId: 1,
      text: '',
      points: each,
    }));
    // The total is passed in, as open questions add nothing to a total that is worked out from the
    // contents. The empty records list stands for a content without any record.
    const results = resultsOf([contentWith({ openEndedQuestion })], [], answers, 4);
    expect(results.tasks[0]?.result).toBe(result);
    expect(results).toMatchObject({ ungradedTasks, gainedPoints: points.reduce<number>((sum, each) => sum + (each ?? 0), 0) });
  });
});
