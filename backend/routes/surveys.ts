import type { FastifyInstance } from 'fastify';
import type { SurveyAnswerRecord, SurveyRecord, SurveyRequest, SurveyResponse } from '../../app/model/mappers/records/survey.record';
import type { MetaRecord } from '../../app/model/mappers/records/meta.record';
import type { SurveyAnswerEntry } from '../../app/model/surveys/survey';
import { isStaff } from '../people/access';
import { withFileIds } from '../boards/contents';
import { createdBy, editedBy } from '../boards/history';
import { found } from '../store/refusal';
import { fields, type Numbered, numbered } from '../store/schema';
import type { Services } from '../server';

type StoredSurvey = Omit<SurveyRecord, 'answers'> & { meta: MetaRecord };

/** What somebody answered, by the places of questions and options. */
interface AnswerRequest {
  answers: Record<string, number[]>;
  textAnswers: Record<string, { text: string; index: number }[]>;
}
interface NewAnswer extends AnswerRequest {
  panelId: number;
  surveyId: number;
  name: string;
}
type StoredAnswer = SurveyAnswerRecord & { surveyId: number; personId: string };

/** Surveys, and what people answered. */
export function surveyRoutes(core: FastifyInstance, { store }: Services): void {
  const surveys = store.records<StoredSurvey>('surveys');
  const answers = store.records<StoredAnswer>('survey answers');
  const questionIds = store.records('survey questions');
  const optionIds = store.records('survey options');

  const response = ({ meta, ...survey }: StoredSurvey): SurveyResponse => ({
    data: { ...survey, answers: answers.where('surveyId', survey.id).map(({ answerInformation }) => answerInformation) },
    meta,
  });
  /** New questions and options get their ids, also where an option leads to a new question. */
  const fromRequest = ({ waitingTimeForNextAnswer: waitingTime, questions, ...survey }: SurveyRequest) => {
    const ids = new Map(questions.map(({ id }) => [id, id < 0 ? questionIds.nextId() : id]));
    const contentOf = ({
      content: { thumbnailUrl, ...content },
    }: SurveyRequest['questions'][number] | SurveyRequest['questions'][number]['answerOptions'][number]) =>
      withFileIds({ ...content, thumbnailURL: thumbnailUrl });
    return {
      ...survey,
      waitingTime,
      questions: questions.map((question) => ({
        ...question,
        id: ids.get(question.id) ?? question.id,
        content: contentOf(question),
        answerOptions: question.answerOptions.map((option) => ({
          ...option,
          id: option.id < 0 ? optionIds.nextId() : option.id,
          content: contentOf(option),
          nextQuestion: option.nextQuestion == null ? null : (ids.get(option.nextQuestion) ?? null),
        })),
      })),
    };
  };

  core.get('/surveys', () => surveys.all().map(response));
  core.get<Numbered>('/surveys/:id', { schema: numbered }, ({ params }) => response(found(surveys.get(params.id))));
  core.get<Numbered>('/surveys/exists/:id', { schema: numbered }, async ({ params }) => surveys.get(params.id) !== undefined);
  const surveyBody = fields({ name: 'string', questions: 'array', waitingTimeForNextAnswer: 'number' });
  core.post<{ Body: SurveyRequest }>('/surveys', { schema: { body: surveyBody } }, ({ body, asker }) =>
    response(surveys.put({ ...fromRequest(body), id: surveys.nextId(), meta: createdBy(asker) })),
  );
  core.put<Numbered & { Body: SurveyRequest }>(
    '/surveys/:id',
    { schema: { ...numbered, body: surveyBody } },
    async ({ params, body, asker }) => {
      surveys.put({ ...fromRequest(body), id: params.id, meta: editedBy(asker, found(surveys.get(params.id)).meta) });
    },
  );
  core.delete<Numbered>('/surveys/:id', { schema: numbered }, async ({ params }) => {
    removeAnswers(params.id);
    surveys.remove(params.id);
  });

  const entries = ({ answers: chosen, textAnswers }: AnswerRequest): SurveyAnswerEntry[] =>
    Object.entries(chosen).map(([index, answerIndices]) => ({
      questionIndex: Number(index),
      answerIndices,
      texts: textAnswers[index] ?? [],
    }));
  const removeAnswers = (surveyId: number) => {
    for (const { id } of answers.where('surveyId', surveyId)) answers.remove(id);
  };
  core.get<{ Querystring: { onlyOwnAnswers?: string; surveyId?: string } }>('/survey-answers', async ({ query, asker }) => {
    const isOwn = ({ personId }: StoredAnswer) => personId === asker.id;
    const wanted = (query.onlyOwnAnswers === 'true' || !isStaff(asker) ? answers.all().filter(isOwn) : answers.all()).filter(
      ({ surveyId }) => !query.surveyId || surveyId === Number(query.surveyId),
    );
    const bySurvey: Record<string, SurveyAnswerRecord[]> = {};
    for (const { surveyId, personId: _, ...answer } of wanted) (bySurvey[surveyId] ??= []).push(answer);
    return bySurvey;
  });
  const answerFields = { answers: 'object', textAnswers: 'object' } as const;
  core.post<{ Body: NewAnswer }>(
    '/survey-answers',
    { schema: { body: fields({ ...answerFields, panelId: 'integer', surveyId: 'integer', name: 'string' }) } },
    async ({ body, asker }) => {
      const { surveyId, panelId, name } = body;
      found(surveys.get(surveyId));
      const role = asker.groups.includes('Teilnehmer') ? 'Teilnehmer' : (asker.roles[0] ?? '');
      answers.put({
        id: answers.nextId(),
        surveyId,
        panelId,
        name,
        personId: asker.id,
        role,
        answeredAt: new Date().toISOString(),
        answerEditedAt: null,
        answerInformation: entries(body),
      });
    },
  );
  core.patch<Numbered & { Body: AnswerRequest }>(
    '/survey-answers/:id',
    { schema: { ...numbered, body: fields(answerFields) } },
    async ({ params, body, asker }) => {
      const answer = answers.get(params.id);
      found(answer?.personId === asker.id ? answer : undefined);
      answers.change(params.id, { answerInformation: entries(body), answerEditedAt: new Date().toISOString() });
    },
  );
  core.delete<Numbered>('/survey-answers/survey/:id', { schema: numbered }, async ({ params }) => removeAnswers(params.id));
}
