import type { CompositionContent } from '../contents/composition-content';

/** Whether there is something to solve, so that the page counts as a task. */
export function isTaskContent(content: CompositionContent | undefined): boolean {
  return !!(
    content?.multipleChoiceContent ??
    content?.orderingTaskContent ??
    content?.categoryAssignmentTaskContent ??
    content?.spotTheErrorsTaskContent ??
    content?.labelingTaskContent ??
    content?.h5pTaskContent ??
    content?.openEndedQuestion
  );
}
