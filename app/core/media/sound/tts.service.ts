import { HttpErrorResponse } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import {
  type Observable,
  Subject,
  catchError,
  debounceTime,
  defer,
  firstValueFrom,
  map,
  race,
  startWith,
  switchMap,
  tap,
  throwError,
} from 'rxjs';
import type { TranscriptionData } from '../../../model/contents/audio-content';
import type { ContentPage } from '../../../model/editor/content-page';
import { fileReference } from '../../../model/mappers/file-reference';
import { defaultTtsVoice } from '../../../model/options/defaults';
import { Role } from '../../../model/users/role';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { ToastService } from '../../dialogs/toast/toast.service';
import { UserService } from '../../session/current-user/user.service';
import { KeptSounds } from './kept-sounds';
import { type CanvasPicture, type CanvasRegion, recogniseText } from './recognise-text';
import { cleanText, speechFileName } from './speech-text';

/** What the speech service takes. */
export interface TtsRequest extends TranscriptionData {
  /** Milliseconds of silence between sentences. */
  sentenceBoundaryLength: number;
}

/** The user has used up today's speech. The user has been told already. */
export class TtsLimitReachedError extends Error {
  constructor() {
    super('Limit erreicht');
  }
}

const dailyLimitText = 'Das Tageslimit ist erreicht. Bitte versuchen Sie es morgen erneut.';
const speechType = 'audio/mpeg';

/** Milliseconds that the service may take to answer at all, and for each character. */
const PATIENCE = 20_000;
const PATIENCE_PER_CHARACTER = 10;

/** Turns texts into speech. */
@Injectable({ providedIn: 'root' })
export class TtsService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly userService = inject(UserService);
  private readonly toastService = inject(ToastService);
  private readonly keptSounds = inject(KeptSounds);

  /** Written while a PDF is being voiced over, page by page. */
  readonly pdfVoicoverProgress$ = new Subject<{ finished: number; total: number }>();
  private readonly answers = new Subject<void>();

  /**
   * Speech to be kept. Fails with `TtsLimitReachedError` when the user has used up today's speech.
   * To speak aloud use `createAudioToHear`.
   */
  createTTSAudio(transcription: TranscriptionData): Observable<Blob> {
    return this.requestTtsAudio(toRequest(transcription));
  }

  /** `createTTSAudio` for a complete request. */
  requestTtsAudio(request: TtsRequest): Observable<Blob> {
    return this.speak(request).pipe(
      tap({
        error: (error: unknown) => {
          if (!(error instanceof TtsLimitReachedError)) return;
          this.toastService.warn('Tageslimit Versprachlichung', 'Sie haben das Tageslimit an Versprachlichungen erreicht', 5000);
        },
      }),
    );
  }

  /** Speech to be heard at once. At the daily limit a spoken notice takes its place, so never store it. */
  createAudioToHear(transcription: TranscriptionData): Observable<Blob> {
    return this.createTtsFunction(toRequest(transcription));
  }

  /** `createAudioToHear` for a complete request, as widgets make them. */
  readonly createTtsFunction = (request: TtsRequest): Observable<Blob> =>
    this.keptSounds
      .speakOnce(request, () => this.requestTtsAudio(request))
      .pipe(catchError((error: unknown) => this.orDailyLimitNotice(error)));

  /** The notice that the daily limit is reached, in the user's voice where there is speech left for it. */
  createDailyLimitAudio(): Observable<Blob> {
    return this.speak(toRequest(this.createTranscription(dailyLimitText))).pipe(
      catchError((error: unknown) => this.orDailyLimitNotice(error)),
    );
  }

  /** Speaks the text and stores it; gives the new file's id. */
  createTtsFileReference(transcription: TranscriptionData): Observable<string> {
    return this.createTTSAudio(transcription).pipe(
      switchMap((speech) => this.coreHttpService.postFile('files/audios', toSpeechFile(speech, transcription.text))),
      map(fileReference),
    );
  }

  /** Speaks the page's main audio anew when it was made from another text than the panel's present name. Without a name it stays. */
  async updateTransitionTTSAudio(page: ContentPage, panelName: string | undefined): Promise<void> {
    const cell = page.layout.cells[0];
    const transcription = cell?.mainAudio?.content.transcriptionData;
    const text = panelName ?? '';
    if (!cell?.mainAudio || !transcription || transcription.text === text || !this.isValidText(text)) return;
    const speech = await firstValueFrom(this.createTTSAudio({ ...transcription, text }));
    // Not before: the old sound would pass for one of the new name, and never be spoken anew.
    transcription.text = text;
    cell.setFile(cell.mainAudio, toSpeechFile(speech, text));
  }

  getFileName(text: string): string {
    return speechFileName(text);
  }

  /** Whether there is anything to speak. */
  isValidText(text: string): boolean {
    return cleanText(text) !== '';
  }

  /** Reads the text that a region of the canvas shows. */
  getOcrScanText(region: CanvasRegion, canvas: CanvasPicture): Promise<string> {
    return recogniseText(region, canvas);
  }

  createTranscription(text: string): TranscriptionData {
    return { text, speed: 1, voice: localStorage.getItem('ttsVoice') || defaultTtsVoice };
  }

  createTranscriptionFile(speech: Blob): File {
    return new File([speech], 'Versprachlichung.mp3', { type: speechType });
  }

  private speak(request: TtsRequest): Observable<Blob> {
    return defer(() => this.userService.getRoles()).pipe(
      switchMap((roles) =>
        race(
          this.coreHttpService.postDataWithBlobResponse(roles.includes(Role.Editor) ? 'tts' : 'tts/limit', request),
          this.silenceFor(request),
        ),
      ),
      tap((speech) => {
        this.answers.next();
        // Stored, it would make a tile mute for good.
        if (!speech.size) throw new Error('The speech is empty.');
      }),
      catchError((error: unknown) => {
        const isLimit = error instanceof HttpErrorResponse && error.status === 429;
        return throwError(() => (isLimit ? new TtsLimitReachedError() : error));
      }),
    );
  }

  /** Fails when the service hangs: whoever waits can go on. One that is at work on the texts before doesn't. */
  private silenceFor({ text }: TtsRequest): Observable<never> {
    return this.answers.pipe(
      startWith(undefined),
      debounceTime(PATIENCE + PATIENCE_PER_CHARACTER * text.length),
      map(() => {
        throw new HttpErrorResponse({ statusText: 'No answer' });
      }),
    );
  }

  private orDailyLimitNotice(error: unknown): Observable<Blob> {
    if (!(error instanceof TtsLimitReachedError)) return throwError(() => error);
    return this.coreHttpService.getBlobResponse('/assets/audios/tageslimit.weba');
  }
}

function toRequest({ text, voice, speed }: TranscriptionData): TtsRequest {
  return { text, voice, speed, sentenceBoundaryLength: 200 };
}

export function toSpeechFile(speech: Blob, text: string): File {
  return new File([speech], speechFileName(text), { type: speechType });
}
