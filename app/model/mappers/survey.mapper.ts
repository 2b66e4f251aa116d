/*
 * Converts surveys and the answers given to them from records to models, and surveys back into
 * requests. Reading descends from the survey to its questions and their options, hands the picture
 * prefix down to each content and fills gaps with defaults. Display styles go through one shared
 * map in both directions. Answer entries have one reader, whether they come inside a survey or in
 * a single answer.
 */
import { SurveyDisplayStyle } from '../contents/survey-display-style';
import type { Survey, SurveyAnswer, SurveyQuestionAnswer, SurveyQuestion } from '../surveys/survey';
import { fromMetaDto } from './meta.mapper';
import { fromQuestionContentDto, toQuestionContentRequest, trimQuestionPicture } from './question-content.mapper';
import { type Incomplete, given, readAll, readDateText, readEach, readMoment } from './reading';
import type { SurveyAnswerRecord, SurveyDisplayStyleRecord, SurveyRecord, SurveyRequest, SurveyResponse } from './records/survey.record';

/**
 * Without `data` an empty object stands in, so the fields below take their own defaults, such as
 * the id 0 and the style `Grid`.
 */
export function fromSurveyDto({ data, meta }: Incomplete<SurveyResponse>, picturePrefix: string): Survey {
  const survey = given(data, {}, 'survey');
  // Holds the answers once the getter below has read them, so later accesses give the same array.
  // Spreading the survey into a copy calls the getter and so reads all answers at that moment.
  let answers: SurveyQuestionAnswer[][] | undefined;
  return {
    id: given(survey.id, 0, 'id of a survey'),
    name: given(survey.name, '', 'name of a survey'),
    displayStyle: fromDisplayStyleDto(survey.displayStyle),
    canAnswerMultipleTimes: survey.canAnswerMultipleTimes ?? false,
    canEditOldAnswers: survey.canEditOldAnswers ?? false,
    canSelectMultipleAnswers: survey.canSelectMultipleAnswers ?? false,
    waitingTime: survey.waitingTime ?? 0,
    // Answers refer to questions and options by their places: none may be left out.
    questions: readAll(survey.questions, 'questions of a survey', (question) => fromQuestionDto(question, picturePrefix)),
    // Read once somebody looks at them: in a list of many surveys there are tens of thousands.
    get answers() {
      return (answers ??= readEach(survey.answers, 'answers of a survey', fromAnswerEntryDtos));
    },
    meta: fromMetaDto(meta),
  };
}

/**
 * Keeps `displayStyle` and `canSelectMultipleAnswers` at `null` if the question does not set them,
 * which leaves the choice to the survey. A default here, such as `false`, would look like a
 * decision of the question and override it.
 */
function fromQuestionDto(question: Incomplete<SurveyRecord['questions'][number]>, picturePrefix: string): SurveyQuestion {
  return {
    id: given(question.id, 0, 'id of a survey question'),
    answerOptions: readAll(question.answerOptions, 'options of a survey question', (option) => ({
      id: given(option.id, 0, 'id of a survey option'),
      content: fromQuestionContentDto(given(option.content, {}, 'content of a survey option'), picturePrefix),
      isFreeText: option.isFreeText ?? false,
      nextQuestion: option.nextQuestion ?? undefined,
    })),
    content: fromQuestionContentDto(given(question.content, {}, 'content of a survey question'), picturePrefix),
    position: { x: question.nodePosition?.x ?? 0, y: question.nodePosition?.y ?? 0 },
    displayStyle: question.displayStyle == null ? null : fromDisplayStyleDto(question.displayStyle),
    canSelectMultipleAnswers: question.canSelectMultipleAnswers ?? null,
  };
}

