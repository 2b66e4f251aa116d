import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type {
  CategoryAssignmentGuessData,
  H5pGuessData,
  LabelingGuessData,
  MultipleChoiceGuessData,
  OrderingGuessData,
  SpotTheErrorsGuessData,
} from '../../core/resources/tasks/guess-data';
import type { CompositionContent } from '../../model/contents/composition-content';

type ByContent<Data> = readonly (Data | undefined)[];

/** What came out of the tasks of one way through a panel's pages. */
@Component({
  selector: 'frontend-task-content-results-display',
  template: '<h1>Ergebnisse</h1>',
  styles: `
    :host {
      display: block;
      height: 100%;
      padding: var(--space-4);
      border-radius: var(--radius-tile);
      background: var(--surface);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TaskContentResultsDisplayComponent {
  readonly contents = input<readonly CompositionContent[]>([]);
  readonly multipleChoiceData = input<ByContent<MultipleChoiceGuessData>>([]);
  readonly orderingTaskData = input<ByContent<OrderingGuessData>>([]);
  readonly categoryAssignmentTaskData = input<ByContent<CategoryAssignmentGuessData>>([]);
  readonly spotTheErrorsTaskData = input<ByContent<SpotTheErrorsGuessData>>([]);
  readonly labelingTaskData = input<ByContent<LabelingGuessData>>([]);
  readonly h5PContentData = input<ByContent<H5pGuessData>>([]);
  /** -1: to be worked out from the contents. */
  readonly totalPoints = input(-1);
}
