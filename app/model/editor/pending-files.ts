import type { ContentType } from '../contents/content-type';

interface PendingFile {
  /** The kind of content that it is for. */
  type: ContentType;
  /** Id of the content that owns it, where that content has another file under its own id. */
  referenceId?: string;
}

/** A file that was chosen, but not stored yet. */
export interface NewFile extends PendingFile {
  file: File;
}

export interface StoredFile {
  fileId: string;
  /** With its extension. */
  filename: string;
}

/** A stored file of which the content gets a copy of its own when the page is saved. */
export interface CloneFile extends PendingFile, StoredFile {}

/** What a task or one of its parts has of each medium. */
export interface MediaFiles<Held = File> {
  pictureContentFile?: Held;
  audioContentFile?: Held;
  videoContentFile?: Held;
}

export type AnswerFiles = MediaFiles & { answerIndex: number };
export type CategoryFiles = MediaFiles & { categoryIndex: number };

/** A task's own new files and those of its parts, by their places in the task's lists. At most one entry for each place. */
export interface TaskContentFiles extends MediaFiles {
  /** Of answers, entries, items, errors or suggestions. */
  answers: AnswerFiles[];
  /** Of categories, or of the questions of an open-ended question task. */
  categories: CategoryFiles[];
}

export interface PendingTaskFiles {
  type: ContentType;
  files: TaskContentFiles;
}
