/*
 * Stores surveys with their questions, and separately what each person answered to them. A survey
 * gets its answers only when it is sent, from a digest of the stored ones, so it is never saved
 * with them. Requests name questions and options by place, and entries turns that into the list
 * that is stored. Staff may see what others answered; other people are narrowed to their own
 * answers.
 */
import type { FastifyInstance } from 'fastify';
import type { SurveyAnswerRecord, SurveyRecord, SurveyRequest, SurveyResponse } from '../../app/model/mappers/records/survey.record';
import type { MetaRecord } from '../../app/model/mappers/records/meta.record';
import type { SurveyQuestionAnswer } from '../../app/model/surveys/survey';
import { type Asker, isStaff } from '../people/access';
import { terminalViewer } from '../people/terminal';
import { withFileIds } from '../boards/contents';
import { editedBy } from '../boards/history';
import { recordRoutes } from '../store/record-routes';
import { found } from '../store/refusal';
import { type Numbered, numbered } from '../store/schema';
import type { Services } from '../server';

/**
 * Answers are left out because response adds them for each asker.
 */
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
/**
 * The survey and the person are needed for lookups, and the list route takes both out again before
 * it answers.
 */
type StoredAnswer = SurveyAnswerRecord & { surveyId: number; personId: string };

/** Surveys, and what people answered. */
export function surveyRoutes(core: FastifyInstance, { store }: Services): void {
  const surveys = store.records<StoredSurvey>('surveys');
  const answers = store.records<StoredAnswer>('survey answers');
  const answered = store.digest('survey answers', ({ id, surveyId, answerInformation }: StoredAnswer) => ({
    id,
    surveyId,
    answerInformation,
  }));
  // Only nextId is used of these two; questions and options themselves are stored inside their
  // survey.
  const questionIds = store.records('survey questions');
  const optionIds = store.records('survey options');

  /** What everybody answered is for staff. */
  const response = ({ meta, ...survey }: StoredSurvey, asker: Asker): SurveyResponse => {
    // Others get an empty list rather than a refusal, so they can still read the survey.
    const given = isStaff(asker) ? answered.all().filter(({ surveyId }) => surveyId === survey.id) : [];
    return { data: { ...survey, answers: given.map(({ answerInformation }) => answerInformation) }, meta };
  };
  /** New questions and options get their ids, also where an option leads to a new question. */
  const fromRequest = (
    { waitingTimeForNextAnswer: waitingTime, questions, ...survey }: SurveyRequest,
    asker: Asker,
    known?: StoredSurvey,
  ) => {
    // Negative ids mark new questions. With 12 as the next id, questions -1 and 7 give -1 to 12
    // and 7 to 7. An option leading to -1 then leads to 12, and one leading to a question outside
    // the request leads nowhere. The map must be complete before options are read, since they may
    // lead to later questions. New questions need different negative ids, or they would share one.
    const ids = new Map(questions.map(({ id }) => [id, id < 0 ? questionIds.nextId() : id]));
    // Requests write thumbnailUrl, stored contents thumbnailURL.
    const contentOf = ({
      content: { thumbnailUrl, ...content },
    }: SurveyRequest['questions'][number] | SurveyRequest['questions'][number]['answerOptions'][number]) =>
      withFileIds({ ...content, thumbnailURL: thumbnailUrl });
    return {
      ...survey,
      waitingTime,
      meta: editedBy(asker, known?.meta),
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

  const surveyBody = { name: 'string', questions: 'array', waitingTimeForNextAnswer: 'number' } as const;
  // removeAnswers is a constant declared further down, so it may be called only inside a callback
  // that runs after the setup.
  recordRoutes(core, '/surveys', surveys, { answer: response })
    .list()
    .read()
    .create(surveyBody, fromRequest)
    .change('PUT', surveyBody, fromRequest)
    .remove(({ id }) => removeAnswers(id));
  core.get<Numbered>('/surveys/exists/:id', { schema: numbered }, async ({ params }) => surveys.get(params.id) !== undefined);

  // Answers { "0": [2] } become question 0 with option 2, and with no texts if none were sent for
  // it. Questions are taken from answers alone: one that has texts must have a key there too, even
  // with an empty list.
  const entries = ({ answers: chosen, textAnswers }: AnswerRequest): SurveyQuestionAnswer[] =>
    Object.entries(chosen).map(([index, answerIndices]) => ({
      questionIndex: Number(index),
      answerIndices,
      texts: textAnswers[index] ?? [],
    }));
  const removeAnswers = (surveyId: number) =>
    store.transaction(() => {
      for (const { id } of answers.where('surveyId', surveyId)) answers.remove(id);
    });
  const isOwn = ({ personId }: StoredAnswer, asker: Asker) => personId === asker.id;
  core.get<{ Querystring: { onlyOwnAnswers?: string; surveyId?: string } }>('/survey-answers', async ({ query, asker }) => {
    const { surveyId } = query;
    // Whoever is not staff is held to their own answers, whatever the query says.
    const onlyOwn = query.onlyOwnAnswers === 'true' || !isStaff(asker);
    // Takes the narrowest lookup at hand. One by survey still holds everybody's answers, so the
    // filter below is needed for it.
    const among = surveyId ? answers.where('surveyId', Number(surveyId)) : onlyOwn ? answers.where('personId', asker.id) : answers.all();
    const wanted = among.filter((answer) => !onlyOwn || isOwn(answer, asker));
    const bySurvey: Record<string, SurveyAnswerRecord[]> = {};
    // Surveys without a matching answer get no key, so the result may be an empty object.
    for (const { surveyId: id, personId: _, ...answer } of wanted) (bySurvey[id] ??= []).push(answer);
    return bySurvey;
  });
  const answerFields = { answers: 'object', textAnswers: 'object' } as const;
  recordRoutes(core, '/survey-answers', answers, { mayRead: isOwn })
    .create({ ...answerFields, panelId: 'integer', surveyId: 'integer', name: 'string' }, (body: NewAnswer, asker) => {
      const { surveyId, panelId, name } = body;
      // Stops an answer to an unknown survey before anything is stored.
      found(surveys.get(surveyId));
      return {
        surveyId,
        panelId,
        name,
        personId: asker.id,
        role: roleOf(asker),
        answeredAt: new Date().toISOString(),
        answerEditedAt: null,
        answerInformation: entries(body),
      };
    })
    .change('PATCH', answerFields, (body: AnswerRequest) => ({
      answerInformation: entries(body),
      answerEditedAt: new Date().toISOString(),
    }));
  core.delete<Numbered>('/survey-answers/survey/:id', { schema: numbered }, async ({ params }) => removeAnswers(params.id));
}

/** As evaluations tell it. */
function roleOf({ id, groups, roles }: Asker): string {
  // The terminal is checked first, so its groups and roles don't matter. Somebody outside the
  // group who has no role gets an empty text.
  if (id === terminalViewer.id) return 'Terminal';
  return groups.includes('Teilnehmer') ? 'Teilnehmer' : (roles[0] ?? '');
}
