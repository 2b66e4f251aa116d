import type { CompositionContent } from '../contents/composition-content';
import type { SurveyReference } from '../contents/survey-reference';

/** One area of a page. Its bounds are grid lines counted from 1; the end line no longer belongs to it. */
export class LayoutCell {
  constructor(
    /** Absent until the cell is stored. */
    readonly id: number | undefined,
    readonly content: CompositionContent,
    readonly columnStart: number,
    readonly columnEnd: number,
    readonly rowStart: number,
    readonly rowEnd: number,
  ) {}

  withSurveyContents(survey: SurveyReference | undefined): LayoutCell {
    const content = this.content.withSurveyContent(survey);
    return new LayoutCell(this.id, content, this.columnStart, this.columnEnd, this.rowStart, this.rowEnd);
  }
}
