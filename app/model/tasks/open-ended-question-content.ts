import type { QuestionContent } from '../contents/question-content';

export interface OpenEndedQuestion {
  /** A UUID. */
  id: string;
  answer?: QuestionContent;
  question?: QuestionContent;
}

/** A task that a person grades. It carries no `type`: the key of the marker tells it, whose value is always absent. */
export interface OpenEndedQuestionContent {
  _openEndedQuestionTaskContentMarker: undefined;
  /** For the whole task. */
  points: number;
  questions: OpenEndedQuestion[];
}
