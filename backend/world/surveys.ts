/*
 * Seeds four surveys and made-up answers to one of them. Questions are written down as plain lists
 * in which an answer names the following question by its place; `put` inside fillSurveys turns
 * these places into stored ids and adds picture, text and sound. fillAnswers then refers to the
 * questions and options of `feast` by place, so the order of that list and the rules there must be
 * changed together.
 */
import type { SurveyAnswerRecord, SurveyRecord } from '../../app/model/mappers/records/survey.record';
import { editedBy } from '../boards/history';
import type { Store } from '../store/store';
import { pictured, said, written } from './pages';
import type { Picture } from './pictures';
import { maker } from './tiles';

/** Numbers of the surveys on the board "Aufgaben". */
export const surveyIds = { day: 1, meal: 2, withoutQuestions: 3, feast: 4 };

/**
 * `next` is an index into the list of questions that holds this answer, so inserting or moving a
 * question means adjusting it throughout that list.
 */
interface Answer {
  text: string;
  picture?: Picture;
  /** Place of the question that follows; absent: that was the last one. */
  next?: number;
  /** To be answered in one's own words. */
  isFreeText?: boolean;
}

/**
 * An absent `style` or `severalAnswers` is stored as null on the question, beside the values that
 * the survey itself carries.
 */
interface Question {
  text: string;
  picture?: Picture;
  answers: Answer[];
  severalAnswers?: boolean;
  style?: 'list' | 'row';
  /** Place in the drawn graph; else the questions stand in a row. */
  at?: { x: number; y: number };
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
    at: { x: 500, y: -80 },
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
    at: { x: 500, y: 400 },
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
    at: { x: 900, y: 250 },
    picture: 'calendar',
    style: 'row',
    answers: [
      { text: 'Ja', picture: 'thumbs-up' },
      { text: 'Nein', picture: 'thumbs-down' },
    ],
  },
];

/**
 * No answer has a `next`, so whichever is chosen, the survey ends after this one question.
 */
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

/** Over for weeks, so that its answers can be evaluated. */
const feast: Question[] = [
  {
    text: 'Hat dir das Sommerfest gefallen?',
    picture: 'balloon',
    answers: [
      { text: 'Ja', picture: 'thumbs-up', next: 1 },
      { text: 'Nein', picture: 'thumbs-down', next: 1 },
    ],
  },
  {
    text: 'Was war das Beste?',
    severalAnswers: true,
    answers: [{ text: 'Die Musik' }, { text: 'Der Kuchen' }, { text: 'Das Torwandschießen' }, { text: 'Etwas anderes:', isFreeText: true }],
  },
];

/** Pretended answers, each by a rule of its place: always the same, but looking like life. */
function fillAnswers(store: Store): void {
  const answers = store.records<SurveyAnswerRecord & { surveyId: number; personId: string }>('survey answers');
  const others = ['Das Zelt', 'Die Hunde', 'Dass alle da waren', 'Der Regen'];
  // Everything below derives from the number 0 to 39 and not from chance, so each filling gives
  // the same evaluation.
  for (let person = 0; person < 40; person++) {
    // False for 2, 7, 12 and so on up to 37: 8 of the 40 did not like it.
    const liked = person % 5 !== 2;
    // Places of the answers to the second question: cake for remainders 0 to 3, else music, and
    // for every sixth person the free text at place 3 as well. Person 0 gets [1, 3], person 6 gets
    // [0, 3], person 8 just [1].
    const best = [person % 7 < 4 ? 1 : 0, ...(person % 6 === 0 ? [3] : [])];
    // The time is fixed and does not move with the clock; Date.UTC counts months from 0, so 6 is
    // July. Days run from 13 to 21 and hours from 7 to 16: person 10 answers on the 14th at 07:50
    // UTC. A text is added only if place 3 was chosen, and its index must remain that of the
    // free-text option.
    answers.put({
      id: answers.nextId(),
      surveyId: surveyIds.feast,
      personId: `feast ${person}`,
      panelId: 1,
      role: person % 3 ? 'Teilnehmer' : 'Betrachter',
      name: person % 4 ? 'Wohngruppe' : 'Eingang',
      answeredAt: new Date(Date.UTC(2026, 6, 13 + (person % 9), 7 + (person % 10), (person * 17) % 60)).toISOString(),
      answerEditedAt: null,
      answerInformation: [
        { questionIndex: 0, answerIndices: [liked ? 0 : 1], texts: [] },
        { questionIndex: 1, answerIndices: best, texts: best.includes(3) ? [{ index: 3, text: others[person % others.length]! }] : [] },
      ],
    });
  }
}

/**
 * The surveys get the fixed numbers of surveyIds, while questions and options draw theirs from the
 * store.
 */
export function fillSurveys(store: Store): void {
  const surveys = store.records<Omit<SurveyRecord, 'answers'> & { meta: object }>('surveys');
  const questions = store.records('survey questions');
  const options = store.records('survey options');

  // Serves questions and answers alike, since it reads nothing but text and picture. The text
  // moves below the picture if there is one.
  const contentOf = ({ text, picture }: Question | Answer) => ({
    textContent: written(text, 'Bottom'),
    pictureContent: picture ? pictured(store, picture) : undefined,
    audioContent: said(store, text),
    style: { mainContentPosition: 'center', textContentPosition: picture ? 'bottom-middle' : 'top-middle' },
  });
  // Flags are spread after the defaults and so replace them, but before `meta` and `questions`,
  // which they cannot replace.
  const put = (id: number, name: string, asked: Question[], flags: Partial<SurveyRecord> = {}) => {
    // All question ids are needed before the first answer is built, because answers point forward:
    // in `day`, "Gut" has next 1 and becomes ids[1] while question 0 is still being put together.
    // An empty list gives a survey without questions.
    const ids = asked.map(() => questions.put({ id: questions.nextId() }).id as number);
    // The records for questions and options hold just an id; their content is nested in the survey
    // record. `next` is compared with undefined, so that place 0 would count as a question too,
    // and an absent one becomes null. A question at index 2 without `at` is drawn at x 900, y 100.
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
        nodePosition: question.at ?? { x: 100 + 400 * index, y: 100 },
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
  // Ways through it by place: "Gut" leads over 1 to 3, "Schlecht" over 2 to 3, and "Geht so"
  // straight to 3.
  put(surveyIds.day, 'Mein Tag', day);
  put(surveyIds.meal, 'Essen am Freitag', meal, { canAnswerMultipleTimes: false });
  put(surveyIds.withoutQuestions, 'Noch leer', []);
  put(surveyIds.feast, 'Sommerfest', feast);
  fillAnswers(store);
}
