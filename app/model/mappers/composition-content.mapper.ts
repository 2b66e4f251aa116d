/*
 * Converts what an area or a mapped reference shows between the service's records and
 * CompositionContent. Reading uses the address prefixes to turn file ids into URLs, and writing
 * cuts URLs back to ids. Each record is read inside noticeLosses; what the readers or the check
 * for unknown kinds leave out there ends up as isIncomplete on the content. Writing doesn't look
 * at that mark, so callers have to refuse incomplete content first, as toContentDescriptorRequest
 * does for pages. A new kind needs its name in contentKinds, a reader and a writer.
 */
import { CompositionContent } from '../contents/composition-content';
import { ListContent } from '../contents/list-content';
import { MappedContents } from '../contents/mapped-contents';
import { PdfContent } from '../contents/pdf-content';
import { PictureWithSubContent } from '../contents/picture-with-sub-content';
import { YouTubeContent } from '../contents/you-tube-content';
import { fromAudioContentDto, toAudioContentRequest } from './audio-content.mapper';
import { toPictureWithContentsRequest } from './boxed-content-request.mapper';
import {
  fromBoxedAudioContentDto,
  fromBoxedLinkContentDto,
  fromBoxedPictureContentDto,
  fromBoxedVideoContentDto,
  fromBoxedWebVideoContentDto,
  fromCheckboxContentDto,
  fromInputboxContentDto,
} from './boxed-content.mapper';
import { fileReference, prefixFileReference } from './file-reference';
import { fromPictureContentDto, toPictureContentRequest } from './picture-content.mapper';
import { type Incomplete, given, leaveOut, noticeLosses, readEach, readOptional } from './reading';
import type { PictureWithContentsRecord } from './records/boxed-content.record';
import type { CompositionContentRecord, CompositionContentRequest, MappedContentsRecord } from './records/composition-content.record';
import type { WidgetContentRecord } from './records/widget.record';
import {
  fromCategoryAssignmentTaskContentDto,
  fromH5pTaskContentDto,
  fromLabelingTaskContentDto,
  fromMultipleChoiceContentDto,
  fromOpenEndedQuestionContentDto,
  fromOrderingTaskContentDto,
  fromSpotTheErrorsTaskContentDto,
  toCategoryAssignmentTaskContentRequest,
  toH5pTaskContentRequest,
  toLabelingTaskContentRequest,
  toMultipleChoiceContentRequest,
  toOpenEndedQuestionContentRequest,
  toOrderingTaskContentRequest,
  toSpotTheErrorsTaskContentRequest,
} from './task-content.mapper';
import { fromSurveyReferenceDto, toSurveyReferenceRequest } from './survey-reference.mapper';
import { fromTextContentDto, toTextContentRequest } from './text-content.mapper';
import { fromVideoContentDto, toVideoContentRequest } from './video-content.mapper';
import { fromGameContentDto, fromWebContentDto, toGameContentRequest, toWebContentRequest } from './web-content.mapper';
import { fromWidgetContentDto, toWidgetContentRequest } from './widget-content.mapper';

/**
 * The satisfies clause lets the compiler reject a name that isn't a key of the record, but it
 * doesn't notice a key that is absent here. Such a kind would be read and still be reported as
 * unknown, and its page could no longer be saved. The element type is string because the names
 * looked up come from the service.
 */
const contentKinds = new Set<string>([
  'pictureContents',
  'textContents',
  'audioContents',
  'pictureWithContents',
  'videoContents',
  'pdfContents',
  'webContents',
  'gameContents',
  'multipleChoiceContent',
  'orderingTaskContent',
  'categoryAssignmentTaskContent',
  'spotTheErrorsTaskContent',
  'labelingTaskContent',
  'h5pTaskContent',
  'surveyContent',
  'listContents',
  'youTubeContents',
  'widgetContent',
  'openEndedQuestionContent',
] satisfies (keyof CompositionContentRecord)[]);

/**
 * pictureContent is no box, yet it has to be listed: its name ends in Content, so
 * noticeUnknownKinds would otherwise report it.
 */
const boxKinds = new Set<string>([
  'pictureContent',
  'boxedAudioContents',
  'boxedVideoContents',
  'boxedPictureContents',
  'checkboxContents',
  'inputboxContents',
  'boxedWebVideoContents',
  'boxedLinkContents',
] satisfies (keyof PictureWithContentsRecord)[]);

