import { isDeepStrictEqual } from 'node:util';
import type { MetaRecord } from '../../app/model/mappers/records/meta.record';
import { fields } from '../store/schema';
import type { Store } from '../store/store';

interface NamedSurvey {
  id: number;
  name: string;
  waitingTime: number;
  questions: { id: number; answerOptions: { id: number }[] }[];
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
export const namedRecordsShape = fields({
  surveys: { type: 'array', items: fields({ id: 'integer', name: 'string', waitingTime: 'number', displayStyle: 'string', questions }) },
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
  const addSurvey = (survey: NamedSurvey) => {
    // Questions that are added to it here must not get the numbers of those it has.
    for (const { id, answerOptions } of survey.questions) {
      store.records('survey questions').put({ id });
      for (const option of answerOptions) store.records('survey options').put({ id: option.id });
    }
    return own.surveys.put({ ...survey, id: own.surveys.nextId(), meta });
  };
  const ownSurvey = (survey: NamedSurvey) => {
    // On the machine that it comes from, its questions may have been changed since. Others count theirs, too.
    const known = own.surveys.get(survey.id);
    const isSameRecord = known?.meta.createInformation.createdAt === survey.meta.createInformation.createdAt;
    if (known?.name === survey.name && isSameRecord) return known;
    const isSame = ({ name, questions: asked }: NamedSurvey) => name === survey.name && isDeepStrictEqual(asked, survey.questions);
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

function recordsOf(store: Store) {
  return { surveys: store.records<NamedSurvey>('surveys'), lists: store.records<NamedList>('lists') };
}
