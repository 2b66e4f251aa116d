/*
 * Converts a recording to a 16 kHz WAV file, sends that to `stt` and gives back the recognised
 * text; a recording that can't be decoded fails the observable just as a failed request does.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, from, switchMap } from 'rxjs';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import { convertBlobTo16kWav } from './wav';

/** Turns what somebody has said into text. */
@Injectable({ providedIn: 'root' })
export class SpeechRecognitionService {
  private readonly coreHttpService = inject(CoreHttpService);

  /** The text may be empty. */
  recognise(recording: Blob): Observable<string> {
    // The conversion starts with the call itself, not with the subscription.
    return from(convertBlobTo16kWav(recording)).pipe(
      switchMap((sound) => this.coreHttpService.getTextFromFile('stt', new File([sound], 'audio.wav'))),
    );
  }
}