/** What can't be read is missing in the content, which is then marked as incomplete. */
export function fromCompositionContentDto(
  record: Incomplete<CompositionContentRecord>,
  picturePrefix: string,
  videoPrefix: string,
  pdfPrefix: string,
  htmlPrefix: string,
): CompositionContent {
  // Reading has to happen inside this callback, since isIncomplete tells what was lost during its
  // run. The flag is known once the last field is read, which is why it is set on the finished
  // model.
  const { model, isIncomplete } = noticeLosses(() => {
    noticeUnknownKinds(record, contentKinds);
    // Arguments go by position and have to follow the constructor's order. Lists come from
    // readEach and single tasks from readOptional, so one task that can't be read leaves the other
    // kinds in place. A clip that doesn't say otherwise plays with enhanced privacy; its other
    // switches start off.
    return new CompositionContent(
      given(record.id, 0, 'content reference'),
      readEach(record.pictureContents, 'pictures', (picture) => fromPictureContentDto(picture, picturePrefix)),
      readEach(record.textContents, 'texts', (text) => fromTextContentDto(text)!),
      readEach(record.audioContents, 'sounds', (audio) => fromAudioContentDto(audio)!),
      readEach(record.pictureWithContents, 'pictures with boxes', (picture) => readPictureWithBoxes(picture, picturePrefix, videoPrefix)),
      readEach(record.videoContents, 'videos', (video) => fromVideoContentDto(video, videoPrefix)),
      readEach(record.pdfContents, 'PDF documents', ({ file }) => new PdfContent(prefixFileReference(file, pdfPrefix))),
      readEach(record.webContents, 'web pages', (content) => fromWebContentDto(content, htmlPrefix)),
      readEach(record.gameContents, 'games', fromGameContentDto),
      readOptional(record.multipleChoiceContent, 'multiple-choice tasks', (task) =>
        fromMultipleChoiceContentDto(task, picturePrefix, videoPrefix),
      ),
      readOptional(record.orderingTaskContent, 'ordering tasks', (task) => fromOrderingTaskContentDto(task, picturePrefix, videoPrefix)),
      readOptional(record.categoryAssignmentTaskContent, 'category assignments', (task) =>
        fromCategoryAssignmentTaskContentDto(task, picturePrefix, videoPrefix),
      ),
      readOptional(record.spotTheErrorsTaskContent, 'spot-the-errors tasks', (task) =>
        fromSpotTheErrorsTaskContentDto(task, picturePrefix, videoPrefix),
      ),
      readOptional(record.labelingTaskContent, 'labelling tasks', (task) => fromLabelingTaskContentDto(task, picturePrefix)),
      readOptional(record.h5pTaskContent, 'H5P tasks', fromH5pTaskContentDto),
      readOptional(record.surveyContent, 'surveys', fromSurveyReferenceDto),
      readEach(record.listContents ?? [], 'lists', ({ listId, name }) => new ListContent(given(listId, 0, 'id of a list'), name ?? '')),
      readEach(
        record.youTubeContents,
        'clips',
        (clip) =>
          new YouTubeContent(
            clip.videoId ?? '',
            clip.enhancedPrivacyMode ?? true,
            clip.autoplay ?? false,
            clip.mute ?? false,
            clip.showControls ?? false,
            clip.forceClosedCaptions ?? false,
            clip.closedCaptionsLanguage ?? undefined,
          ),
      ),
      readOptional(record.widgetContent, 'widgets', (widget) => fromWidgetContentDto(widget as WidgetContentRecord)),
      readOptional(record.openEndedQuestionContent, 'open-ended questions', (task) => fromOpenEndedQuestionContentDto(task, picturePrefix)),
    );
  });
  // toContentDescriptorRequest relies on this mark: without it, a page with a dropped kind could
  // be saved and the service would lose that kind.
  model.isIncomplete = isIncomplete;
  return model;
}

