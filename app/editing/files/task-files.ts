import type { MediaFiles, TaskContentFiles } from '../../model/editor/pending-files';

/** A part of a task by its place in the task's list. */
export type TaskPlace = { answerIndex: number } | { categoryIndex: number };

type PartFiles = MediaFiles & { answerIndex?: number; categoryIndex?: number };

export function createTaskFiles(): TaskContentFiles {
  return { answers: [], categories: [] };
}

/** For a task editor: what is changed there may still be cancelled. */
export function copyTaskFiles({ answers, categories, ...own }: TaskContentFiles): TaskContentFiles {
  return { ...own, answers: answers.map((files) => ({ ...files })), categories: categories.map((files) => ({ ...files })) };
}

/** Notes a new file of the task itself or of a part, or forgets the one that was noted. */
export function setTaskFile(files: TaskContentFiles, medium: keyof MediaFiles, file: File | undefined, place?: TaskPlace): void {
  const part = place ? (partAt(files, place) ?? (file && addPart(files, place))) : files;
  if (part) part[medium] = file;
}

/** After a part was taken out of its list: its files go, and those of the parts behind it move up with them. */
export function removeTaskPart(files: TaskContentFiles, place: TaskPlace): void {
  if ('answerIndex' in place) files.answers = without(files.answers, 'answerIndex', place.answerIndex);
  else files.categories = without(files.categories, 'categoryIndex', place.categoryIndex);
}

function partAt(files: TaskContentFiles, place: TaskPlace): MediaFiles | undefined {
  return 'answerIndex' in place
    ? files.answers.find(({ answerIndex }) => answerIndex === place.answerIndex)
    : files.categories.find(({ categoryIndex }) => categoryIndex === place.categoryIndex);
}

function addPart(files: TaskContentFiles, place: TaskPlace): MediaFiles {
  if ('answerIndex' in place) return files.answers[files.answers.push({ ...place }) - 1];
  return files.categories[files.categories.push({ ...place }) - 1];
}

function without<Files extends PartFiles>(list: readonly Files[], key: 'answerIndex' | 'categoryIndex', removed: number): Files[] {
  const indexOf = (part: PartFiles) => part[key] ?? 0;
  return list
    .filter((part) => indexOf(part) !== removed)
    .map((part) => (indexOf(part) > removed ? { ...part, [key]: indexOf(part) - 1 } : part));
}
