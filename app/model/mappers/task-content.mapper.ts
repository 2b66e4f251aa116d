/*
 * Converts the contents of tasks, such as multiple choice, ordering, labelling and H5P, from
 * records to models and back into requests. Each kind has a reader and a writer of its own; the
 * media and points they have in common go through the helpers at the end. Most readers call
 * constructors with arguments by position, so their order here must follow the classes. The
 * prefixes for pictures and videos are only passed on to the media readers, and nothing is kept
 * between calls.
 */
import type { AudioContent } from '../contents/audio-content';
import type { ContentStyle } from '../contents/content-style';
import type { PictureContent } from '../contents/picture-content';
import type { TextContent } from '../contents/text-content';
import type { VideoContent } from '../contents/video-content';
import { CategoryAssignmentItem, CategoryAssignmentTaskContent } from '../tasks/category-assignment-task-content';
import { H5pTaskContent } from '../tasks/h5p-task-content';
import { LabelArrow, LabelArrowStyle, LabelingLabel, LabelingSuggestion, LabelingTaskContent } from '../tasks/labeling-task-content';
import { MultipleChoiceAnswer, MultipleChoiceContent } from '../tasks/multiple-choice-content';
import type { OpenEndedQuestionContent } from '../tasks/open-ended-question-content';
import { OrderingEntry, OrderingTaskContent } from '../tasks/ordering-task-content';
import { SpotTheErrorsArea, SpotTheErrorsTaskContent } from '../tasks/spot-the-errors-task-content';
import { TaskMedia } from '../tasks/task-media';
import { fromAudioContentDto, toAudioContentRequest } from './audio-content.mapper';
import { fromDrawnLocationDto, toLocationRequest } from './box-location.mapper';
import { readBoxedAudio } from './boxed-content.mapper';
import { toBoxedAudioContentRequest } from './boxed-content-request.mapper';
import { fromContentStyleDto, toContentStyleRequest } from './content-style.mapper';
import { fromPictureContentDto, toPictureContentRequest } from './picture-content.mapper';
import { fromQuestionContentDto, toQuestionContentRequest, trimQuestionPicture } from './question-content.mapper';
import { type Incomplete, given, readAll } from './reading';
import type {
  CategoryAssignmentTaskContentRecord,
  CategoryAssignmentTaskContentRequest,
  H5pTaskContentRecord,
  LabelArrowRecord,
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
  TaskMediaRecord,
} from './records/task.record';
import { fromTextContentDto, toTextContentRequest } from './text-content.mapper';
import { fromVideoContentDto, toVideoContentRequest } from './video-content.mapper';

/** Tasks read their lists whole or not at all: guesses, categories and the right order go by places in them. */
export function fromMultipleChoiceContentDto(
  record: Incomplete<MultipleChoiceContentRecord>,
  picturePrefix: string,
  videoPrefix: string,
): MultipleChoiceContent {
  // `readMedia` fills five arguments in a row, so `thumbnailURL` must follow it. An answer that
  // does not say whether it is correct counts as wrong. `partialPoints` is passed on as it
  // arrives, without a default.
  return new MultipleChoiceContent(
    record.hasMultipleCorrectAnswers ?? false,
    readAll(
      record.answers,
      'multiple-choice answers',
      (answer) => new MultipleChoiceAnswer(answer.correct ?? false, ...readMedia(answer, picturePrefix, videoPrefix)),
    ),
    readPoints(record),
    record.partialPoints,
    ...readMedia(record, picturePrefix, videoPrefix),
    record.thumbnailURL ?? undefined,
  );
}

/**
 * The order of the answers must be kept, because guesses name them by place: [0, 2] means the
 * first and the third. The thumbnail is called `thumbnailURL` in records and models but
 * `thumbnailUrl` in requests, here and in the other writers.
 */
export function toMultipleChoiceContentRequest(task: MultipleChoiceContent): MultipleChoiceContentRequest {
  return {
    answers: task.answers.map((answer) => ({ correct: answer.correct ?? false, ...toMediaRequest(answer) })),
    points: task.points,
    partialPoints: task.partialPoints,
    hasMultipleCorrectAnswers: task.hasMultipleCorrectAnswers,
    ...toMediaRequest(task),
    thumbnailUrl: task.thumbnailURL,
  };
}

