import type { Meta } from '../board/meta';
import type { QuestionContent } from '../contents/question-content';
import type { SurveyDisplayStyle } from '../contents/survey-display-style';

/** Questions that form a graph: an answer can lead to the next question. */
export interface Survey {
  id: number;
  name: string;
  displayStyle: SurveyDisplayStyle;
  canAnswerMultipleTimes: boolean;
  canEditOldAnswers: boolean;
  canSelectMultipleAnswers: boolean;
  /** Seconds before somebody may answer again. */
  waitingTime: number;
  /** Answers refer to a question by its place in this list. */
  questions: SurveyQuestion[];
  answers: SurveyQuestionAnswer[][];
  meta?: Meta;
}

export interface SurveyQuestion {
  /** Negative: not stored yet. */
  id: number;
  answerOptions: SurveyAnswerOption[];
  content: QuestionContent;
  /** Place in the drawn graph. */
  position: { x: number; y: number };
  /** Null: as the survey says. */
  displayStyle: SurveyDisplayStyle | null;
  /** Null: as the survey says. */
  canSelectMultipleAnswers: boolean | null;
}

export interface SurveyAnswerOption {
  /** Negative: not stored yet. */
  id: number;
  content: QuestionContent;
  /** The participant writes an answer of his own. */
  isFreeText: boolean;
  /** Id of the question that this answer leads to. */
  nextQuestion?: number;
}

/** What was answered to one question. */
export interface SurveyQuestionAnswer {
  questionIndex: number;
  answerIndices: number[];
  /** Own answers, by the index of their option. */
  texts: { text: string; index: number }[];
}

/** One person's answers to a survey. */
export interface SurveyAnswer {
  id: number;
  /** German name of the role of who answered. */
  role: string;
  answeredAt: Date;
  /** Absent: never changed. */
  answerEditedAt?: Date;
  /** Name of the link through which the survey was opened. */
  name: string;
  panelId: number;
  answers: SurveyQuestionAnswer[];
}
