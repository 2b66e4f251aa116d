import type { TaskMediaRecord } from '../../app/model/mappers/records/task.record';
import type { Store } from '../store/store';
import { type Page, pictured, said, written } from './pages';
import { type Picture, picture, tune } from './pictures';

/** Something to see and hear in a task: a question, an answer, a thing to put in its place. */
export interface Item {
  text?: string;
  picture?: Picture;
  /** Absent: the text. */
  says?: string;
  /** Heard instead: a name, and notes as `playTune` reads them. */
  tune?: [name: string, notes: string];
}

export function taskItem(store: Store, { text, picture, says = text, tune: melody }: Item): TaskMediaRecord {
  const audioContent = melody ? { file: tune(store, ...melody), volume: 1, startsAt: 0 } : says ? said(store, says) : undefined;
  return {
    pictureContent: picture ? pictured(store, picture) : undefined,
    textContent: text ? written(text, 'Bottom') : undefined,
    audioContent,
    style: { mainContentPosition: 'center', textContentPosition: picture ? 'bottom-middle' : 'center' },
  };
}

/** By its small picture staff recognise a task among others. */
export function thumbnail(store: Store, shown: Picture | undefined): { thumbnailUrl?: string } {
  return shown ? { thumbnailUrl: picture(store, shown) } : {};
}

/** @param partialPoints for each right answer; absent: one point for all of them together */
export function choose(question: Item, answers: (Item & { correct?: true })[], partialPoints?: number): Page {
  const correctCount = answers.filter(({ correct }) => correct).length;
  return {
    content: (store) => ({
      multipleChoiceContent: {
        ...taskItem(store, question),
        ...thumbnail(store, question.picture),
        answers: answers.map(({ correct = false, ...answer }) => ({ correct, ...taskItem(store, answer) })),
        hasMultipleCorrectAnswers: correctCount > 1,
        points: partialPoints ? partialPoints * correctCount : 1,
        partialPoints,
      },
    }),
  };
}

/** @param entries in the order in which they are offered; `place` counts from 0 */
export function arrange(question: Item, entries: (Item & { place: number; isFixed?: true })[]): Page {
  return {
    content: (store) => ({
      orderingTaskContent: {
        ...taskItem(store, question),
        ...thumbnail(store, question.picture),
        entriesToOrder: entries.map(({ place: orderNumber, isFixed: isFixedAtStart = false, ...entry }) => ({
          orderNumber,
          isFixedAtStart,
          ...taskItem(store, entry),
        })),
        points: 1,
      },
    }),
  };
}

/** @param items each with the place of its category, counted from 0 */
export function assign(categories: Item[], items: (Item & { category: number })[]): Page {
  return {
    content: (store) => ({
      categoryAssignmentTaskContent: {
        ...thumbnail(store, categories[0]?.picture),
        categories: categories.map((category) => taskItem(store, category)),
        itemsToAssign: items.map(({ category: categoryIndex, ...item }) => ({ categoryIndex, ...taskItem(store, item) })),
        points: 1,
      },
    }),
  };
}
