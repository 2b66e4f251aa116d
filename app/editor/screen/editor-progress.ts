import { Injectable, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TtsService } from '../../core/media/sound/tts.service';
import { BoxedContentService } from '../contents/boxed-content.service';
import { EditorSession } from '../editor-session';
import { WorkUnderWay } from '../../editing/under-way/work-under-way';

const nothing = { finished: 0, total: 0 };

/** What people see of the work that is under way for the open pages. */
@Injectable()
export class EditorProgress {
  private readonly session = inject(EditorSession);
  private readonly work = inject(WorkUnderWay);

  readonly texts = computed(() => (this.session.panel() ? this.work.texts() : ['Die Taste wird geladen ...']));
  readonly textToSpeechProgress = toSignal(inject(BoxedContentService).textToSpeechProgress$, { initialValue: nothing });
  readonly pdfVoiceoverProgress = toSignal(inject(TtsService).pdfVoicoverProgress$, { initialValue: nothing });

  /** People wait for it. What waits for them holds up no button: the press on it may have brought the question. */
  readonly isBusy = computed(
    () =>
      this.work.texts().length > 0 ||
      [this.textToSpeechProgress(), this.pdfVoiceoverProgress()].some(({ finished, total }) => finished < total),
  );
  /** Until it is done the pages aren't saved. */
  readonly isProcessing = computed(() => this.work.exists() || this.isBusy());
}
