/*
 * Asks how PDF pages are to be spoken and then carries the answer out: speech for whole pages,
 * boxes for their pictures. The answer of ask() is what speakPages() and addBoxes() take as their
 * settings. Both catch the failures of their requests, tell people about them in toasts and note
 * them with the work under way, so callers get no rejection for these. As requests can outlast the
 * editor, the state of its DestroyRef decides whether progress and the closing message of
 * speakPages() are still shown.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { DestroyRef, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { firstValueFrom } from 'rxjs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { TtsLimitReachedError, TtsService } from '../../core/media/sound/tts.service';
import type { ContentPage } from '../../model/editor/content-page';
import type { EditorContent } from '../../model/editor/editor-content';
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

/**
 * 413 is the HTTP status for a request body that is too large.
 */
function isTooLong(error: unknown): boolean {
  return error instanceof HttpErrorResponse && error.status === 413;
}

function soundOfPage({ layout }: ContentPage): EditorContent<'AudioContent'> | undefined {
  return layout.cells[0].mainAudio;
}

/**
 * Speech carries the text that it was made from; a sound without one cannot be made again from a
 * text and is therefore left alone.
 */
function isRecorded(sound: EditorContent<'AudioContent'> | undefined): boolean {
  return !!sound && !sound.content.transcriptionData;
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
  /**
   * Belongs to the injector that provides this service, as the class is not provided in root.
   */
  private readonly destroyRef = inject(DestroyRef);
  private readonly work = inject(WorkUnderWay);

  async ask(data: PdfVoiceOverData): Promise<PdfVoiceOverSettings | undefined> {
    const width = data.onlyFullText ? 'max(30vw, 26rem)' : 'max(40vw, 36rem)';
    const answer$ = this.contentDialogs.open<PdfVoiceOverSettings>('pdfVoiceover', { header: 'Versprachlichung', width, data });
    // A dialog closed without an answer completes empty. The default turns that into undefined,
    // where firstValueFrom would otherwise reject.
    return this.work.whileOpen(firstValueFrom<PdfVoiceOverSettings, undefined>(answer$, { defaultValue: undefined }));
  }

  /**
   * Each page gets its text as its sound, also in place of former speech; what somebody has recorded stays. A page that fails holds
   * up no other.
   */
  async speakPages(pages: readonly { page: ContentPage; fullText: string }[], { settings }: PdfVoiceOverSettings): Promise<void> {
    const total = pages.length;
    // Must be taken before the first request: later, a page whose sound is still the same object
    // is known to have got no new speech.
    const former = new Map(pages.map(({ page }) => [page, soundOfPage(page)]));
    let finished = 0;
    let failure: unknown;
    this.showProgress({ finished, total });
    // All pages start at once. Each catches its own error, so Promise.all waits for the rest
    // instead of rejecting at the first failure.
    await Promise.all(
      pages.map(async ({ page, fullText }) => {
        try {
          // A recorded page needs no request but still counts as finished, so that the progress
          // can reach its total.
          if (isRecorded(former.get(page))) this.tellThatSoundStays(page);
          else await this.menuService.createTTSAudio(settings, [{ fullText }], page);
          // Failed pages are not counted: with one failure among five pages the progress stops at
          // 4 of 5 until it is reset below.
          this.showProgress({ finished: ++finished, total });
        } catch (error) {
          // Of several failures the last one is kept. If there was nothing but the limit error,
          // this stays undefined and the closing message is a plain warning.
          if (!(error instanceof TtsLimitReachedError)) failure = error; // of that people have been told
          this.work.noteFailure(); // whoever saves meanwhile stays, and can try again
        }
      }),
    );
    this.showProgress({ finished: 0, total: 0 });
    // No messages about pages of an editor that has been left.
    if (this.destroyRef.destroyed) return;
    // Scanned pages have no text.
    const unspoken = pages.filter(({ page }) => !isRecorded(former.get(page)) && soundOfPage(page) === former.get(page));
    // Judged by the sounds and not by caught errors, so pages that were passed over without an
    // error are reported too.
    if (!unspoken.length) return;
    const tell = (what: string, isMeant: (page: ContentPage) => boolean) => {
      // Sorted as numbers, since the default order compares texts and would put 10 before 9.
      const numbers = unspoken.flatMap(({ page }) => (isMeant(page) ? this.numberOf(page) : [])).sort((a, b) => a - b);
      return numbers.length ? [`${what}: Seite ${numbers.join(', ')}.`] : [];
    };
    // Recorded pages are already left out, so a sound that is found here is former speech. An
    // empty group adds no sentence.
    const detail = [
      ...tell('Ohne Text oder Ton', (page) => !soundOfPage(page)),
      ...tell('Noch mit dem alten Text', (page) => !!soundOfPage(page)),
    ].join(' ');
    const message = { summary: 'Nicht alle Seiten sprechen', detail };
    // The advice to split the document fits a single text that was refused; with several pages
    // their numbers help more.
    if (failure) showFailure(this.toastService, total === 1 && isTooLong(failure) ? tooLong : message, failure);
    else this.toastService.warn(message.summary, message.detail, 20_000);
  }

  /** The pictures of the pages get boxes where something can be heard, ticked or filled in. */
  async addBoxes(pages: readonly RecognisedPage[], settings: PdfVoiceOverSettings): Promise<void> {
    const { session } = this;
    const boxes$ = this.boxedContentService.addBoxesToKonva(pages, settings, (page) => session.canvasOf(page), session.settings());
    try {
      // Leaving the editor completes the stream, and the default value lets the wait end quietly
      // then instead of failing with an error about an empty stream.
      await this.work.whileOpen(firstValueFrom(boxes$.pipe(takeUntilDestroyed(this.destroyRef)), { defaultValue: undefined }));
    } catch (error) {
      showFailure(this.toastService, { summary: 'Nicht alle Texte gesprochen', detail: 'Auf den Seiten fehlen Audioboxen.' }, error);
      this.work.noteFailure();
    }
    // Also reached after a failure, since the error is caught above.
    session.contentUpdate$.next();
  }

  private tellThatSoundStays(page: ContentPage): void {
    this.toastService.warn('Audio existiert bereits', `Die Seite ${this.numberOf(page)} behält ihr Audio.`);
  }

  /** As people count the pages of the panel. */
  private numberOf(page: ContentPage): number {
    // Expects a page of the panel: the first one gives 1, and a page that is not among them would
    // give 0.
    return this.session.contentPages().indexOf(page) + 1;
  }

  /** Of this editor only: the next one may be open already. */
  private showProgress(progress: { finished: number; total: number }): void {
    if (!this.destroyRef.destroyed) this.ttsService.pdfVoicoverProgress$.next(progress);
  }
}
