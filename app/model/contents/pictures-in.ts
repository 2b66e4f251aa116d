/*
 * Gathers everything in a cell that may have a picture into one list, then reduces it to file
 * paths. Order is plain pictures, pictures with boxes, the boxes, then tasks; duplicates stay.
 */
import type { TaskMedia } from '../tasks/task-media';
import type { CompositionContent } from './composition-content';

/** Addresses of the pictures that a cell shows, those in boxes and those of tasks, too. */
export function picturesIn(content: CompositionContent): string[] {
  const { pictureContents, pictureWithSubContents } = content;
  const pictures = [
    ...pictureContents,
    ...[
      ...pictureWithSubContents,
      ...pictureWithSubContents.flatMap(({ boxedPictureContents }) => boxedPictureContents),
      ...taskItemsIn(content),
    ].map(({ pictureContent }) => pictureContent),
  ];
  // An empty array vanishes in flatMap, so missing pictures and empty paths both drop out.
  return pictures.flatMap((picture) => picture?.filePath || []);
}

function taskItemsIn({
  multipleChoiceContent,
  orderingTaskContent,
  categoryAssignmentTaskContent,
  spotTheErrorsTaskContent,
  labelingTaskContent,
  openEndedQuestion,
}: CompositionContent): Pick<TaskMedia, 'pictureContent'>[] {
  // The category task isn't in this list: only its categories and items are looked at.
  const tasks = [multipleChoiceContent, orderingTaskContent, spotTheErrorsTaskContent, labelingTaskContent].filter((task) => !!task);
  // A missing question becomes {}, which has no picture and is dropped by the caller.
  return [
    ...tasks,
    ...(multipleChoiceContent?.answers ?? []),
    ...(orderingTaskContent?.entriesToOrder ?? []),
    ...(categoryAssignmentTaskContent?.categories ?? []),
    ...(categoryAssignmentTaskContent?.items ?? []),
    ...(openEndedQuestion?.questions ?? []).map(({ question }) => question ?? {}),
  ];
}
