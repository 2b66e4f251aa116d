import type { TaskMedia } from '../tasks/task-media';
import type { CompositionContent } from './composition-content';

/** Addresses of the pictures that a cell shows, those with boxes on them and those of tasks, too. */
export function picturesIn(content: CompositionContent): string[] {
  const { pictureContents, pictureWithSubContents } = content;
  const pictures = [
    ...pictureContents,
    ...[...pictureWithSubContents, ...taskItemsIn(content)].map(({ pictureContent }) => pictureContent),
  ];
  return pictures.flatMap((picture) => picture?.filePath || []);
}

function taskItemsIn(content: CompositionContent): Pick<TaskMedia, 'pictureContent'>[] {
  const { multipleChoiceContent, orderingTaskContent, categoryAssignmentTaskContent, spotTheErrorsTaskContent, labelingTaskContent } =
    content;
  const tasks = [multipleChoiceContent, orderingTaskContent, spotTheErrorsTaskContent, labelingTaskContent].filter((task) => !!task);
  return [
    ...tasks,
    ...(multipleChoiceContent?.answers ?? []),
    ...(orderingTaskContent?.entriesToOrder ?? []),
    ...(categoryAssignmentTaskContent?.categories ?? []),
    ...(categoryAssignmentTaskContent?.items ?? []),
  ];
}
