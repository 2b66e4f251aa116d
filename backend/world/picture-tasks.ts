/*
 * Makes pages with three sorts of tasks: naming parts of a picture, finding errors in it, and
 * answering questions freely. Each function returns a page with nothing but a content function, so
 * pictures and sounds are stored only when toPages builds the cell with a store. There the task is
 * spread over the cell's empty lists. The two picture tasks share their question, picture and
 * thumbnail through onPicture.
 */
import type { TaskMediaRecord } from '../../app/model/mappers/records/task.record';
import type { Store } from '../store/store';
import { type Page, pictured, said, written } from './pages';
import type { Drawing } from './pictures';
import { type Item, taskItem, thumbnail } from './task-pages';

/** Percent of the picture. */
type Area = [x: number, y: number, width: number, height: number];

interface Label {
  /** The accepted words; the first one is also suggested. */
  words: string[];
  /**
   * Where the label itself lies; the arrow gets its own point from pointsTo.
   */
  at: Area;
  /** What the label names. */
  pointsTo: [x: number, y: number];
}

/** @param decoys suggestions that fit nowhere */
export function label(question: string, picture: Drawing, labels: Label[], decoys: string[] = []): Page {
  // Suggestions are the first word of each label plus the decoys, sorted by the alphabet so that
  // their order gives away neither the places nor the decoys. Sorting works on a new array, so the
  // labels keep their order.
  return {
    content: (store) => ({
      labelingTaskContent: {
        ...onPicture(store, question, picture),
        labels: labels.map(({ words, at, pointsTo: [x, y] }) => ({
          correctTexts: words,
          location: location(at),
          arrows: [
            {
              location: { x, y, width: 0, height: 0 },
              style: { fillColor: '#0f70b7', width: 18, borderColor: '#062f4e', borderWidth: 3 },
            },
          ],
        })),
        suggestions: [...labels.map(({ words: [word = ''] }) => word), ...decoys]
          .sort((first, second) => first.localeCompare(second))
          .map((word) => ({ textContent: written(word, 'Center'), audioContent: said(store, word) })),
        points: 1,
      },
    }),
  };
}

/** @param errors each with what is said when it is found */
export function spot(question: string, picture: Drawing, errors: [says: string, at: Area][]): Page {
  // Errors are numbered from 0 in the order of the list. The sentence of each one is stored as
  // speech.
  return {
    content: (store) => ({
      spotTheErrorsTaskContent: {
        ...onPicture(store, question, picture),
        errors: errors.map(([says, at], order) => ({
          order,
          location: location(at),
          audioContent: said(store, says),
          style: null,
          playWithPreviousSimultaneously: false,
          playAfterDelay: 0,
        })),
        points: 1,
      },
    }),
  };
}

/** Questions to answer in one's own words. */
export function ask(points: number, ...questions: (Item & { id: string })[]): Page {
  // The id is taken out of each question before the rest goes to taskItem. Callers choose the ids,
  // and they should differ within a task.
  return {
    content: (store) => ({
      openEndedQuestionTaskContent: {
        points,
        questions: questions.map(({ id, ...question }, index) => ({
          id,
          question: taskItem(store, question),
          answer: {
            ...(index === 0 && thumbnail(store, question.picture)), // such a task is recognised by its first answer
            textContent: written('Antwort:', 'Bottom'),
            style: { mainContentPosition: 'center', textContentPosition: 'top-middle' },
          },
        })),
      },
    }),
  };
}

/**
 * The question is both shown and spoken. Its text is set at scale 0.6 above the picture, which
 * leaves the picture more room.
 */
function onPicture(store: Store, question: string, picture: Drawing): Omit<TaskMediaRecord, 'videoContent'> {
  return {
    ...thumbnail(store, picture),
    pictureContent: pictured(store, picture),
    textContent: written(question, 'Top', 0.6),
    audioContent: said(store, question),
    style: { mainContentPosition: 'center', textContentPosition: 'top-middle' },
  };
}

function location([x, y, width, height]: Area) {
  return { x, y, width, height };
}
