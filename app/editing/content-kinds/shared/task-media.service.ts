import { inject } from '@angular/core';
import type { WithThumbnail } from '../../../model/editor/content-requests';
import type { TaskContentFiles } from '../../../model/editor/pending-files';
import type { TranscriptionDataRecord } from '../../../model/mappers/records/media.record';
import type { TaskMediaRecord } from '../../../model/mappers/records/task.record';
import { LocalFiles } from '../../media/local-files';
import { type TaskPlace, setTaskFile } from '../../files/task-files';
import type { TaskParts } from '../../files/task-parts';
import { createAudio } from '../audio/audio-kind';
import { createPicture } from '../picture/picture-kind';

type Task = TaskMediaRecord & WithThumbnail & { thumbnailUrl?: string | null };

/** What the editors of tasks do with pictures and sounds. Each kind of task says which parts it has. */
export abstract class TaskMediaService<Edited extends Task> {
  private readonly localFiles = inject(LocalFiles);

  protected abstract partsOf(task: Edited): TaskParts;

  /** Without the thumbnail, which shows the task as it was. */
  cloneContent(task: Edited): Edited {
    return structuredClone({ ...task, thumbnailUrl: undefined, thumbnailObject: undefined });
  }

  processPicture(file: File, part: TaskMediaRecord, task: Edited, files: TaskContentFiles): void {
    const address = this.localFiles.addressOf(file);
    if (part.pictureContent) part.pictureContent.file = address;
    else part.pictureContent = createPicture(address);
    this.addFileToFilesDTO('Picture', file, part, task, files);
  }

  /** @param transcriptionData from which the sound was spoken */
  processAudio(
    file: File,
    part: TaskMediaRecord,
    task: Edited,
    files: TaskContentFiles,
    transcriptionData?: TranscriptionDataRecord,
  ): void {
    const address = this.localFiles.addressOf(file);
    if (part.audioContent) Object.assign(part.audioContent, { file: address, transcriptionData });
    else part.audioContent = createAudio(address, transcriptionData);
    this.addFileToFilesDTO('Audio', file, part, task, files);
  }

  /** Notes a file that is to be stored with the task, or forgets it. One for a part that has left the task is ignored. */
  addFileToFilesDTO(kind: 'Picture' | 'Audio', file: File | undefined, part: TaskMediaRecord, task: Edited, files: TaskContentFiles): void {
    const medium = kind === 'Picture' ? 'pictureContentFile' : 'audioContentFile';
    const place = this.placeOf(part, task);
    if (part === task) setTaskFile(files, medium, file);
    else if (place) setTaskFile(files, medium, file, place);
  }

  /** Nothing for the task itself, and for a part that has left it. */
  placeOf(part: TaskMediaRecord, task: Edited): TaskPlace | undefined {
    const { answers, categories } = this.partsOf(task);
    const [answerIndex, categoryIndex] = [answers.indexOf(part), categories.indexOf(part)];
    if (answerIndex >= 0) return { answerIndex };
    return categoryIndex >= 0 ? { categoryIndex } : undefined;
  }
}
