import type { CompositionContentRecord, CompositionContentRequest } from '../../app/model/mappers/records/composition-content.record';
import type { ContentDescriptorRecord, ContentDescriptorRequest } from '../../app/model/mappers/records/content-descriptor.record';
import { type Exercise, pointsOf } from '../exercises/exercise';
import { fields } from '../store/schema';
import type { Store } from '../store/store';

/** What every list of pages must hold, wherever it comes from. */
export const pageShape = {
  type: 'array',
  items: fields({ layoutContent: fields({ cells: { type: 'array', items: fields({ content: 'object' }) } }) }),
};

const fileFields = ['file', 'manifestFile', 'thumbnailURL', 'thumbnailUrl'];

/** A caller may leave out the lists that it doesn't fill; answers always have them. */
const emptyLists = {
  textContents: [],
  pictureContents: [],
  audioContents: [],
  videoContents: [],
  pdfContents: [],
  webContents: [],
  gameContents: [],
  youTubeContents: [],
};

/** A copy in which files are named by their ids alone: requests may hold whole addresses of this service. */
export function withFileIds<T>(value: T, fields = fileFields): T {
  return JSON.parse(JSON.stringify(value), (key, field: unknown) =>
    fields.includes(key) && typeof field === 'string' ? field.slice(field.lastIndexOf('/') + 1) : field,
  ) as T;
}

/**
 * What is answered of pages that were sent: everything in them gets an id of its own. Ids that were sent don't
 * count, since copied pages carry those of their originals.
 * A content is stored for good under its reference, so that results of tasks can always be shown with it.
 */
export function storePages(store: Store, pages: ContentDescriptorRequest[]): ContentDescriptorRecord[] {
  const contents = store.records<CompositionContentRecord>('contents');
  const nextId = () => contents.nextId();
  return withFileIds(pages).map(({ hasSignificantChanges: _, layoutContent, ...page }) => ({
    ...page,
    displayTime: page.displayTime ?? null,
    layoutContent: {
      ...layoutContent,
      id: nextId(),
      cells: layoutContent.cells.map((cell) => ({
        ...cell,
        id: nextId(),
        content: contents.put(withPoints(answerOf(cell.content, nextId), store)),
      })),
    },
  }));
}

/** Only the H5P service knows how many points its exercises give. */
function withPoints(content: CompositionContentRecord, store: Store): CompositionContentRecord {
  const { h5pTaskContent: task } = content;
  const exercise = task && store.records<Exercise>('exercises').get(task.h5pContentId);
  if (!exercise) return content;
  const points = pointsOf(exercise);
  return { ...content, h5pTaskContent: { ...task, points, maxPoints: points } };
}

function answerOf(request: CompositionContentRequest, nextId: () => number): CompositionContentRecord {
  const {
    multipleChoiceContent,
    orderingTaskContent,
    categoryAssignmentTaskContent,
    spotTheErrorsTaskContent,
    labelingTaskContent,
    openEndedQuestionTaskContent,
    widgetContent,
    pictureWithContents = [],
    ...plain
  } = request;
  const numbered = <T extends object>(entries: T[]) => entries.map((entry) => ({ ...entry, id: nextId() }));
  const thumbnail = <T extends { thumbnailUrl?: string | null }>({ thumbnailUrl, ...rest }: T) => ({ ...rest, thumbnailURL: thumbnailUrl });
  return {
    ...emptyLists,
    ...plain,
    id: nextId(),
    pictureWithContents: pictureWithContents.map((picture) => ({
      ...picture,
      checkboxContents: numbered(picture.checkboxContents ?? []),
      inputboxContents: numbered(picture.inputboxContents ?? []),
    })),
    multipleChoiceContent: multipleChoiceContent && thumbnail(multipleChoiceContent),
    orderingTaskContent: orderingTaskContent && {
      ...thumbnail(orderingTaskContent),
      entriesToOrder: numbered(orderingTaskContent.entriesToOrder),
    },
    categoryAssignmentTaskContent: categoryAssignmentTaskContent && categoryTask(thumbnail(categoryAssignmentTaskContent), nextId),
    spotTheErrorsTaskContent: spotTheErrorsTaskContent && {
      ...thumbnail(spotTheErrorsTaskContent),
      errorCount: spotTheErrorsTaskContent.errors.length,
    },
    labelingTaskContent: labelingTaskContent && { ...thumbnail(labelingTaskContent), labels: numbered(labelingTaskContent.labels) },
    openEndedQuestionContent: openEndedQuestionTaskContent && {
      ...openEndedQuestionTaskContent,
      questions: openEndedQuestionTaskContent.questions.map(({ id, question, answer }) => ({
        id,
        question: question && thumbnail(question),
        answer: answer && thumbnail(answer),
      })),
    },
    widgetContent: widgetContent && {
      textToSpeech: widgetContent.textToSpeech,
      weatherWidget: widgetContent.weather && {
        forecastSettings: widgetContent.weather.forecast,
        locationSettings: widgetContent.weather.location,
      },
      dateTimeWidget: widgetContent.dateTime,
    },
  };
}

type CategoryTask = NonNullable<CompositionContentRequest['categoryAssignmentTaskContent']>;

function categoryTask({ itemsToAssign, ...task }: Omit<CategoryTask, 'thumbnailUrl'>, nextId: () => number) {
  return { ...task, items: itemsToAssign.map((item) => ({ ...item, id: nextId() })) };
}