/**
 * For an entry the media stand in the middle: id and order number come before them,
 * `isFixedAtStart` after them. A missing order number stays `undefined` instead of becoming 0,
 * which would be a place of its own.
 */
export function fromOrderingTaskContentDto(
  record: Incomplete<OrderingTaskContentRecord>,
  picturePrefix: string,
  videoPrefix: string,
): OrderingTaskContent {
  return new OrderingTaskContent(
    readAll(
      record.entriesToOrder,
      'entries to order',
      (entry) =>
        new OrderingEntry(
          given(entry.id, 0, 'id of an entry to order'),
          entry.orderNumber ?? undefined,
          ...readMedia(entry, picturePrefix, videoPrefix),
          entry.isFixedAtStart ?? undefined,
        ),
    ),
    readPoints(record),
    ...readMedia(record, picturePrefix, videoPrefix),
    record.thumbnailURL ?? undefined,
  );
}

/**
 * Entries go out without their ids. One without an order number is sent as -1, while 0 is kept,
 * since `??` replaces only `null` and `undefined`.
 */
export function toOrderingTaskContentRequest(task: OrderingTaskContent): OrderingTaskContentRequest {
  return {
    entriesToOrder: task.entriesToOrder.map((entry) => ({
      orderNumber: entry.orderNumber ?? -1,
      isFixedAtStart: entry.isFixedAtStart ?? false,
      ...toMediaRequest(entry),
    })),
    ...toMediaRequest(task),
    points: task.points,
    thumbnailUrl: task.thumbnailURL,
  };
}

/**
 * Categories have no id; an item names its category by place, so `categoryIndex` 1 means the
 * second one. If a damaged first category were left out, that item would point to what used to be
 * the third. This is why the list is read with `readAll` and not entry by entry.
 */
export function fromCategoryAssignmentTaskContentDto(
  record: Incomplete<CategoryAssignmentTaskContentRecord>,
  picturePrefix: string,
  videoPrefix: string,
): CategoryAssignmentTaskContent {
  return new CategoryAssignmentTaskContent(
    readAll(record.categories, 'categories', (category) => new TaskMedia(...readMedia(category, picturePrefix, videoPrefix))),
    readAll(
      record.items,
      'items to assign',
      (item) =>
        new CategoryAssignmentItem(
          given(item.id, 0, 'id of an item to assign'),
          given(item.categoryIndex, 0, 'category of an item'),
          ...readMedia(item, picturePrefix, videoPrefix),
        ),
    ),
    readPoints(record),
    ...readMedia(record, picturePrefix, videoPrefix),
    record.thumbnailURL ?? undefined,
  );
}

/**
 * The items are called `itemsToAssign` in the request and lose their ids; their `categoryIndex`
 * stays right because `map` keeps the order of the categories. `toMediaRequest` is handed to `map`
 * directly, so a second parameter added to it would receive the place in the list.
 */
export function toCategoryAssignmentTaskContentRequest(task: CategoryAssignmentTaskContent): CategoryAssignmentTaskContentRequest {
  return {
    categories: task.categories.map(toMediaRequest),
    itemsToAssign: task.items.map((item) => ({ categoryIndex: item.categoryIndex, ...toMediaRequest(item) })),
    points: task.points,
    ...toMediaRequest(task),
    thumbnailUrl: task.thumbnailURL,
  };
}

/**
 * `readBoxedAudio` gives the arguments of an area in the order of its constructor, as `readMedia`
 * does for the media. A missing `errorCount` stays `undefined` and is not derived from the number
 * of areas.
 */
export function fromSpotTheErrorsTaskContentDto(
  record: Incomplete<SpotTheErrorsTaskContentRecord>,
  picturePrefix: string,
  videoPrefix: string,
): SpotTheErrorsTaskContent {
  return new SpotTheErrorsTaskContent(
    readAll(record.errors, 'errors to find', (error) => new SpotTheErrorsArea(...readBoxedAudio(error))),
    readPoints(record),
    record.errorCount ?? undefined,
    ...readMedia(record, picturePrefix, videoPrefix),
    record.thumbnailURL ?? undefined,
  );
}

