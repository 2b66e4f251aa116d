/*
 * Ties each content type to the kind that handles it and answers the editor's questions about a
 * content by looking it up there. Main contents are read and written here, in the request of a
 * page or area. Boxes have a table and functions of their own and join in only for what both sorts
 * share. Reading walks through the whole table of main kinds, while writing picks one entry by the
 * content's type.
 */
import type { ContentType } from '../../model/contents/content-type';
import type { ContentRequests, MainType } from '../../model/editor/content-requests';
import type { EditorContent } from '../../model/editor/editor-content';
import type { CompositionContentRequest } from '../../model/mappers/records/composition-content.record';
import { boxKinds } from './box-kinds';
import type { ContentKind, MainKind } from './content-kind';
import { audioKind } from './audio/audio-kind';
import { categoryAssignmentKind } from './category-assignment/category-assignment-kind';
import { gameKind } from './game/game-kind';
import { h5pKind } from './h5p/h5p-kind';
import { labelingKind } from './labeling/labeling-kind';
import { listKind } from './list/list-kind';
import { multipleChoiceKind } from './multiple-choice/multiple-choice-kind';
import { openEndedQuestionKind } from './open-ended-question/open-ended-question-kind';
import { orderingKind } from './ordering/ordering-kind';
import { pdfKind } from './pdf/pdf-kind';
import { pictureKind } from './picture/picture-kind';
import { spotTheErrorsKind } from './spot-the-errors/spot-the-errors-kind';
import { surveyKind } from './survey/survey-kind';
import { textKind } from './text/text-kind';
import { videoKind } from './video/video-kind';
import { webKind } from './web/web-kind';
import { widgetKind } from './widget/widget-kind';
import { youTubeKind } from './you-tube/you-tube-kind';

/** In the order in which a stored page is read. */
const mainKinds: { [Type in MainType]: MainKind<Type> } = {
  AudioContent: audioKind,
  PictureContent: pictureKind,
  PdfContent: pdfKind,
  VideoContent: videoKind,
  TextContent: textKind,
  WebContent: webKind,
  GameContent: gameKind,
  MultipleChoiceContent: multipleChoiceKind,
  OrderingTaskContent: orderingKind,
  CategoryAssignmentTaskContent: categoryAssignmentKind,
  SpotTheErrorsTaskContent: spotTheErrorsKind,
  LabelingTaskContent: labelingKind,
  OpenEndedQuestionTaskContent: openEndedQuestionKind,
  H5pTaskContent: h5pKind,
  SurveyContent: surveyKind,
  ListContent: listKind,
  YouTubeContent: youTubeKind,
  WidgetContent: widgetKind,
};

/**
 * Offers only what `ContentKind` declares. `read` and `write` stay with the separate tables, as
 * boxes and main contents take different requests.
 */
const kinds: { [Type in ContentType]: ContentKind<Type> } = { ...mainKinds, ...boxKinds };

/**
 * Needs no more than an object with a `type`, so a kind can be looked up before there is a record.
 */
export function kindOf<Type extends ContentType>({ type }: { type: Type }): ContentKind<Type> {
  return kinds[type] as ContentKind<Type>;
}

/**
 * A box gives false, and the compiler narrows the content's type along with the answer.
 */
export function isMainContent(content: EditorContent): content is EditorContent<MainType> {
  return content.type in mainKinds;
}

/**
 * False for boxes, and also for main kinds that don't set the flag, as `!!` turns undefined into
 * false.
 */
export function needsWholePage(content: EditorContent): boolean {
  return isMainContent(content) && !!mainKinds[content.type].needsWholePage;
}

/**
 * Some kinds append to a list, others fill a single field. For the latter, a second content of the
 * same type in one request replaces the first.
 */
export function writeMainContent<Type extends MainType>(request: CompositionContentRequest, content: EditorContent<Type>): void {
  (mainKinds[content.type] as MainKind<Type>).write(request, content);
}

/** The contents of an area by their kinds, without pictures that have boxes. */
export function readMainContents(request: CompositionContentRequest): [MainType, ContentRequests[MainType]][] {
  // Kinds with a single field return an array of one that may hold null or undefined, and the
  // inner `flatMap` drops those. Two sounds and a null `multipleChoiceContent` thus give two audio
  // pairs and nothing for the question.
  return (Object.keys(mainKinds) as MainType[]).flatMap((type) =>
    mainKinds[type].read(request).flatMap((record): [MainType, ContentRequests[MainType]][] => (record ? [[type, record]] : [])),
  );
}
