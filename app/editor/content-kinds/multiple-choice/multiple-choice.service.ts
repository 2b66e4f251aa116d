import { Injectable } from '@angular/core';
import type { ContentRequests } from '../../../model/editor/content-requests';
import type { TaskContentFiles } from '../../../model/editor/pending-files';
import type { TranscriptionDataRecord } from '../../../model/mappers/records/media.record';
import type { MultipleChoiceAnswerRecord } from '../../../model/mappers/records/task.record';
import { answerGridStyle } from '../../../tasks/multiple-choice/answer-grid';
import { setTaskFile } from '../../files/task-files';
import { createAudio } from '../audio/audio-kind';
import { createPicture } from '../picture/picture-kind';

type Task = ContentRequests['MultipleChoiceContent'];

/** The task itself or one of its answers. */
type Part = Task | MultipleChoiceAnswerRecord;

/** What the editor of multiple-choice tasks does with their files. */
@Injectable({ providedIn: 'root' })
export class MultipleChoiceService {
  readonly getAnswerGridStyle = answerGridStyle;

  /** Without the thumbnail, which shows the task as it was. */
  cloneContent({ thumbnailUrl: _, thumbnailObject: __, ...task }: Task): Task {
    return structuredClone(task);
  }

  processPicture(file: File, part: Part, task: Task, files: TaskContentFiles): void {
    const address = URL.createObjectURL(file);
    if (part.pictureContent) part.pictureContent.file = address;
    else part.pictureContent = createPicture(address);
    this.addFileToFilesDTO('Picture', file, part, task, files);
  }

  /** @param transcriptionData from which the sound was spoken; without it the sound keeps what it was spoken from */
  processAudio(file: File, part: Part, task: Task, files: TaskContentFiles, transcriptionData?: TranscriptionDataRecord): void {
    const address = URL.createObjectURL(file);
    if (part.audioContent) Object.assign(part.audioContent, { file: address }, transcriptionData && { transcriptionData });
    else part.audioContent = createAudio(address, transcriptionData);
    this.addFileToFilesDTO('Audio', file, part, task, files);
  }

  /** Notes a file that is to be stored with the task. One for a part that has left the task is ignored. */
  addFileToFilesDTO(kind: 'Picture' | 'Audio', file: File, part: Part, task: Task, files: TaskContentFiles): void {
    const medium = kind === 'Picture' ? 'pictureContentFile' : 'audioContentFile';
    const answerIndex = task.answers.findIndex((answer) => answer === part);
    if (part === task) setTaskFile(files, medium, file);
    else if (answerIndex >= 0) setTaskFile(files, medium, file, { answerIndex });
  }
}
