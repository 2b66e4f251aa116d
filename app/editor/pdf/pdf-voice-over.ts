import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { Dialogs } from '../../core/dialogs/dialogs';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { TtsLimitReachedError, TtsService } from '../../core/media/sound/tts.service';
import type { PanelSettings } from '../../model/board/panel-settings';
import type { ContentPage } from '../../model/editor/content-page';
import { EditorMenuService } from '../add-menu/editor-menu.service';
import { BoxedContentService, type RecognisedBoxSettings, type RecognisedPage } from '../contents/boxed-content.service';
import { EditorSession } from '../editor-session';
import { contentDialogs } from '../properties/content-dialogs';
import type { RecognitionOptions } from './pdf.service';

/** For the dialog that offers to speak a document. */
export interface PdfVoiceOverData {
  /** There is no picture to put boxes on. */
  onlyFullText: boolean;
  showAdditionalOptions?: boolean;
  panelSettings?: PanelSettings;
}

/** Its answer; none when nothing is to be spoken. */
export interface PdfVoiceOverSettings extends RecognisedBoxSettings {
  /** All that a page says becomes the page's sound. */
  enableFullText: boolean;
  additionalOptions?: RecognitionOptions;
  /** Only when it was changed; it holds for the whole panel. */
  boxedContentAutoplay?: boolean;
}

/** Has pages speak that come from PDF documents. */
@Injectable()
export class PdfVoiceOver {
  private readonly session = inject(EditorSession);
  private readonly menuService = inject(EditorMenuService);
  private readonly boxedContentService = inject(BoxedContentService);
  private readonly ttsService = inject(TtsService);
  private readonly dialogs = inject(Dialogs);
  private readonly toastService = inject(ToastService);

  async ask(data: PdfVoiceOverData): Promise<PdfVoiceOverSettings | undefined> {
    const load = contentDialogs.pdfVoiceover;
    if (!load) return undefined;
    const width = data.onlyFullText ? 'max(30vw, 26rem)' : 'max(40vw, 32rem)';
    const answer$ = this.dialogs.open<PdfVoiceOverSettings>(load, { header: 'Versprachlichung', width, data });
    return firstValueFrom<PdfVoiceOverSettings, undefined>(answer$, { defaultValue: undefined });
  }

  /** Each page gets its text as its sound. One that fails holds up no other. */
  async speakPages(pages: readonly { page: ContentPage; fullText: string }[], { settings }: PdfVoiceOverSettings): Promise<void> {
    const progress$ = this.ttsService.pdfVoicoverProgress$;
    const progress = { finished: 0, total: pages.length };
    progress$.next({ ...progress });
    await Promise.all(
      pages.map(async ({ page, fullText }, index) => {
        try {
          await this.menuService.createTTSAudio(settings, [{ fullText }], page);
          progress.finished++;
          progress$.next({ ...progress });
        } catch (error) {
          if (error instanceof TtsLimitReachedError) return; // people have been told
          this.toastService.warn('Fehler bei Versprachlichung', `Die Seite ${index + 1} konnte nicht versprachlicht werden.`);
        }
      }),
    );
    progress$.next({ finished: 0, total: 0 });
  }

  /** The pictures of the pages get boxes where something can be heard, ticked or filled in. */
  async addBoxes(pages: readonly RecognisedPage[], settings: PdfVoiceOverSettings): Promise<void> {
    const { session } = this;
    const boxes$ = this.boxedContentService.addBoxesToKonva(pages, settings, (page) => session.canvasOf(page), session.settings());
    await firstValueFrom(boxes$);
    session.contentUpdate$.next();
  }
}
