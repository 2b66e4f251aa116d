/*
 * Offers the functions that make new contents and write pages through one injectable service. Most
 * members are simply those functions, held as fields. The makers of texts and checkboxes add the
 * default font styles of panel and page, which are fetched when the service is created and again
 * whenever textStyleChange$ emits. These makers answer at once with what fontStyles holds at that
 * moment and never wait for a request.
 */
import { Injectable, inject } from '@angular/core';
import {
  type DefaultFontStyle,
  SystemVariablesService,
  type TextStyleTarget,
} from '../core/resources/system-variables/system-variables.service';
import { toWidgetContentRequest } from '../model/mappers/widget-content.mapper';
import type { CheckboxContentRequest, LocationRecord } from '../model/mappers/records/boxed-content.record';
import type { PdfContentRecord, TextContentRecord, TextStyleRecord } from '../model/mappers/records/media.record';
import { createAudio } from './content-kinds/audio/audio-kind';
import { createBoxedAudio } from './content-kinds/boxed-audio/boxed-audio-kind';
import { createBoxedLink } from './content-kinds/boxed-link/boxed-link-kind';
import { createBoxedPicture } from './content-kinds/boxed-picture/boxed-picture-kind';
import { createBoxedVideo } from './content-kinds/boxed-video/boxed-video-kind';
import { createBoxedWebVideo } from './content-kinds/boxed-web-video/boxed-web-video-kind';
import {
  createCategory,
  createCategoryAssignmentTask,
  createCategoryItem,
} from './content-kinds/category-assignment/category-assignment-kind';
import { createCheckbox } from './content-kinds/checkbox/checkbox-kind';
import { createInputbox } from './content-kinds/inputbox/inputbox-kind';
import { createLabel, createLabelingTask, createSuggestion } from './content-kinds/labeling/labeling-kind';
import { createMultipleChoice, createMultipleChoiceAnswer } from './content-kinds/multiple-choice/multiple-choice-kind';
import { createOrderingEntry, createOrderingTask } from './content-kinds/ordering/ordering-kind';
import { createPicture } from './content-kinds/picture/picture-kind';
import { createTaskStyle } from './content-kinds/shared/task';
import { createError, createSpotTheErrorsTask } from './content-kinds/spot-the-errors/spot-the-errors-kind';
import { createText, createTextStyle } from './content-kinds/text/text-kind';
import { createVideo } from './content-kinds/video/video-kind';
import { createHtmlPage, createWebPage } from './content-kinds/web/web-kind';
import { createClip } from './content-kinds/you-tube/you-tube-kind';
import { writeCell, writePage } from './pages/write-page';

/** Makes the records of new contents and the requests that save pages. New texts look as the system's settings say. */
@Injectable({ providedIn: 'root' })
export class ContentRequestFactory {
  private readonly systemVariablesService = inject(SystemVariablesService);
  /**
   * Filled separately for each target as the answers arrive. A missing entry is a normal state
   * that readers must allow for.
   */
  private readonly fontStyles: { [Target in TextStyleTarget]?: DefaultFontStyle } = {};

  constructor() {
    // The first styles are fetched here, as textStyleChange$ is only relied on to tell of later
    // changes.
    this.fetchFontStyle();
    // Needs no unsubscribing, since a service provided in root lives as long as the application.
    this.systemVariablesService.textStyleChange$.subscribe(() => this.fetchFontStyle());
  }

  /**
   * These fields are the imported functions themselves, so their parameters and results are those
   * declared with each kind of content. A change there reaches the callers of this service
   * directly.
   */
  readonly createPictureContentRequest = createPicture;
  readonly createAudioContentRequest = createAudio;
  readonly createVideoContentRequest = createVideo;
  readonly createHTMLWebContentRequest = createHtmlPage;
  readonly createURLWebContentRequest = createWebPage;
  readonly createYouTubeContentRequest = createClip;
  readonly createPutWidgetContentRequest = toWidgetContentRequest;

  readonly createBoxedAudioContentRequest = createBoxedAudio;
  readonly createBoxedVideoContentRequest = createBoxedVideo;
  readonly createBoxedPictureContentRequest = createBoxedPicture;
  readonly createBoxedWebVideoContent = createBoxedWebVideo;
  readonly createInputboxContentRequest = createInputbox;
  readonly createBoxedLinkContentRequest = createBoxedLink;

  readonly createTaskContentStyle = createTaskStyle;
  readonly createMultipleChoiceContentRequest = createMultipleChoice;
  readonly createMultipleChoiceAnswerRequest = createMultipleChoiceAnswer;
  readonly createOrderingTaskContentRequest = createOrderingTask;
  readonly createOrderingTaskEntryRequest = createOrderingEntry;
  readonly createCategoryAssignmentTaskContentRequest = createCategoryAssignmentTask;
  readonly createCategoryAssignmentTaskCategoryRequest = createCategory;
  readonly createCategoryAssignmentTaskItemRequest = createCategoryItem;
  readonly createSpotTheErrorContentRequest = createSpotTheErrorsTask;
  readonly createSpotTheErrorErrorRequest = createError;
  readonly createLabelingTaskContentRequest = createLabelingTask;
  readonly createLabelingTaskLabelRequest = createLabel;
  readonly createLabelingTaskSuggestionRequest = createSuggestion;

  /**
   * These two serve the saving of pages and their cells, whereas the fields above make or convert
   * single contents.
   */
  readonly createPutContentDescriptorRequest = writePage;
  readonly createPutLayoutContentCellRequest = writeCell;

  /** @param target whose default style the text takes; anything else gives the usual one */
  createTextContentRequest(text?: string, target = 'none'): TextContentRecord {
    // The style is looked up for each new text, so one made after a change of the settings takes
    // the new look. Without a target, 'none' leads to the usual style.
    return createText(text, this.createTextContentStyleRequest(target));
  }

  createTextContentStyleRequest(target: string): TextStyleRecord {
    // The comparison narrows the string to the two keys that fontStyles can have. With 'page' the
    // fetched style of the page is used, if it is there; with 'none' or any other word
    // createTextStyle gets undefined.
    return createTextStyle(target === 'panel' || target === 'page' ? this.fontStyles[target] : undefined);
  }

  createPdfContentRequest(file: string): PdfContentRecord {
    return { file };
  }

  createCheckboxContentRequest(location?: LocationRecord): CheckboxContentRequest {
    // Only the font family is taken, and always that of the page. The || makes an empty family
    // count as none, which ?? would let through.
    return createCheckbox(location, this.fontStyles.page?.family || undefined);
  }

  /** Until there is an answer, and without one, the usual style holds. */
  fetchFontStyle(): void {
    // The two requests are independent: when the one for 'panel' fails or is slow, 'page' still
    // gets its style.
    for (const target of ['panel', 'page'] as const) {
      // The empty error handler is needed, as RxJS would otherwise report the failure as an
      // unhandled error. An entry from an earlier fetch is kept when a later one fails, because
      // only next writes to fontStyles.
      this.systemVariablesService.getDefaultFontStyle(target).subscribe({
        next: (style) => (this.fontStyles[target] = style),
        error: () => undefined, // logged with the request
      });
    }
  }
}
