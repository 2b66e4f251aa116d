/*
 * Changes a panel's content and the list of files to be stored together, so that both speak of the
 * same file. The content gets a local address to show or play at once, while the list keeps the
 * file itself under its type and the panel's identifier. The service holds neither: both signals
 * are handed in with each call.
 */
import { Injectable, type WritableSignal, inject } from '@angular/core';
import { createSimpleContent } from '../../core/resources/surveys/survey-drafts';
import type { TranscriptionData } from '../../model/contents/audio-content';
import type { QuestionContent } from '../../model/contents/question-content';
import { ScalingMode } from '../../model/options/scaling-mode';
import { LocalFiles } from '../media/local-files';
import type { QuestionFile } from './question-file';

type Content = Pick<WritableSignal<QuestionContent>, 'update'>;
/** New files of several panels; each panel has one of each type at most. */
type NewFiles = Pick<WritableSignal<readonly QuestionFile[]>, 'update'>;

/** Puts pictures, sounds and texts into panels, and notes the files that are still to be stored. */
@Injectable({ providedIn: 'root' })
export class MediaContentService {
  private readonly localFiles = inject(LocalFiles);

  addPicture(file: File, targetIdentifier: string, content: Content, newFiles: NewFiles): void {
    const filePath = this.localFiles.addressOf(file);
    // The new picture takes over the style of the one it replaces. After a removal there is none
    // left, so the default applies.
    content.update((old) => ({
      ...old,
      pictureContent: { filePath, style: old.pictureContent?.style ?? { scaleType: ScalingMode.ScaleToFit, size: 100 } },
    }));
    // An earlier choice for the same panel is dropped first: choosing two pictures in a row leaves
    // one entry, with the second file.
    newFiles.update((files) => [...without(files, 'picture', targetIdentifier), { file, type: 'picture', targetIdentifier }]);
  }

  removePicture(targetIdentifier: string, content: Content, newFiles: NewFiles): void {
    content.update((old) => ({ ...old, pictureContent: undefined }));
    newFiles.update((files) => without(files, 'picture', targetIdentifier));
  }

  /** @param transcriptionData from which the sound was spoken */
  addAudio(
    file: File,
    transcriptionData: TranscriptionData | undefined,
    targetIdentifier: string,
    content: Content,
    newFiles: NewFiles,
  ): void {
    const address = this.localFiles.addressOf(file);
    // The volume survives a replacement, even 0, since ?? falls back to 1 only when there is none.
    // The transcription doesn't: a sound without one must not keep the words of its predecessor.
    content.update((old) => ({
      ...old,
      audioContent: { file: address, startsAt: 0, volume: old.audioContent?.volume ?? 1, transcriptionData },
    }));
    newFiles.update((files) => [...without(files, 'audio', targetIdentifier), { file, type: 'audio', targetIdentifier }]);
  }

  removeAudio(targetIdentifier: string, content: Content, newFiles: NewFiles): void {
    content.update((old) => ({ ...old, audioContent: undefined }));
    newFiles.update((files) => without(files, 'audio', targetIdentifier));
  }

  addText(content: Content): void {
    content.update((old) => ({ ...old, textContent: createSimpleContent('Neuer Text').textContent }));
  }
}

function without(files: readonly QuestionFile[], type: QuestionFile['type'], targetIdentifier: string): QuestionFile[] {
  // Both have to match for an entry to go: taking the picture of a out of picture/a, audio/a,
  // picture/b leaves the last two.
  return files.filter((file) => file.type !== type || file.targetIdentifier !== targetIdentifier);
}
