/*
 * Shows either a picture or a graph for the survey it is given. A picture needs exactly one
 * question and a stored thumbnail for it; in any other case, including a single question without a
 * thumbnail, the graph is drawn. Both are computed from the input, so another survey switches the
 * view by itself.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import { GraphComponent } from '../../editing/graph/graph.component';
import { fileReference } from '../../model/mappers/file-reference';
import type { Survey } from '../../model/surveys/survey';
import { SecureSrcDirective } from '../../shell/pictures/secure-src.directive';
import { isBranchingSurvey, toGraph } from '../editor/survey-graph';

/** A survey at a glance: its only question as participants see it, or else the graph of its questions. */
@Component({
  selector: 'frontend-survey-preview',
  imports: [GraphComponent, SecureSrcDirective],
  template: `
    @if (firstQuestionThumbnail(); as address) {
      <img alt="Screenshot der Frage" [secureSrc]="address" />
    } @else {
      <ui-graph [graph]="graph()" />
    }
  `,
  styles: `
    :host {
      display: grid;
      height: 100%;
      place-items: center;
    }
    img {
      max-height: 100%;
    }
    ui-graph {
      width: 100%;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SurveyPreviewComponent {
  private readonly coreHttpService = inject(CoreHttpService);

  readonly survey = input.required<Survey>();

  /** Only of a survey with a single question. */
  protected readonly firstQuestionThumbnail = computed(() => {
    // The result is falsy without a thumbnail, and the template takes that as the sign to draw the
    // graph.
    const { questions } = this.survey();
    const thumbnail = questions.length === 1 ? questions[0].content.thumbnailUrl : undefined;
    return thumbnail && `${this.coreHttpService.PictureUrl}/${fileReference(thumbnail)}`;
  });
  /**
   * Computed lazily: while the picture is shown, nobody reads it and no graph is built.
   */
  protected readonly graph = computed(() => toGraph(this.survey(), isBranchingSurvey(this.survey())));
}
