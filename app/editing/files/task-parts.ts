import type { MediaFiles } from '../../model/editor/pending-files';
import type { TaskMediaRecord } from '../../model/mappers/records/task.record';
import { type FileSlot, slotIn } from './file-slot';

type TaskMedia = Pick<TaskMediaRecord, 'pictureContent' | 'audioContent' | 'videoContent'>;

/** What of a task may have files of its own; `TaskContentFiles` counts the parts in the same way. */
export interface TaskParts {
  /** The task itself. */
  own?: TaskMedia;
  answers: readonly TaskMedia[];
  categories: readonly TaskMedia[];
}

/** All places of a task that name a file. */
export function slotsInTask({ own, answers, categories }: TaskParts): FileSlot[] {
  return [own, ...answers, ...categories].flatMap((part) => Object.values(slotsOf(part)).filter((slot) => !!slot));
}

/** The places that name the files of one part. */
export function slotsOf(part: TaskMedia | undefined): MediaFiles<FileSlot> {
  return {
    pictureContentFile: slotIn('pictures', part?.pictureContent),
    audioContentFile: slotIn('audios', part?.audioContent),
    videoContentFile: slotIn('videos', part?.videoContent),
  };
}
