import type { SurveyRecord } from '../../app/model/mappers/records/survey.record';
import { editedBy } from '../boards/history';
import type { Store } from '../store/store';
import { pictured, said, written } from './pages';
import type { Picture } from './pictures';
import { maker } from './tiles';

/** Numbers of the surveys on the board "Aufgaben". */
export const surveyIds = { day: 1, meal: 2, withoutQuestions: 3 };

interface Answer {
  text: string;
  picture?: Picture;
  /** Place of the question that follows; absent: that was the last one. */
  next?: number;
  /** To be answered in one's own words. */
  isFreeText?: boolean;
}

interface Question {
  text: string;
  picture?: Picture;
  answers: Answer[];
  severalAnswers?: boolean;
  style?: 'list' | 'row';
}

/** Whoever had a bad day is asked why; both ways end with the same question. */
const day: Question[] = [
  {
    text: 'Wie war dein Tag?',
    picture: 'sun-behind-cloud',
    style: 'row',
    answers: [
      { text: 'Gut', picture: 'grinning-face', next: 1 },
      { text: 'Geht so', picture: 'neutral-face', next: 3 },
      { text: 'Schlecht', picture: 'crying-face', next: 2 },
    ],
  },
  {
    text: 'Was war schön?',
    picture: 'red-heart',
    severalAnswers: true,
    answers: [
      { text: 'Das Essen', picture: 'fork-and-knife-with-plate', next: 3 },
      { text: 'Die Arbeit', picture: 'hammer', next: 3 },
      { text: 'Freunde', picture: 'people-hugging', next: 3 },
      { text: 'Etwas anderes:', isFreeText: true, next: 3 },
    ],
  },
  {
    text: 'Was hat dich gestört?',
    picture: 'cloud-with-lightning',
    answers: [
      { text: 'Es war laut', picture: 'speaker-high-volume', next: 3 },
      { text: 'Streit', picture: 'anger-symbol', next: 3 },
      { text: 'Ich war müde', picture: 'sleeping-face', next: 3 },
      { text: 'Etwas anderes:', isFreeText: true, next: 3 },
    ],
  },
  {
    text: 'Kommst du morgen?',
    picture: 'calendar',
    style: 'row',
    answers: [
      { text: 'Ja', picture: 'thumbs-up' },
      { text: 'Nein', picture: 'thumbs-down' },
    ],
  },
];

const meal: Question[] = [
  {
    text: 'Was soll es am Freitag geben?',
    picture: 'cook',
    answers: [
      { text: 'Pizza', picture: 'pizza' },
      { text: 'Suppe', picture: 'pot-of-food' },
      { text: 'Nudeln', picture: 'spaghetti' },
      { text: 'Fisch', picture: 'fish' },
    ],
  },
];

export function fillSurveys(store: Store): void {
  const surveys = store.records<Omit<SurveyRecord, 'answers'> & { meta: object }>('surveys');
  const questions = store.records('survey questions');
  const options = store.records('survey options');

  const contentOf = ({ text, picture }: Question | Answer) => ({
    textContent: written(text, 'Bottom'),
    pictureContent: picture ? pictured(store, picture) : undefined,
    audioContent: said(store, text),
    style: { mainContentPosition: 'center', textContentPosition: picture ? 'bottom-middle' : 'top-middle' },
  });
  const put = (id: number, name: string, asked: Question[], flags: Partial<SurveyRecord> = {}) => {
    const ids = asked.map(() => questions.put({ id: questions.nextId() }).id as number);
    surveys.put({
      id,
      name,
      displayStyle: 'grid',
      canAnswerMultipleTimes: true,
      canEditOldAnswers: false,
      canSelectMultipleAnswers: false,
      waitingTime: 0,
      ...flags,
      meta: editedBy(maker),
      questions: asked.map((question, index) => ({
        id: ids[index],
        content: contentOf(question),
        nodePosition: { x: 100 + 400 * index, y: 100 },
        displayStyle: question.style ?? null,
        canSelectMultipleAnswers: question.severalAnswers ?? null,
        answerOptions: question.answers.map((answer) => ({
          id: options.put({ id: options.nextId() }).id as number,
          content: contentOf(answer),
          isFreeText: answer.isFreeText ?? false,
          nextQuestion: answer.next === undefined ? null : ids[answer.next],
        })),
      })),
    });
  };
  put(surveyIds.day, 'Mein Tag', day);
  put(surveyIds.meal, 'Essen am Freitag', meal, { canAnswerMultipleTimes: false });
  put(surveyIds.withoutQuestions, 'Noch leer', []);
}
