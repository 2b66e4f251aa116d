import type { SurveyQuestionAnswer } from '../../surveys/survey';
import type { QuestionContentRecord, QuestionContentRequest } from './media.record';
import type { WrappedRecord } from './meta.record';

export type SurveyDisplayStyleRecord = 'grid' | 'list' | 'row';

interface SurveyAnswerOptionFields<Content> {
  id: number;
  content: Content;
  isFreeText: boolean;
  nextQuestion?: number | null;
}

interface SurveyQuestionFields<Content> {
  id: number;
  content: Content;
  nodePosition: { x: number; y: number };
  /** Null: as the survey says. */
  displayStyle: SurveyDisplayStyleRecord | null;
  /** Null: as the survey says. */
  canSelectMultipleAnswers: boolean | null;
  answerOptions: SurveyAnswerOptionFields<Content>[];
}

interface SurveyFields<Content> {
  name: string;
  displayStyle: SurveyDisplayStyleRecord;
  canAnswerMultipleTimes: boolean;
  canEditOldAnswers: boolean;
  canSelectMultipleAnswers: boolean;
  questions: SurveyQuestionFields<Content>[];
}

export interface SurveyRecord extends SurveyFields<QuestionContentRecord> {
  id: number;
  /** Seconds; requests say `waitingTimeForNextAnswer`. */
  waitingTime: number;
  /** One list for each set of answers. */
  answers: SurveyQuestionAnswer[][];
}

/** The answer to a request for a survey. */
export type SurveyResponse = WrappedRecord<SurveyRecord>;

/** New questions and options have negative ids, to which `nextQuestion` may refer. */
export interface SurveyRequest extends SurveyFields<QuestionContentRequest> {
  waitingTimeForNextAnswer: number;
}

/** One person's answers to a survey. */
export interface SurveyAnswerRecord {
  id: number;
  /** German name of the role of who answered. */
  role: string;
  /** Name of the link through which the survey was opened. */
  name: string;
  panelId: number;
  /** Date text. */
  answeredAt: string;
  /** Date text. */
  answerEditedAt?: string | null;
  answerInformation: SurveyQuestionAnswer[];
}
