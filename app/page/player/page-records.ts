import type {
  CategoryAssignmentGuessData,
  H5pGuessData,
  LabelingGuessData,
  MultipleChoiceGuessData,
  OrderingGuessData,
  PageInteractionRequest,
  SpotTheErrorsGuessData,
} from '../../core/resources/tasks/guess-data';
import type { PanelContentDescriptor } from '../../model/board/panel-content-descriptor';

/** What a participant does on one page, under the names by which the page's display takes it. */
export interface PageRecords {
  multipleChoiceData?: MultipleChoiceGuessData;
  orderingTaskData?: OrderingGuessData;
  categoryAssignmentTaskData?: CategoryAssignmentGuessData;
  spotTheErrorsTaskData?: SpotTheErrorsGuessData;
  labelingTaskData?: LabelingGuessData;
  h5pData?: H5pGuessData;
  pageInteractionData?: PageInteractionRequest;
}

/**
 * Empty records for what the page asks of people. Only its first cell can hold a task.
 *
 * @param showsResults whether each result is shown before the next page
 */
export function createPageRecords({ layoutContent }: PanelContentDescriptor, showsResults: boolean): PageRecords {
  const contents = layoutContent.cells.map(({ content }) => content);
  const withBoxes = contents.find(({ pictureWithSubContents: pictures }) =>
    pictures.some(({ checkboxContents, inputboxContents }) => checkboxContents.length + inputboxContents.length > 0),
  );
  const pageInteractionData = withBoxes && { contentId: withBoxes.id, checkboxInteractions: [], inputboxInteractions: [] };
  const [content] = contents;
  if (!content) return {};
  const { id: contentId, h5pTaskContent } = content;
  return {
    pageInteractionData,
    multipleChoiceData: content.multipleChoiceContent && { contentId, selectedAnswers: [] },
    orderingTaskData: content.orderingTaskContent && { contentId, guessedOrder: [] },
    categoryAssignmentTaskData: content.categoryAssignmentTaskContent && { contentId, guessedAssignments: [] },
    spotTheErrorsTaskData: content.spotTheErrorsTaskContent && {
      contentId,
      guessedPositions: [],
      errorBoxes: [],
      finished: false,
      ...(showsResults && { isCorrectGuessMap: new Map(), wasLocationGuessedMap: new Map() }),
    },
    labelingTaskData: content.labelingTaskContent && {
      contentId,
      guessedLabelTexts: new Map(),
      labelIds: content.labelingTaskContent.labels.map(({ id }) => id),
    },
    h5pData: h5pTaskContent && {
      contentId,
      h5pContentId: h5pTaskContent.h5pContentId,
      library: h5pTaskContent.library,
      answered: false,
      maxScore: -1,
      score: -1,
      taskId: crypto.randomUUID(),
    },
  };
}

/** The record is there before anybody has touched a box. */
export function isFilled({ checkboxInteractions, inputboxInteractions }: PageInteractionRequest): boolean {
  return checkboxInteractions.length + inputboxInteractions.length > 0;
}

/**
 * What was ticked and written on a page, with the content to which it belongs: staff see it drawn there. One record holds all
 * of a page while people work on it, under the first content that has boxes.
 */
export function interactionsByContent({ layoutContent }: PanelContentDescriptor, all: PageInteractionRequest): PageInteractionRequest[] {
  const others = layoutContent.cells.flatMap(({ content: { id: contentId, pictureWithSubContents: pictures } }) => {
    const checkboxIds = pictures.flatMap(({ checkboxContents }) => checkboxContents.map(({ id }) => id));
    const inputboxIds = pictures.flatMap(({ inputboxContents }) => inputboxContents.map(({ id }) => id));
    if (contentId === all.contentId || checkboxIds.length + inputboxIds.length === 0) return [];
    return {
      contentId,
      checkboxInteractions: all.checkboxInteractions.filter(({ checkboxId }) => checkboxIds.includes(checkboxId)),
      inputboxInteractions: all.inputboxInteractions.filter(({ inputboxId }) => inputboxIds.includes(inputboxId)),
    };
  });
  const first = {
    contentId: all.contentId,
    checkboxInteractions: all.checkboxInteractions.filter((each) => !others.some((other) => other.checkboxInteractions.includes(each))),
    inputboxInteractions: all.inputboxInteractions.filter((each) => !others.some((other) => other.inputboxInteractions.includes(each))),
  };
  return [first, ...others];
}
