/*
 * Creates questions for open-ended question tasks and keeps the files that are still to be stored
 * in step with them. Chosen files become entries by question index, those of answers under answers
 * and those of questions under categories; these entries can then be merged into the pending ones,
 * and entries whose picture or sound is gone are cleared. The service keeps no state of its own:
 * the collections are handed in and changed in place.
 */
import { Injectable } from '@angular/core';
import type { EditedOpenEndedQuestions } from '../../../model/editor/content-requests';
import type { MediaFiles, TaskContentFiles } from '../../../model/editor/pending-files';
import type { QuestionContentRequest } from '../../../model/mappers/records/media.record';
import { FontFamilies } from '../../../model/options/font-families';
import type { QuestionFile } from '../../simple-contents/question-file';
import { type TaskPlace, createTaskFiles, setTaskFile } from '../../files/task-files';
import { createText, createTextStyle } from '../text/text-kind';
import { trimPaths } from './open-ended-question-kind';

const media = { picture: 'pictureContentFile', audio: 'audioContentFile' } as const;

/** The questions of an open-ended question task, and their files. */
@Injectable({ providedIn: 'root' })
export class OpenEndedQuestionService {
  readonly trimPaths = trimPaths;

  createQuestion(): EditedOpenEndedQuestions['questions'][number] {
    return {
      id: crypto.randomUUID(),
      question: this.createSimpleContent('Neue Frage'),
      answer: this.createSimpleContent('Antwort:'),
    };
  }

  createSimpleContent(text: string): QuestionContentRequest {
    return { textContent: createText(text, createTextStyle({ family: FontFamilies[0].value, color: '#000000' })) };
  }

  /** Nothing when it isn't clear for which question a file was chosen. */
  toTaskContentFilesDto(choices: readonly QuestionFile[]): TaskContentFiles | undefined {
    const files = createTaskFiles();
    for (const { targetIdentifier, type, file } of choices) {
      // The first character tells the part, the rest is the index: 'q2' gives categoryIndex 2,
      // while 'a2' gives answerIndex 2. With nothing after the first character, Number('') would
      // be 0 and the file would go to the first question, hence NaN.
      const index = Number(targetIdentifier.slice(1) || NaN);
      if (Number.isNaN(index)) return undefined;
      const place: TaskPlace = targetIdentifier.startsWith('q') ? { categoryIndex: index } : { answerIndex: index };
      setTaskFile(files, media[type], file, place);
    }
    return files;
  }

  /** Adds newly chosen files to those that are still to be stored; a part keeps its files of other kinds. */
  combine(target: TaskContentFiles, source: TaskContentFiles): void {
    // Taking the index out leaves just the files of the entry, and the index becomes their place
    // in the target.
    for (const { answerIndex, ...files } of source.answers) addFiles(target, files, { answerIndex });
    for (const { categoryIndex, ...files } of source.categories) addFiles(target, files, { categoryIndex });
  }

  /** Drops the files of pictures and sounds that the task doesn't have any more. */
  removeExcess(files: TaskContentFiles, { questions }: EditedOpenEndedQuestions): void {
    questions.forEach(({ answer, question }, index) => {
      dropExcess(files, answer, { answerIndex: index });
      dropExcess(files, question, { categoryIndex: index });
    });
  }
}

function addFiles(target: TaskContentFiles, files: MediaFiles, place: TaskPlace): void {
  // Passes on just the files that are there: setting undefined would drop the one the target
  // already has for that medium.
  for (const medium of Object.values(media)) if (files[medium]) setTaskFile(target, medium, files[medium], place);
}

function dropExcess(files: TaskContentFiles, part: QuestionContentRequest | null | undefined, place: TaskPlace): void {
  // Setting undefined forgets the file at this place. A part that is null or undefined loses both
  // its sound and its picture.
  if (!part?.audioContent) setTaskFile(files, 'audioContentFile', undefined, place);
  if (!part?.pictureContent) setTaskFile(files, 'pictureContentFile', undefined, place);
}
