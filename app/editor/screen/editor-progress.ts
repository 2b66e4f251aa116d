import { Injectable, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TtsService } from '../../core/media/sound/tts.service';
import { BoxedContentService } from '../contents/boxed-content.service';
import { FileService } from '../files/file.service';
import { BoxTools } from '../pictures/tools/box-tools';

const nothing = { finished: 0, total: 0 };

/** What is still being made for the open pages. Until it is done they can't be saved. */
@Injectable()
export class EditorProgress {
  /** Files are becoming pages. */
  readonly addingPages = toSignal(inject(FileService).addingFiles$, { initialValue: false });
  /** Of what was drawn or merged. */
  readonly makingBox = inject(BoxTools).isWorking;
  readonly textToSpeechProgress = toSignal(inject(BoxedContentService).textToSpeechProgress$, { initialValue: nothing });
  readonly pdfVoiceoverProgress = toSignal(inject(TtsService).pdfVoicoverProgress$, { initialValue: nothing });

  readonly isProcessing = computed(
    () =>
      this.addingPages() ||
      this.makingBox() ||
      [this.textToSpeechProgress(), this.pdfVoiceoverProgress()].some(({ finished, total }) => finished < total),
  );
}
