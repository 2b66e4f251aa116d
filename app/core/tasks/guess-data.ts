/**
 * What a participant has answered to the tasks of a panel's pages: one record for each page that holds a task.
 * The displays fill in the guess, the guess services the solution; both change the record in place.
 */

export interface Point {
  x: number;
  y: number;
}

/** An error on the task's picture; the location is given in percent of the picture. */
export interface ErrorBox {
  location: Point & { width: number; height: number };
  audioContent?: { file: string; volume: number } | null;
}

export interface MultipleChoiceGuessData {
  contentId: number;
  /** Indexes of the chosen answers. */
  selectedAnswers: number[];
  correctAnswers?: number[];
}

export interface OrderingGuessData {
  contentId: number;
  /** Entry ids in the chosen order; an empty text marks an empty slot. */
  guessedOrder: (number | '')[];
  correctOrder?: number[];
}

export interface CategoryAssignment {
  categoryIndex: number;
  taskItemId: number;
}

export interface CategoryAssignmentGuessData {
  contentId: number;
  guessedAssignments: CategoryAssignment[];
  correctAssignments?: CategoryAssignment[];
}

export interface SpotTheErrorsGuessData {
  contentId: number;
  guessedPositions: Point[];
  /** Errors found or revealed. */
  errorBoxes: ErrorBox[];
  /** Which touched points hit an error; present once results may be shown. */
  isCorrectGuessMap?: Map<Point, boolean>;
  /** Which errors the participant found; present once results may be shown. */
  wasLocationGuessedMap?: Map<ErrorBox, boolean>;
  finished: boolean;
}

export interface LabelingGuessData {
  contentId: number;
  /** By label id, written as text. */
  guessedLabelTexts: Map<string, string>;
  /** Accepted texts by label id, written as text. */
  correctLabelTexts?: Map<string, string[]>;
}
