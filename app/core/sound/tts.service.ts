import { Injectable } from '@angular/core';
import { NEVER, type Observable, Subject } from 'rxjs';

export interface TranscriptionData {
  text: string;
  voice: string;
  speed: number;
}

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

/** Turns texts into speech. */
@Injectable({ providedIn: 'root' })
export class TtsService {
  /** Written while a PDF is being voiced over, page by page. */
  readonly pdfVoicoverProgress$ = new Subject<{ finished: number; total: number }>();

  /** Speech to be kept. Fails with `TtsLimitReachedError` at the daily limit; to speak aloud use `createAudioToHear`. */
  createTTSAudio(_transcription: TranscriptionData): Observable<Blob> {
    return NEVER;
  }

  /** Speech to be heard at once: at the daily limit a spoken notice takes its place, so never store it. */
  createAudioToHear(_transcription: TranscriptionData): Observable<Blob> {
    return NEVER;
  }

  /** `createAudioToHear` for a complete request, as widgets make them. */
  readonly createTtsFunction = (request: TtsRequest): Observable<Blob> => this.createAudioToHear(request);
}