/**
 * Sends the areas, points and media; `errorCount` is not part of what is sent.
 */
export function toSpotTheErrorsTaskContentRequest(task: SpotTheErrorsTaskContent): SpotTheErrorsTaskContentRequest {
  return {
    errors: task.errors.map(toBoxedAudioContentRequest),
    points: task.points,
    ...toMediaRequest(task),
    thumbnailUrl: task.thumbnailURL,
  };
}

/**
 * Labelling has no video, so the media are read one by one: spreading `readMedia` would put a
 * video where the style belongs. Unlike in the other tasks, the points come first. A suggestion
 * must have a text, so a missing one is read from an empty object, and the `!` relies on the
 * reader returning a text for it.
 */
export function fromLabelingTaskContentDto(record: Incomplete<LabelingTaskContentRecord>, picturePrefix: string): LabelingTaskContent {
  return new LabelingTaskContent(
    readPoints(record),
    readAll(
      record.labels,
      'labels',
      (label) =>
        new LabelingLabel(
          given(label.id, 0, 'id of a label'),
          readAll(label.correctTexts, 'texts of a label', (text) => text),
          fromDrawnLocationDto(label.location),
          readAll(label.arrows, 'arrows of a label', readArrow),
        ),
    ),
    readAll(
      record.suggestions,
      'suggested labels',
      (suggestion) =>
        new LabelingSuggestion(
          fromTextContentDto(given(suggestion.textContent, {}, 'text of a suggested label'))!,
          fromAudioContentDto(suggestion.audioContent),
        ),
    ),
    fromPictureContentDto(record.pictureContent, picturePrefix),
    fromTextContentDto(record.textContent),
    fromAudioContentDto(record.audioContent),
    fromContentStyleDto(record.style),
    record.thumbnailURL ?? undefined,
  );
}

/**
 * Each part of the style falls back by itself. An arrow with only the fill colour '#ff0000' keeps
 * it and gets the width 20 and a white border of width 1; one without any style becomes black with
 * the same measures.
 */
function readArrow({ location, style }: Incomplete<LabelArrowRecord>): LabelArrow {
  return new LabelArrow(
    fromDrawnLocationDto(location),
    new LabelArrowStyle(
      given(style?.fillColor, '#000000', 'colour of an arrow'),
      given(style?.width, 20, 'width of an arrow'),
      given(style?.borderColor, '#ffffff', 'border colour of an arrow'),
      given(style?.borderWidth, 1, 'border width of an arrow'),
    ),
  );
}

/**
 * Labels go out without their ids. The texts are copied, so changing the request's list leaves the
 * task alone. Optional contents pass through `&&`, which keeps `undefined` and spares the writers
 * a missing content.
 */
export function toLabelingTaskContentRequest(task: LabelingTaskContent): LabelingTaskContentRequest {
  return {
    labels: task.labels.map(({ correctTexts, location, arrows }) => ({
      correctTexts: [...correctTexts],
      location: toLocationRequest(location),
      arrows: arrows.map((arrow) => {
        // Picks the four values into a plain object, so the request does not share the style
        // object of the task.
        const { fillColor, width, borderColor, borderWidth } = arrow.style;
        return { location: toLocationRequest(arrow.location), style: { fillColor, width, borderColor, borderWidth } };
      }),
    })),
    suggestions: task.suggestions.map(({ textContent, audioContent }) => ({
      textContent: toTextContentRequest(textContent),
      audioContent: audioContent && toAudioContentRequest(audioContent),
    })),
    points: task.points,
    pictureContent: task.pictureContent && toPictureContentRequest(task.pictureContent),
    audioContent: task.audioContent && toAudioContentRequest(task.audioContent),
    textContent: task.textContent && toTextContentRequest(task.textContent),
    style: toContentStyleRequest(task.style),
    thumbnailUrl: task.thumbnailURL,
  };
}

/**
 * The id is turned into a text here and in the reading of guesses alike. Were 12 kept as a number
 * on one side and '12' on the other, a strict comparison would not bring the exercise and its
 * guess together. There are no prefixes, since neither pictures nor videos are read.
 */
