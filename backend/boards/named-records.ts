import { isDeepStrictEqual } from 'node:util';
import type { MetaRecord } from '../../app/model/mappers/records/meta.record';
import { fields } from '../store/schema';
import type { Store } from '../store/store';

interface NamedQuestion {
  id: number;
  answerOptions: { id: number; nextQuestion?: number | null }[];
}
interface NamedSurvey {
  id: number;
  name: string;
  waitingTime: number;
  questions: NamedQuestion[];
  meta: MetaRecord;
}
interface NamedList {
  id: number;
  name: string;
  enabled: boolean;
  logOutAllowed: boolean;
  groupIds: number[];
  emptiedAt: number;
}

/** Surveys and lists belong to all who use them: pages only name them. On another machine they are others, or missing. */
export interface NamedRecords {
  surveys: NamedSurvey[];
  lists: NamedList[];
}

const part = { id: 'integer', content: 'object' } as const;
const questions = { type: 'array', items: fields({ ...part, answerOptions: { type: 'array', items: fields(part) } }) };
const meta = fields({ createInformation: fields({ createdAt: 'string' }) });
export const namedRecordsShape = fields({
  surveys: {
    type: 'array',
    items: fields({ id: 'integer', name: 'string', waitingTime: 'number', displayStyle: 'string', questions, meta }),
  },
  lists: { type: 'array', items: fields({ id: 'integer', name: 'string', enabled: 'boolean', logOutAllowed: 'boolean' }) },
});

export function namedIn(store: Store, packed: object): NamedRecords {
  const text = JSON.stringify(packed);
  const idsOf = (field: string) => new Set([...text.matchAll(new RegExp(`"${field}":(\\d+)`, 'g'))].map(([, id]) => Number(id)));
  const { surveys, lists } = recordsOf(store);
  return {
    surveys: [...idsOf('surveyId')].flatMap((id) => surveys.get(id) ?? []),
    lists: [...idsOf('listId')].flatMap((id) => lists.get(id) ?? []),
  };
}

/** Has the pages name the records of this machine. Those that it lacks are made. */
export function withOwnNames<T extends object>(store: Store, packed: T, { surveys, lists }: NamedRecords, meta: MetaRecord): T {
  const own = recordsOf(store);
  const [questionIds, optionIds] = [store.records('survey questions'), store.records('survey options')];
  const addSurvey = (survey: NamedSurvey) => {
    const questions = renumbered(
      survey.questions,
      () => questionIds.nextId(),
      () => optionIds.nextId(),
    );
    return own.surveys.put({ ...survey, id: own.surveys.nextId(), questions, meta });
  };
  const ownSurvey = (survey: NamedSurvey) => {
    // On the machine that it comes from, its questions may have been changed since. Others count theirs, too.
    const known = own.surveys.get(survey.id);
    const isSameRecord = known?.meta.createInformation.createdAt === survey.meta.createInformation.createdAt;
    if (known?.name === survey.name && isSameRecord) return known;
    const isSame = ({ name, questions }: NamedSurvey) =>
      name === survey.name && isDeepStrictEqual(counted(questions), counted(survey.questions));
    return own.surveys.all().find(isSame) ?? addSurvey(survey);
  };
  const ownList = (list: NamedList) =>
    own.lists.all().find(({ name }) => name === list.name) ??
    own.lists.put({ ...list, id: own.lists.nextId(), groupIds: [], emptiedAt: Date.now() });
  const ids = new Map<string, number>([
    ...surveys.map((survey) => [`surveyId ${survey.id}`, ownSurvey(survey).id] as const),
    ...lists.map((list) => [`listId ${list.id}`, ownList(list).id] as const),
  ]);
  return JSON.parse(JSON.stringify(packed), (key, value: unknown) => ids.get(`${key} ${String(value)}`) ?? value) as T;
}

/** The same questions with other numbers, also where an option leads to one of them. */
function renumbered(questions: readonly NamedQuestion[], nextQuestionId: () => number, nextOptionId: () => number): NamedQuestion[] {
  const ids = questions.map(nextQuestionId);
  return questions.map((question, index) => ({
    ...question,
    id: ids[index]!,
    answerOptions: question.answerOptions.map((option) => ({
      ...option,
      id: nextOptionId(),
      nextQuestion: ids[questions.findIndex(({ id }) => id === option.nextQuestion)] ?? null,
    })),
  }));
}

/** Each machine has numbers of its own: only by their places questions can be compared. */
function counted(questions: readonly NamedQuestion[]): NamedQuestion[] {
  let last = 0;
  const next = () => ++last;
  return renumbered(questions, next, next);
}

function recordsOf(store: Store) {
  return { surveys: store.records<NamedSurvey>('surveys'), lists: store.records<NamedList>('lists') };
}
