/*
 * Puts the scores of all contents together into one summary, with a list of the tasks to show.
 * Each content is scored with the record at the same index, so both lists must run in parallel.
 * Contents without a task drop out of the list, but the sums still go over all contents.
 * Open-ended tasks take another path: their result and points come from the graded answers and not
 * from `scoreTask`.
 */
import type { CompositionContent } from '../../model/contents/composition-content';
import type { ContentStyle } from '../../model/contents/content-style';
import { createTextQuestionContent } from '../../model/contents/question-content';
import type { OpenEndedQuestionTextAnswer } from '../../model/tasks/task-result';
import { hasContent, itemName } from '../shared/item-content';
import type { ItemContent } from '../shared/item-placement';
import { type OpenEndedQuestionAnswerData, answersTo, gradeOf, sumOfPoints } from './open-ended-result';
import { attainablePoints, exercisePoints } from './scoring/counting';
import { type TaskRecords, type TaskResultClass, countWrongPins, isUnjudged, scoreTask } from './task-score';

const inTheMiddle: ContentStyle = { mainContentPosition: 'center', textContentPosition: 'center' };

/** What came out of one task. */
export interface ShownResult {
  content: CompositionContent;
  records: TaskRecords;
  openEndedQuestionAnswerData?: OpenEndedQuestionAnswerData;
  /** Absent: not judged yet. */
  result?: TaskResultClass;
  name: string;
  tile: ItemContent;
}

/**
 * Points from graded open-ended answers are part of `gainedPoints`, even while other answers of
 * the same task are ungraded.
 */
export interface Results {
  tasks: readonly ShownResult[];
  gainedPoints: number;
  totalPoints: number;
  wrongPins: number;
  /** Open-ended tasks that somebody still has to grade. */
  ungradedTasks: number;
  /** The service hasn't judged all answers yet: the points are still to come. */
  isOpen: boolean;
}

/**
 * @param records those of each content
 * @param totalPoints -1: to be worked out from the contents
 */
export function resultsOf(
  contents: readonly CompositionContent[],
  records: readonly TaskRecords[],
  openEndedAnswers: readonly OpenEndedQuestionTextAnswer[],
  totalPoints: number,
): Results {
  // A content without a record is scored with an empty one.
  const scores = contents.map((content, index) => scoreTask(content, records[index] ?? {}));
  const isUngraded = ({ points }: OpenEndedQuestionTextAnswer) => points === undefined;
  // Results are attached before the filter, while the indexes still match; the numbering comes
  // after it, so "Aufgabe 2" is the second task, not the second content. The points of exercises
  // with an unknown maximum are added to a given total too: 10 and a `maxScore` of 3 make 13. The
  // set counts a task with two ungraded answers once.
  return {
    tasks: contents
      .map((content, index) => ({ content, records: records[index] ?? {}, result: scores[index]?.result }))
      .filter(({ content }) => mainItem(content))
      .map((task, place) => toShownResult(task, `Aufgabe ${place + 1}`, openEndedAnswers)),
    gainedPoints: sum(scores.map((score) => score?.points ?? 0)) + sumOfPoints(openEndedAnswers),
    totalPoints:
      (totalPoints === -1 ? sum(contents.map(attainablePoints)) : totalPoints) +
      sum(contents.map((content, index) => unforeseenPoints(content, records[index] ?? {}))),
    wrongPins: sum(records.map(countWrongPins)),
    isOpen: contents.some((content, index) => isUnjudged(content, records[index] ?? {})),
    ungradedTasks: new Set(openEndedAnswers.filter(isUngraded).map(({ contentReferenceId }) => contentReferenceId)).size,
  };
}

function toShownResult(
  { content, records, result }: Pick<ShownResult, 'content' | 'records' | 'result'>,
  placeName: string,
  openEndedAnswers: readonly OpenEndedQuestionTextAnswer[],
): ShownResult {
  // The filter in `resultsOf` has let through only contents with an item; the empty object
  // satisfies the type.
  const item = mainItem(content) ?? {};
  const { openEndedQuestion } = content;
  const answerData = openEndedQuestion && answersTo(openEndedQuestion, openEndedAnswers);
  // The tile is tested without its audio, so an item that can only be heard shows the place name
  // as text.
  return {
    content,
    records,
    openEndedQuestionAnswerData: answerData,
    result: openEndedQuestion ? gradeOf(openEndedQuestion, answerData) : result,
    name: itemName(item, placeName),
    tile: hasContent({ ...item, audioContent: undefined }) ? item : { ...createTextQuestionContent(placeName), style: inTheMiddle },
  };
}

/** What a task asks, to be seen and heard. */
function mainItem(content: CompositionContent) {
  // The first kind present wins. An open-ended task whose first question has no `question` yields
  // an empty object, not undefined, and so stays in the list.
  return (
    content.multipleChoiceContent ??
    content.orderingTaskContent ??
    content.categoryAssignmentTaskContent ??
    content.spotTheErrorsTaskContent ??
    content.h5pTaskContent ??
    content.labelingTaskContent ??
    (content.openEndedQuestion && (content.openEndedQuestion.questions[0]?.question ?? {}))
  );
}

/** Some exercises tell only when they are finished how many points there were. */
function unforeseenPoints({ h5pTaskContent }: CompositionContent, { h5pData }: TaskRecords): number {
  // Adds nothing when `attainablePoints` has already counted the exercise. A negative `maxScore`,
  // as for one never finished, counts as 0.
  return h5pTaskContent && !exercisePoints(h5pTaskContent) && h5pData ? Math.max(h5pData.maxScore, 0) : 0;
}

function sum(values: readonly number[]): number {
  return values.reduce((total, value) => total + value, 0);
}
