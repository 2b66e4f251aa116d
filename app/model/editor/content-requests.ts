import type { ContentType } from '../contents/content-type';
import type {
  BoxedAudioContentRecord,
  BoxedLinkContentRecord,
  BoxedPictureContentRecord,
  BoxedVideoContentRecord,
  BoxedWebVideoContentRecord,
  CheckboxContentRequest,
  InputboxContentRequest,
} from '../mappers/records/boxed-content.record';
import type {
  AudioContentRecord,
  GameContentRecord,
  ListContentRecord,
  PdfContentRecord,
  PictureContentRecord,
  QuestionContentRequest,
  SurveyReferenceRecord,
  TextContentRecord,
  VideoContentRecord,
  WebContentRecord,
  YouTubeContentRecord,
} from '../mappers/records/media.record';
import type {
  CategoryAssignmentTaskContentRequest,
  H5pTaskContentRecord,
  LabelingTaskContentRequest,
  MultipleChoiceContentRequest,
  OpenEndedQuestions,
  OrderingTaskContentRequest,
  SpotTheErrorsTaskContentRequest,
} from '../mappers/records/task.record';
import type { WidgetContentRequest } from '../mappers/records/widget.record';

/** A thumbnail that is still to be stored travels with what it shows. */
export interface WithThumbnail {
  thumbnailObject?: File;
}

/** The thumbnail of the whole task lies in the first question's answer. */
export type EditedOpenEndedQuestions = OpenEndedQuestions<QuestionContentRequest & WithThumbnail>;

/**
 * What the page editor works on for each kind of content: the record with which the page will be saved. While it is
 * edited, a file may be named by the local address of what is still to be stored.
 */
export interface ContentRequests {
  TextContent: TextContentRecord;
  PictureContent: PictureContentRecord;
  AudioContent: AudioContentRecord;
  VideoContent: VideoContentRecord;
  /** New ones have a picture's style, too. */
  PdfContent: PdfContentRecord & Partial<PictureContentRecord>;
  WebContent: WebContentRecord;
  GameContent: GameContentRecord;
  ListContent: ListContentRecord;
  YouTubeContent: YouTubeContentRecord;
  BoxedPictureContent: BoxedPictureContentRecord;
  BoxedAudioContent: BoxedAudioContentRecord;
  BoxedVideoContent: BoxedVideoContentRecord;
  BoxedWebVideoContent: BoxedWebVideoContentRecord;
  BoxedLinkContent: BoxedLinkContentRecord;
  CheckboxContent: CheckboxContentRequest;
  InputboxContent: InputboxContentRequest;
  MultipleChoiceContent: MultipleChoiceContentRequest & WithThumbnail;
  OrderingTaskContent: OrderingTaskContentRequest & WithThumbnail;
  CategoryAssignmentTaskContent: CategoryAssignmentTaskContentRequest & WithThumbnail;
  SpotTheErrorsTaskContent: SpotTheErrorsTaskContentRequest & WithThumbnail;
  LabelingTaskContent: LabelingTaskContentRequest & WithThumbnail;
  OpenEndedQuestionTaskContent: EditedOpenEndedQuestions;
  H5pTaskContent: H5pTaskContentRecord;
  SurveyContent: SurveyReferenceRecord;
  WidgetContent: WidgetContentRequest;
}

/** Lie on a picture. */
export const boxTypes = [
  'BoxedAudioContent',
  'BoxedVideoContent',
  'BoxedPictureContent',
  'BoxedWebVideoContent',
  'BoxedLinkContent',
  'CheckboxContent',
  'InputboxContent',
] as const satisfies readonly ContentType[];

export type BoxType = (typeof boxTypes)[number];

/** Stands in an area by itself. */
export type MainType = Exclude<ContentType, BoxType>;
