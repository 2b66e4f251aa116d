/*
 * Turns a few questions with picture answers into stored exercises and into the pages that show
 * them. Both sides read the same table: fillExercises stores a record under each key, and exercise
 * builds a page that refers to the record by that key.
 */
import type { Exercise } from '../exercises/exercise';
import type { Store } from '../store/store';
import { type Page, written } from './pages';
import { emoji } from './pictures';

interface Question {
  question: string;
  answers: [text: string, picture: string, correct?: true][];
}

const milk: Question = {
  question: 'Wer gibt Milch?',
  answers: [
    ['Kuh', 'cow', true],
    ['Hund', 'dog'],
    ['Huhn', 'chicken'],
  ],
};
const fruits: Question = {
  question: 'Was ist Obst?',
  answers: [
    ['Apfel', 'red-apple', true],
    ['Brot', 'bread'],
    ['Birne', 'pear', true],
    ['Käse', 'cheese-wedge'],
  ],
};
const seasons: Question[] = [
  {
    question: 'Was brauchst du im Winter?',
    answers: [
      ['Handschuhe', 'gloves', true],
      ['Badehose', 'shorts'],
      ['Eis', 'soft-ice-cream'],
    ],
  },
  {
    question: 'Wann fallen die Blätter?',
    answers: [
      ['Im Frühling', 'tulip'],
      ['Im Sommer', 'sun'],
      ['Im Herbst', 'fallen-leaf', true],
    ],
  },
  {
    question: 'Was blüht im Frühling?',
    answers: [
      ['Schneemann', 'snowman'],
      ['Tulpe', 'tulip', true],
      ['Kürbis', 'jack-o-lantern'],
    ],
  },
];

const exercises = { milk: [milk], fruits: [fruits], seasons };

/**
 * One question stands alone; several are wrapped in a set. The choice has to agree with the shape
 * of the params in fillExercises, which tests the same length.
 */
function libraryFor(questions: Question[]): string {
  return questions.length > 1 ? 'Dadez.QuestionSet 1.0' : 'Dadez.Choice 1.0';
}

/** A page with an exercise of the H5P service. */
export function exercise(id: keyof typeof exercises): Page {
  const questions = exercises[id];
  // One point for each correct answer across all questions: 1 for milk, 2 for fruits, and 1 + 1 +
  // 1 = 3 for seasons.
  const points = questions.flatMap(({ answers }) => answers.filter(([, , correct]) => correct)).length;
  const library = libraryFor(questions);
  const textContent = written(questions[0].question, 'Center');
  return { content: () => ({ h5pTaskContent: { h5pContentId: id, points, maxPoints: points, taskId: '', library, textContent } }) };
}

export function fillExercises(store: Store): void {
  const records = store.records<Exercise>('exercises');
  const toParams = ({ question, answers }: Question) => ({
    question,
    answers: answers.map(([text, picture, correct = false]) => ({
      text,
      correct,
      // Exercises are drawn by foreign scripts, which couldn't ask for our files.
      picture: `data:image/svg+xml;base64,${Buffer.from(emoji(picture)).toString('base64')}`,
    })),
  });
  for (const [id, questions] of Object.entries(exercises)) {
    const parts = questions.map((question, place) => ({
      library: 'Dadez.Choice 1.0',
      params: toParams(question),
      subContentId: `${id}-${place}`,
    }));
    // The seasons become a set of three parts with the ids seasons-0 to seasons-2. For milk and
    // fruits just the params of their only part are kept, and its subContentId is dropped.
    const params = parts.length > 1 ? { questions: parts } : parts[0].params;
    records.put({ id, title: questions[0].question, library: libraryFor(questions), params });
  }
}
