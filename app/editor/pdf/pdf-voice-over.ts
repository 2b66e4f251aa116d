import { HttpErrorResponse } from '@angular/common/http';
import { DestroyRef, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { firstValueFrom } from 'rxjs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { TtsLimitReachedError, TtsService } from '../../core/media/sound/tts.service';
import type { ContentPage } from '../../model/editor/content-page';
import { EditorMenuService } from '../add-menu/editor-menu.service';
import { BoxedContentService, type RecognisedPage } from '../contents/boxed-content.service';
import { EditorSession } from '../editor-session';
import { ContentDialogs } from '../properties/content-dialogs';
import { WorkUnderWay } from '../../editing/under-way/work-under-way';
import type { PdfVoiceOverData, PdfVoiceOverSettings } from './pdf-dialogs';

/** For a document that the speech service refuses as a whole. */
const tooLong = {
  summary: 'Das Dokument ist zu lang',
  detail: 'Lassen Sie es beim Einfügen in einzelne Seiten teilen, die je für sich sprechen.',
};

function isTooLong(error: unknown): boolean {
  return error instanceof HttpErrorResponse && error.status === 413;
}

/** Has pages speak that come from PDF documents. */
@Injectable()
export class PdfVoiceOver {
  private readonly session = inject(EditorSession);
  private readonly menuService = inject(EditorMenuService);
  private readonly boxedContentService = inject(BoxedContentService);
  private readonly ttsService = inject(TtsService);
  private readonly contentDialogs = inject(ContentDialogs);
  private readonly toastService = inject(ToastService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly work = inject(WorkUnderWay);

  async ask(data: PdfVoiceOverData): Promise<PdfVoiceOverSettings | undefined> {
    const width = data.onlyFullText ? 'max(30vw, 26rem)' : 'max(40vw, 36rem)';
    const answer$ = this.contentDialogs.open<PdfVoiceOverSettings>('pdfVoiceover', { header: 'Versprachlichung', width, data });
    return this.work.whileOpen(firstValueFrom<PdfVoiceOverSettings, undefined>(answer$, { defaultValue: undefined }));
  }

  /** Each page gets its text as its sound, unless it has one. A page that fails holds up no other. */
  async speakPages(pages: readonly { page: ContentPage; fullText: string }[], { settings }: PdfVoiceOverSettings): Promise<void> {
    const total = pages.length;
    let finished = 0;
    let failure: unknown;
    this.showProgress({ finished, total });
    await Promise.all(
      pages.map(async ({ page, fullText }, index) => {
        try {
          if (page.layout.cells[0].mainAudio) this.toastService.warn('Audio existiert bereits', `Die Seite ${index + 1} behält ihr Audio.`);
          else await this.menuService.createTTSAudio(settings, [{ fullText }], page);
          this.showProgress({ finished: ++finished, total });
        } catch (error) {
          if (!(error instanceof TtsLimitReachedError)) failure = error; // of that people have been told
          this.work.noteFailure(); // whoever saves meanwhile stays, and can try again
        }
      }),
    );
    this.showProgress({ finished: 0, total: 0 });
    if (this.destroyRef.destroyed) return;
    // Scanned pages have no text.
    const isMute = (page: ContentPage) => pages.some((asked) => asked.page === page) && !page.layout.cells[0].mainAudio;
    const mute = this.session.contentPages().flatMap((page, index) => (isMute(page) ? index + 1 : []));
    if (!mute.length) return;
    const message = { summary: 'Nicht alle Seiten sprechen', detail: `Ohne Text oder Ton: Seite ${mute.join(', ')}.` };
    if (failure) showFailure(this.toastService, total === 1 && isTooLong(failure) ? tooLong : message, failure);
    else this.toastService.warn(message.summary, message.detail, 20_000);
  }

  /** The pictures of the pages get boxes where something can be heard, ticked or filled in. */
  async addBoxes(pages: readonly RecognisedPage[], settings: PdfVoiceOverSettings): Promise<void> {
    const { session } = this;
    const boxes$ = this.boxedContentService.addBoxesToKonva(pages, settings, (page) => session.canvasOf(page), session.settings());
    try {
      await this.work.whileOpen(firstValueFrom(boxes$.pipe(takeUntilDestroyed(this.destroyRef)), { defaultValue: undefined }));
    } catch (error) {
      showFailure(this.toastService, { summary: 'Nicht alle Texte gesprochen', detail: 'Auf den Seiten fehlen Audioboxen.' }, error);
      this.work.noteFailure();
    }
    session.contentUpdate$.next();
  }

  /** Of this editor only: the next one may be open already. */
  private showProgress(progress: { finished: number; total: number }): void {
    if (!this.destroyRef.destroyed) this.ttsService.pdfVoicoverProgress$.next(progress);
  }
}