export function toCompositionContentRequest(content: CompositionContent): CompositionContentRequest {
  return {
    audioContents: content.audioContents.map(toAudioContentRequest),
    textContents: content.textContents.map(toTextContentRequest),
    pictureContents: content.pictureContents.filter((picture) => !!picture).map(toPictureContentRequest),
    pictureWithContents: content.pictureWithSubContents.map(toPictureWithContentsRequest),
    pdfContents: content.pdfContents.map(({ filePath }) => ({ file: fileReference(filePath) })),
    videoContents: content.videoContents.map(toVideoContentRequest),
    webContents: content.webContents.map(toWebContentRequest),
    gameContents: content.gameContents.map(toGameContentRequest),
    multipleChoiceContent: content.multipleChoiceContent && toMultipleChoiceContentRequest(content.multipleChoiceContent),
    orderingTaskContent: content.orderingTaskContent && toOrderingTaskContentRequest(content.orderingTaskContent),
    categoryAssignmentTaskContent:
      content.categoryAssignmentTaskContent && toCategoryAssignmentTaskContentRequest(content.categoryAssignmentTaskContent),
    spotTheErrorsTaskContent: content.spotTheErrorsTaskContent && toSpotTheErrorsTaskContentRequest(content.spotTheErrorsTaskContent),
    h5pTaskContent: content.h5pTaskContent && toH5pTaskContentRequest(content.h5pTaskContent),
    labelingTaskContent: content.labelingTaskContent && toLabelingTaskContentRequest(content.labelingTaskContent),
    openEndedQuestionTaskContent: content.openEndedQuestion && toOpenEndedQuestionContentRequest(content.openEndedQuestion),
    surveyContent: content.surveyContent && toSurveyReferenceRequest(content.surveyContent),
    listContents: content.listContent.map(({ listId, name }) => ({ listId, name })),
    youTubeContents: content.youTubeContents.map((clip) => ({
      videoId: clip.videoId,
      enhancedPrivacyMode: clip.enhancedPrivacyMode,
      autoplay: clip.autoplay,
      mute: clip.mute,
      showControls: clip.showControls,
      forceClosedCaptions: clip.forceClosedCaptions,
      closedCaptionsLanguage: clip.closedCaptionsLanguage,
    })),
    widgetContent: content.widgetContent && toWidgetContentRequest(content.widgetContent),
  };
}

/**
 * Keys of a JSON object are text, so '7' becomes 7 and contents can be looked up by their numeric
 * reference. Every entry is read by a call of its own, so a loss in one doesn't mark the others. A
 * null entry gives an empty content instead of failing.
 */
export function fromMappedContents(
  record: Incomplete<MappedContentsRecord>,
  ...prefixes: [picture: string, video: string, pdf: string, html: string]
): MappedContents {
  // Without any mapped contents this is an empty list, and the resulting map is empty too.
  const contents = Object.entries(given(record.mappedContents, {}, 'mapped contents'));
  return new MappedContents(
    new Map(contents.map(([reference, content]) => [Number(reference), fromCompositionContentDto(content ?? {}, ...prefixes)])),
  );
}

/**
 * Runs inside the noticeLosses callback of fromCompositionContentDto, so an unknown kind of box
 * marks the whole content as incomplete, not just this picture.
 */
function readPictureWithBoxes(
  record: Incomplete<PictureWithContentsRecord>,
  picturePrefix: string,
  videoPrefix: string,
): PictureWithSubContent {
  noticeUnknownKinds(record, boxKinds);
  return new PictureWithSubContent(
    fromPictureContentDto(record.pictureContent, picturePrefix),
    readEach(record.boxedAudioContents, 'boxes with a sound', fromBoxedAudioContentDto),
    readEach(record.boxedVideoContents, 'boxes with a video', (box) => fromBoxedVideoContentDto(box, videoPrefix)),
    readEach(record.boxedPictureContents, 'boxes with a picture', (box) => fromBoxedPictureContentDto(box, picturePrefix)),
    readEach(record.checkboxContents, 'checkboxes', fromCheckboxContentDto),
    readEach(record.inputboxContents, 'inputboxes', fromInputboxContentDto),
    readEach(record.boxedWebVideoContents, 'boxes with a web video', fromBoxedWebVideoContentDto),
    readEach(record.boxedLinkContents, 'boxes with a link', fromBoxedLinkContentDto),
  );
}

/** A newer service may deliver kinds of content that this application doesn't know yet. */
function noticeUnknownKinds(record: object, knownKinds: Set<string>): void {
  for (const [name, value] of Object.entries(record)) {
    // Kinds are recognised by the ending Content or Contents, so new plain fields such as 'colour'
    // or 'holograms' pass unreported.
    const isUnknownKind = !knownKinds.has(name) && /Contents?$/.test(name);
    // An unknown kind matters only if it holds something: hologramContents with one entry is
    // reported, while null or an empty list is passed over, as saving the page would lose nothing.
    // An object counts even when it has no fields.
    if (isUnknownKind && value && (!Array.isArray(value) || value.length)) leaveOut(name, 'unknown kind', value);
  }
}