/** The survey as it is saved; new pictures must have been uploaded. */
export function toSurveyRequest(survey: Survey): SurveyRequest {
  // Takes the fields by name and leaves `answers` alone, so saving does not set off its reading.
  // The id, the answers and the meta are not sent. A question's style that is `null` has to bypass
  // `toDisplayStyleRequest`, which would turn it into 'grid' and so fix the question to that
  // style.
  const { name, displayStyle, canAnswerMultipleTimes, canEditOldAnswers, canSelectMultipleAnswers, waitingTime, questions } = survey;
  return {
    name,
    displayStyle: toDisplayStyleRequest(displayStyle),
    canAnswerMultipleTimes,
    canEditOldAnswers,
    canSelectMultipleAnswers,
    waitingTimeForNextAnswer: waitingTime,
    questions: questions.map((question) => ({
      id: question.id,
      displayStyle: question.displayStyle === null ? null : toDisplayStyleRequest(question.displayStyle),
      canSelectMultipleAnswers: question.canSelectMultipleAnswers,
      nodePosition: { x: question.position.x, y: question.position.y },
      content: trimQuestionPicture(toQuestionContentRequest(question.content)),
      answerOptions: question.answerOptions.map(({ id, isFreeText, nextQuestion, content }) => ({
        id,
        isFreeText,
        nextQuestion,
        content: trimQuestionPicture(toQuestionContentRequest(content)),
      })),
    })),
  };
}

/**
 * Read from left to right when a survey arrives and from right to left when it is saved. A style
 * missing here is read as `Grid` with a warning, but sent as 'grid' without one.
 */
const displayStyles = new Map<SurveyDisplayStyleRecord, SurveyDisplayStyle>([
  ['grid', SurveyDisplayStyle.Grid],
  ['list', SurveyDisplayStyle.List],
  ['row', SurveyDisplayStyle.Row],
]);

/**
 * Searches the entries by value and returns the key: `Row` finds the third entry and gives 'row'.
 */
function toDisplayStyleRequest(style: SurveyDisplayStyle): SurveyDisplayStyleRecord {
  return [...displayStyles].find(([, each]) => each === style)?.[0] ?? 'grid';
}

/**
 * An absent style counts as unknown too: `undefined` is logged and gives `Grid`. Callers for whom
 * no style has a meaning of its own, as for questions, must check before calling.
 */
function fromDisplayStyleDto(value: unknown): SurveyDisplayStyle {
  const style = displayStyles.get(value as SurveyDisplayStyleRecord);
  if (style === undefined) console.warn('unknown displaystyle for survey', value);
  return style ?? SurveyDisplayStyle.Grid;
}

/**
 * The numbers are places, not ids. The entry with `questionIndex` 0, `answerIndices` [1] and the
 * text 'Gut' at `index` 1 says that the second option of the first question was chosen and 'Gut'
 * written into it. Missing choices or texts count as empty lists, so an entry with only one of the
 * two is still read.
 */
function fromAnswerEntryDtos(entries: Incomplete<SurveyQuestionAnswer[]> | null | undefined): SurveyQuestionAnswer[] {
  return readEach(entries, 'entries of a survey answer', ({ questionIndex, answerIndices, texts }) => ({
    questionIndex: given(questionIndex, 0, 'question of a survey answer'),
    answerIndices: readEach(answerIndices ?? [], 'chosen options of a survey answer', (index) => index),
    texts: readEach(texts ?? [], 'texts of a survey answer', ({ text, index }) => ({
      text: text ?? '',
      index: given(index, 0, 'option of a text in a survey answer'),
    })),
  }));
}

/**
 * The time of answering is expected, the time of a change is not: `null` and `undefined` both give
 * `undefined`, which means the answer was not changed later.
 */
export function fromSurveyAnswerDto(record: Incomplete<SurveyAnswerRecord>): SurveyAnswer {
  return {
    id: given(record.id, 0, 'id of a survey answer'),
    role: record.role ?? '',
    answeredAt: new Date(readDateText(record.answeredAt, 'time of a survey answer')),
    answerEditedAt: record.answerEditedAt == null ? undefined : readMoment(record.answerEditedAt),
    name: record.name ?? '',
    panelId: given(record.panelId, 0, 'panel of a survey answer'),
    answers: fromAnswerEntryDtos(record.answerInformation),
  };
}