export function fromH5pTaskContentDto(record: Incomplete<H5pTaskContentRecord>): H5pTaskContent {
  return new H5pTaskContent(
    String(given(record.h5pContentId, '', 'id of an H5P content')), // some services give a number
    readPoints(record),
    record.maxPoints ?? undefined,
    record.taskId ?? '',
    record.library ?? '',
    fromTextContentDto(record.textContent),
    fromContentStyleDto(record.style),
  );
}

/**
 * The request has the same shape as the record, so no type of its own exists for it. A task loaded
 * with the `taskId` 'run' is sent with an empty one, while the task itself keeps its value.
 */
export function toH5pTaskContentRequest(task: H5pTaskContent): H5pTaskContentRecord {
  return {
    h5pContentId: task.h5pContentId,
    textContent: task.textContent && toTextContentRequest(task.textContent),
    maxPoints: task.maxPoints,
    points: task.points,
    style: toContentStyleRequest(task.style),
    // Belongs to one participant's run, not to the page.
    taskId: '',
    library: task.library,
  };
}

/**
 * Builds a plain object, not an instance of a class, and therefore sets the marker key itself,
 * with no value. Question ids are texts here, unlike the numbers in other tasks. A question may
 * lack its `answer` or its `question`; either then stays `undefined`.
 */
export function fromOpenEndedQuestionContentDto(
  record: Incomplete<OpenEndedQuestionContentRecord>,
  picturePrefix: string,
): OpenEndedQuestionContent {
  return {
    _openEndedQuestionTaskContentMarker: undefined,
    points: readPoints(record),
    questions: readAll(record.questions, 'open-ended questions', ({ id, answer, question }) => ({
      id: given(id, '', 'id of an open-ended question'),
      answer: answer ? fromQuestionContentDto(answer, picturePrefix) : undefined,
      question: question ? fromQuestionContentDto(question, picturePrefix) : undefined,
    })),
  };
}

/**
 * `answer` and `question` are passed on without a check, so `toQuestionContentRequest` and
 * `trimQuestionPicture` have to cope with `undefined`. The marker of the model is not sent.
 */
export function toOpenEndedQuestionContentRequest(task: OpenEndedQuestionContent): OpenEndedQuestionContentRequest {
  return {
    points: task.points,
    questions: task.questions.map(({ id, answer, question }) => ({
      id,
      answer: trimQuestionPicture(toQuestionContentRequest(answer)),
      question: trimQuestionPicture(toQuestionContentRequest(question)),
    })),
  };
}

/**
 * A tuple of fixed length, because the compiler lets only such a list be spread into separate
 * constructor arguments and checks each by its place. Changing the order here means changing the
 * constructors that take it.
 */
type Media = [
  pictureContent: PictureContent | undefined,
  textContent: TextContent | undefined,
  audioContent: AudioContent | undefined,
  videoContent: VideoContent | undefined,
  style: ContentStyle | undefined,
];

/** In the order in which all tasks and their parts take them. */
function readMedia(record: Incomplete<TaskMediaRecord>, picturePrefix: string, videoPrefix: string): Media {
  // Only the video is checked before its reader is called; the other readers are given missing
  // records as they are.
  return [
    fromPictureContentDto(record.pictureContent, picturePrefix),
    fromTextContentDto(record.textContent),
    fromAudioContentDto(record.audioContent),
    record.videoContent ? fromVideoContentDto(record.videoContent, videoPrefix) : undefined,
    fromContentStyleDto(record.style),
  ];
}

/**
 * Accepts anything that has the five media, be it a whole task, an answer or an item, and picks
 * just these. Ids, points and the like are dropped, so callers add what they need next to the
 * spread result. The style is handed over even when it is `undefined`.
 */
function toMediaRequest({ pictureContent, textContent, audioContent, videoContent, style }: TaskMedia): TaskMediaRecord {
  return {
    pictureContent: pictureContent && toPictureContentRequest(pictureContent),
    textContent: textContent && toTextContentRequest(textContent),
    audioContent: audioContent && toAudioContentRequest(audioContent),
    videoContent: videoContent && toVideoContentRequest(videoContent),
    style: toContentStyleRequest(style),
  };
}

/**
 * Missing points count as 0, so a task has a number in any case.
 */
function readPoints(record: { points?: number | null }): number {
  return given(record.points, 0, 'points of a task');
}
