/*
 * Puts a page's judgement into German words and adds the right answer when the participant missed
 * it. The verdict comes from a fixed table; the solution is gathered from the correct answers in
 * the participant's records, whose places and ids are looked up in the page's content to get
 * readable names.
 */
import type { Judgement } from '../../../core/media/sound/judge-guess';
import type { CompositionContent } from '../../../model/contents/composition-content';
import type { TaskMedia } from '../../../model/tasks/task-media';
import { itemName } from '../../../tasks/shared/item-content';
import type { PageRecords } from '../../player/page-records';

const verdicts: Record<Judgement, string> = { Correct: 'Richtig.', Partial: 'Teilweise richtig.', Wrong: 'Falsch.' };

/** How a page's answer did and, where it wasn't right, what would have been. Nothing as long as it isn't judged. */
export function resultInWords(judgement: Judgement | undefined, records: PageRecords, content: CompositionContent): string {
  // A judgement that is still undefined gives an empty text, so nothing about the solution leaks
  // out early.
  if (!judgement) return '';
  // A correct answer needs no solution. With an empty list the second sentence is dropped as well,
  // so "Richtig." stands alone.
  const solution = judgement === 'Correct' ? [] : solutionOf(records, content);
  return verdicts[judgement] + (solution.length ? ` Richtig wäre: ${solution.join(', ')}` : '');
}

/** Things without words are called by their place, as the task's display calls them. */
function solutionOf(records: PageRecords, content: CompositionContent): string[] {
  // Places count from 0, but people count from 1: a wordless answer at place 2 is called "Antwort
  // 3".
  const name = (items: readonly TaskMedia[] = [], kind: string, place: number) => itemName(items[place] ?? {}, `${kind} ${place + 1}`);
  // Ordering and assignment records hold ids, so these are turned into places first; multiple
  // choice records and category indexes already are places.
  const placeOf = (items: readonly { id: number }[] = [], wanted: number) => items.findIndex(({ id }) => id === wanted);
  const { multipleChoiceContent: choice, orderingTaskContent: order, categoryAssignmentTaskContent: groups } = content;
  const answers = records.multipleChoiceData?.correctAnswers ?? [];
  const entries = records.orderingTaskData?.correctOrder ?? [];
  const assignments = records.categoryAssignmentTaskData?.correctAssignments ?? [];
  return [
    ...answers.map((place) => name(choice?.answers, 'Antwort', place)),
    ...entries.map((id) => name(order?.entriesToOrder, 'Karte', placeOf(order?.entriesToOrder, id))),
    ...assignments.map(({ taskItemId, categoryIndex }) => {
      // Gives pairs such as "Hund bei Tiere", with a place name on either side that has no words.
      const item = name(groups?.items, 'Karte', placeOf(groups?.items, taskItemId));
      return `${item} bei ${name(groups?.categories, 'Gruppe', categoryIndex)}`;
    }),
    ...[...(records.labelingTaskData?.correctLabelTexts?.values() ?? [])].flatMap(([text]) => text ?? []),
  ];
}
