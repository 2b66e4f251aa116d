import type {
  CategoryAssignmentGuess,
  H5pTaskGuess,
  LabelingGuess,
  MultipleChoiceGuess,
  OrderingGuess,
  SpotTheErrorsGuess,
} from './guesses';

/** What a participant ticked and wrote on the pictures of a page. */
export interface PageInteraction {
  contentReferenceId: number;
  checkboxInteractions: { checkboxId: number; checked: boolean }[];
  inputboxInteractions: { inputboxId: number; text: string }[];
}

/** A participant's answer to an open-ended question. */
export interface OpenEndedQuestionTextAnswer {
  id: number;
  questionId: string;
  contentReferenceId: number;
  panelLogId: number;
  text: string;
  /** Absent until somebody has graded the answer. */
  points?: number;
}

/** The protocol of one participant's way through a panel. */
export interface TaskResult {
  id: number;
  status: 'started' | 'ended' | 'canceled';
  startedAt: Date;
  endedAt?: Date;
  participantId: string;
  /** Percent. */
  result: number;
  panelId: number;
  totalPoints: number;
  gainedPoints: number;
  multipleChoiceGuesses: MultipleChoiceGuess[];
  orderingTaskGuesses: OrderingGuess[];
  categoryAssignmentTaskGuesses: CategoryAssignmentGuess[];
  spotTheErrorsTaskGuesses: SpotTheErrorsGuess[];
  labelingTaskGuesses: LabelingGuess[];
  h5pTaskGuesses: H5pTaskGuess[];
  pageInteractions: PageInteraction[];
  openEndedQuestionTextAnswers: OpenEndedQuestionTextAnswer[];
}
