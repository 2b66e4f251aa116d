/*
 * Finds the surveys that pages refer to and takes out the references to those that no longer
 * exist.
 */
import type { PanelContentDescriptor } from '../../model/board/panel-content-descriptor';

/**
 * Cells without a survey add nothing; an id used twice is listed twice.
 */
export function surveyIds(pages: readonly PanelContentDescriptor[]): number[] {
  return pages.flatMap(({ layoutContent }) => layoutContent.cells.flatMap(({ content }) => content.surveyContent?.surveyId ?? []));
}

/** Pages outlive the surveys that they show. */
export function withoutMissingSurveys(
  pages: readonly PanelContentDescriptor[],
  existing: ReadonlyMap<number, boolean>,
): PanelContentDescriptor[] {
  return pages.map((page) => {
    // An id that the map lacks counts as missing, like one marked false. Pages without surveys
    // pass, too, and stay the same object.
    if (surveyIds([page]).every((id) => existing.get(id))) return page;
    const cells = page.layoutContent.cells.map((cell) => {
      const surveyId = cell.content.surveyContent?.surveyId;
      return surveyId === undefined || existing.get(surveyId) ? cell : cell.withSurveyContents(undefined);
    });
    // A changed copy; the page passed in keeps its cells.
    return page.with({ layoutContent: page.layoutContent.with({ cells }) });
  });
}
