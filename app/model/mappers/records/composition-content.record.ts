/*
 * Gathers everything one page cell can hold into a single object, with a list or a single slot for
 * each kind of content. Kinds that look alike in both directions stand once in a shared base,
 * while those with separate request types are declared both in the record and in the request. What
 * was read therefore has to be mapped kind by kind before a page is saved with it.
 */
import type { PictureWithContentsRecord, PictureWithContentsRequest } from './boxed-content.record';
import type {
  AudioContentRecord,
  GameContentRecord,
  ListContentRecord,
  PdfContentRecord,
  PictureContentRecord,
  SurveyReferenceRecord,
  TextContentRecord,
  VideoContentRecord,
  WebContentRecord,
  YouTubeContentRecord,
} from './media.record';
import type {
  CategoryAssignmentTaskContentRecord,
  CategoryAssignmentTaskContentRequest,
  H5pTaskContentRecord,
  LabelingTaskContentRecord,
  LabelingTaskContentRequest,
  MultipleChoiceContentRecord,
  MultipleChoiceContentRequest,
  OpenEndedQuestionContentRecord,
  OpenEndedQuestionContentRequest,
  OrderingTaskContentRecord,
  OrderingTaskContentRequest,
  SpotTheErrorsTaskContentRecord,
  SpotTheErrorsTaskContentRequest,
} from './task.record';
import type { WidgetContentRecord, WidgetContentRequest } from './widget.record';

/** What answers and requests name and write alike. */
interface PlainContents {
  pictureContents: PictureContentRecord[];
  textContents: TextContentRecord[];
  audioContents: AudioContentRecord[];
  videoContents: VideoContentRecord[];
  pdfContents: PdfContentRecord[];
  webContents: WebContentRecord[];
  gameContents: GameContentRecord[];
  /**
   * May be absent or null, unlike the other lists here, so it needs a fallback before it is
   * iterated.
   */
  listContents?: ListContentRecord[] | null;
  youTubeContents: YouTubeContentRecord[];
  surveyContent?: SurveyReferenceRecord | null;
  h5pTaskContent?: H5pTaskContentRecord | null;
}

/** The contents of one page cell, as the service answers with them. */
export interface CompositionContentRecord extends PlainContents {
  /** The content reference. */
  id: number;
  pictureWithContents: PictureWithContentsRecord[];
  /**
   * Answers may say null for a task that isn't there; the request's slots allow only a missing
   * property.
   */
  multipleChoiceContent?: MultipleChoiceContentRecord | null;
  orderingTaskContent?: OrderingTaskContentRecord | null;
  categoryAssignmentTaskContent?: CategoryAssignmentTaskContentRecord | null;
  spotTheErrorsTaskContent?: SpotTheErrorsTaskContentRecord | null;
  labelingTaskContent?: LabelingTaskContentRecord | null;
  openEndedQuestionContent?: OpenEndedQuestionContentRecord | null;
  widgetContent?: WidgetContentRecord | null;
}

/** The contents of one page cell, as a page is saved with them. */
export interface CompositionContentRequest extends PlainContents {
  pictureWithContents: PictureWithContentsRequest[];
  multipleChoiceContent?: MultipleChoiceContentRequest;
  orderingTaskContent?: OrderingTaskContentRequest;
  categoryAssignmentTaskContent?: CategoryAssignmentTaskContentRequest;
  spotTheErrorsTaskContent?: SpotTheErrorsTaskContentRequest;
  labelingTaskContent?: LabelingTaskContentRequest;
  /**
   * Answers call this `openEndedQuestionContent`. Copying by property name would leave it unset,
   * and as it is optional, that is no type error.
   */
  openEndedQuestionTaskContent?: OpenEndedQuestionContentRequest;
  widgetContent?: WidgetContentRequest;
}

/** GET `contents/mapped`: one property per content, named by its content reference. */
export interface MappedContentsRecord {
  /**
   * Ids become text as property names: the content with id 12 stands under "12".
   */
  mappedContents: Record<string, CompositionContentRecord>;
}
