import { type Fields, copyWith } from '../copy-with';
import type { CategoryAssignmentTaskContent } from '../tasks/category-assignment-task-content';
import type { H5pTaskContent } from '../tasks/h5p-task-content';
import type { LabelingTaskContent } from '../tasks/labeling-task-content';
import type { MultipleChoiceContent } from '../tasks/multiple-choice-content';
import type { OpenEndedQuestionContent } from '../tasks/open-ended-question-content';
import type { OrderingTaskContent } from '../tasks/ordering-task-content';
import type { SpotTheErrorsTaskContent } from '../tasks/spot-the-errors-task-content';
import type { WidgetSettings } from '../widgets/widget-settings';
import type { AudioContent } from './audio-content';
import { Content } from './content';
import type { GameContent } from './game-content';
import type { ListContent } from './list-content';
import type { PdfContent } from './pdf-content';
import type { PictureContent } from './picture-content';
import type { PictureWithSubContent } from './picture-with-sub-content';
import type { SurveyReference } from './survey-reference';
import type { TextContent } from './text-content';
import type { VideoContent } from './video-content';
import type { WebContent } from './web-content';
import type { YouTubeContent } from './you-tube-content';

/** Everything that one cell of a page holds, by kind. */
export class CompositionContent extends Content {
  /**
   * The stored content holds something that could not be read and is missing here. It can be shown, but must
   * never be sent back: the service would delete what is missing.
   */
  isIncomplete = false;

  constructor(
    /** The content reference, by which guesses and interactions name it. */
    readonly id: number,
    /** An entry is absent where the stored reference is of no use any more. */
    readonly pictureContents: (PictureContent | undefined)[] = [],
    readonly textContents: TextContent[] = [],
    readonly audioContents: AudioContent[] = [],
    readonly pictureWithSubContents: PictureWithSubContent[] = [],
    readonly videoContents: VideoContent[] = [],
    readonly pdfContents: PdfContent[] = [],
    readonly webContents: WebContent[] = [],
    readonly gameContents: GameContent[] = [],
    readonly multipleChoiceContent?: MultipleChoiceContent,
    readonly orderingTaskContent?: OrderingTaskContent,
    readonly categoryAssignmentTaskContent?: CategoryAssignmentTaskContent,
    readonly spotTheErrorsTaskContent?: SpotTheErrorsTaskContent,
    readonly labelingTaskContent?: LabelingTaskContent,
    readonly h5pTaskContent?: H5pTaskContent,
    readonly surveyContent?: SurveyReference,
    readonly listContent: ListContent[] = [],
    readonly youTubeContents: YouTubeContent[] = [],
    readonly widgetContent?: WidgetSettings,
    readonly openEndedQuestion?: OpenEndedQuestionContent,
  ) {
    super('CompositionContent');
  }

  withSurveyContent(surveyContent: SurveyReference | undefined): CompositionContent {
    return this.with({ surveyContent });
  }

  /** Keeps in mind what could not be read. */
  with(changes: Partial<Omit<Fields<CompositionContent>, 'type' | 'isIncomplete'>>): CompositionContent {
    return copyWith<CompositionContent>(this, changes);
  }
}
