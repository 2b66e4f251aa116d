import type { BoxedAudioContent } from '../../../model/contents/boxed-audio-content';

/**
 * What a participant has answered to the tasks of a panel's pages: one record for each page that holds a task.
 * The displays fill in the guess, the guess services the solution; both change the record in place.
 */

export interface Point {
  x: number;
  y: number;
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
  errorBoxes: BoxedAudioContent[];
  /** Which touched points hit an error; present once results may be shown. */
  isCorrectGuessMap?: Map<Point, boolean>;
  /** Which errors the participant found; present once results may be shown. */
  wasLocationGuessedMap?: Map<BoxedAudioContent, boolean>;
  finished: boolean;
}

export interface LabelingGuessData {
  contentId: number;
  /** By label id, written as text. */
  guessedLabelTexts: Map<string, string>;
  /** As the service wrote them. Absent where nothing is sent any more. */
  labelIds?: readonly number[];
  /** Accepted texts by label id, written as text. */
  correctLabelTexts?: Map<string, string[]>;
}

export interface H5pGuessData {
  contentId: number;
  /** The content's id on the H5P service. */
  h5pContentId: string;
  /** The H5P library that plays the content. */
  library: string;
  /** The result has been sent to the protocol. */
  answered: boolean;
  /** -1 until the result is known. */
  maxScore: number;
  /** -1 until the result is known. */
  score: number;
  /** Names this attempt on the H5P service. */
  taskId: string;
  /** Somebody has chosen something. */
  isBegun?: boolean;
}

/** The boxes that a participant ticked and filled in on one picture page. */
export interface PageInteractionRequest {
  contentId: number;
  checkboxInteractions: { checkboxId: number; checked: boolean }[];
  inputboxInteractions: { inputboxId: number; text: string }[];
}
