interface Guess<Answer> {
  /** Id of the content that holds the task. */
  contentReferenceId: number;
  answers: Answer[];
}

export interface OpenEndedQuestionTextAnswerRecord {
  id: number;
  questionId: string;
  contentReferenceId: number;
  panelLogId: number;
  text: string;
  /** Null: not graded yet. */
  points?: number | null;
}

/** The protocol of one participant's way through a panel. */
export interface PanelLogRecord {
  id: number;
  /** "started", "ended" or "canceled". */
  status: string;
  /** Date text. */
  startedAt: string;
  endedAt?: string | null;
  participantId: string;
  panelId: number;
  /** Percent. */
  result: number;
  totalPoints: number;
  gainedPoints: number;
  multipleChoiceGuesses: Guess<number>[];
  /** Ids of entries; an empty text for a place that was left free. */
  orderingTaskGuesses: Guess<number | ''>[];
  categoryAssignmentTaskGuesses: { contentReferenceId: number; items: { id: number; categoryIndex: number }[] }[];
  spotTheErrorsTaskGuesses: Guess<{ posX: number; posY: number }>[];
  labelingTaskGuesses: Guess<{ labelId: number; text: string }>[];
  h5pTaskGuesses: {
    contentReferenceId: number;
    contentId: number;
    h5pContentId: string;
    library: string;
    score: number;
    maxScore: number;
    taskId: string;
  }[];
  pageInteractions: {
    contentReferenceId: number;
    checkboxInteractions: { checkboxId: number; checked: boolean }[];
    inputboxInteractions: { inputboxId: number; text: string }[];
  }[];
  openEndedQuestionTextAnswers: OpenEndedQuestionTextAnswerRecord[];
}
