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

/** Files of a task or of one of its parts: new ones themselves, stored ones by their ids. */
export interface MediaFiles<Held = File> {
  pictureContentFile?: Held;
  audioContentFile?: Held;
  videoContentFile?: Held;
}

export type AnswerFiles<Held = File> = MediaFiles<Held> & { answerIndex: number };
export type CategoryFiles<Held = File> = MediaFiles<Held> & { categoryIndex: number };

/** A task's own files and those of its parts, by their places in the task's lists. At most one entry for each place. */
export interface TaskContentFiles<Held = File> extends MediaFiles<Held> {
  /** Of answers, entries, items, errors or suggestions. */
  answers: AnswerFiles<Held>[];
  /** Of categories, or of the questions of an open-ended question task. */
  categories: CategoryFiles<Held>[];
}

export interface PendingTaskFiles<Held = File> {
  type: ContentType;
  files: TaskContentFiles<Held>;
}
