/*
 * Builds most tasks out of one set of optional media, which serves for the task's own body as well
 * as for its answers, entries, categories and items. Entries, items and labels that are read
 * extend their request form by an id, while the tasks themselves start from two separate bases.
 * H5P tasks stand apart with one shape for both directions, and open-ended questions with a
 * generic that is filled with the part's type.
 */
import type { BoxedAudioContentRecord, LocationRecord } from './boxed-content.record';
import type {
  AudioContentRecord,
  ContentStyleRecord,
  PictureContentRecord,
  QuestionContentRecord,
  QuestionContentRequest,
  TextContentRecord,
  VideoContentRecord,
} from './media.record';

/**
 * Tasks. Answers and requests differ on purpose: the service gives ids to entries, items and labels, counts the
 * errors, and writes the thumbnail's name in another way than it reads it.
 */
export interface TaskMediaRecord {
  pictureContent?: PictureContentRecord | null;
  textContent?: TextContentRecord | null;
  audioContent?: AudioContentRecord | null;
  videoContent?: VideoContentRecord | null;
  style?: ContentStyleRecord | null;
}

interface TaskRecord extends TaskMediaRecord {
  points: number;
  /**
   * Differs from the request's `thumbnailUrl` only in case. Both are optional, so a forgotten
   * conversion loses the thumbnail without a type error.
   */
  thumbnailURL?: string | null;
}

interface TaskRequest extends TaskMediaRecord {
  points: number;
  thumbnailUrl?: string | null;
}

export interface MultipleChoiceAnswerRecord extends TaskMediaRecord {
  correct: boolean;
}

interface MultipleChoice {
  /**
   * Answers have no id, which is why one type does for both directions.
   */
  answers: MultipleChoiceAnswerRecord[];
  /**
   * Stated beside the answers; the type doesn't tie it to how many of them are `correct`.
   */
  hasMultipleCorrectAnswers: boolean;
  partialPoints?: number | null;
}

export interface MultipleChoiceContentRecord extends TaskRecord, MultipleChoice {}
export interface MultipleChoiceContentRequest extends TaskRequest, MultipleChoice {}

export interface OrderingEntryRequest extends TaskMediaRecord {
  /** Counted from 0. */
  orderNumber: number;
  isFixedAtStart: boolean;
}

/**
 * A record also fits where the request is expected, so an `id` that is still on it passes the type
 * check unnoticed.
 */
export interface OrderingEntryRecord extends OrderingEntryRequest {
  id: number;
}

export interface OrderingTaskContentRecord extends TaskRecord {
  entriesToOrder: OrderingEntryRecord[];
}

export interface OrderingTaskContentRequest extends TaskRequest {
  entriesToOrder: OrderingEntryRequest[];
}

export interface CategoryAssignmentItemRequest extends TaskMediaRecord {
  /** Place of the right category in `categories`. */
  categoryIndex: number;
}

export interface CategoryAssignmentItemRecord extends CategoryAssignmentItemRequest {
  id: number;
}

export interface CategoryAssignmentTaskContentRecord extends TaskRecord {
  /**
   * Items refer to categories by place, so moving or removing one means adjusting each affected
   * `categoryIndex` as well.
   */
  categories: TaskMediaRecord[];
  items: CategoryAssignmentItemRecord[];
}

export interface CategoryAssignmentTaskContentRequest extends TaskRequest {
  categories: TaskMediaRecord[];
  /**
   * Answers call this list `items`.
   */
  itemsToAssign: CategoryAssignmentItemRequest[];
}

export interface SpotTheErrorsTaskContentRecord extends TaskRecord {
  errors: BoxedAudioContentRecord[];
  errorCount?: number | null;
}

export interface SpotTheErrorsTaskContentRequest extends TaskRequest {
  errors: BoxedAudioContentRecord[];
}

export interface LabelArrowRecord {
  location: LocationRecord;
  style: { fillColor: string; width: number; borderColor: string; borderWidth: number };
}

export interface LabelRequest {
  correctTexts: string[];
  location: LocationRecord;
  arrows: LabelArrowRecord[];
}

export interface LabelRecord extends LabelRequest {
  id: number;
}

export interface LabelSuggestionRecord {
  /**
   * Required here, unlike in the shared media: a suggestion may lack audio but not text.
   */
  textContent: TextContentRecord;
  audioContent?: AudioContentRecord | null;
}

/**
 * Without the video, so code that handles the media of several kinds of task can't read
 * `videoContent` here.
 */
export interface LabelingTaskContentRecord extends Omit<TaskRecord, 'videoContent'> {
  labels: LabelRecord[];
  suggestions: LabelSuggestionRecord[];
}

export interface LabelingTaskContentRequest extends Omit<TaskRequest, 'videoContent'> {
  labels: LabelRequest[];
  suggestions: LabelSuggestionRecord[];
}

/** `taskId` is always sent empty. */
export interface H5pTaskContentRecord {
  h5pContentId: string;
  points: number;
  maxPoints?: number | null;
  taskId: string;
  library: string;
  /**
   * Text and style are the only shared media fields an H5P task has.
   */
  textContent?: TextContentRecord | null;
  style?: ContentStyleRecord | null;
}

/**
 * `Part` is the sole difference between the directions. The question's `id` is required in
 * requests too, so the sender supplies it, and since logged text answers name it as `questionId`,
 * an existing question has to keep it.
 */
export interface OpenEndedQuestions<Part> {
  points: number;
  questions: {
    /** A UUID. */
    id: string;
    answer?: Part | null;
    question?: Part | null;
  }[];
}

export type OpenEndedQuestionContentRecord = OpenEndedQuestions<QuestionContentRecord>;
export type OpenEndedQuestionContentRequest = OpenEndedQuestions<QuestionContentRequest>;
