import { type Fields, copyWith } from '../copy-with';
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

  with(changes: Partial<Fields<LayoutCell>>): LayoutCell {
    return copyWith<LayoutCell>(this, changes);
  }

  withSurveyContents(survey: SurveyReference | undefined): LayoutCell {
    return this.with({ content: this.content.withSurveyContent(survey) });
  }
}
