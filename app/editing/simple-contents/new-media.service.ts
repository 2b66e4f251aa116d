/*
 * Turns a request into a stream that gives the finished file. Pictures and sounds each have one
 * entry method, which picks the dialog or the file selection by the request and brings the result
 * into a common form. The dialogs come from the bridge; nothing is put into a panel here, so
 * callers have to subscribe and store the result themselves.
 */
import { Injectable, type ViewContainerRef, inject } from '@angular/core';
import { EMPTY, type Observable, defer, filter, finalize, from, map, of, switchMap } from 'rxjs';
import { ConfirmDialogResult } from '../../core/dialogs/confirm-dialog-result';
import { Dialogs } from '../../core/dialogs/dialogs';
import { type AcceptKind, AcceptAttributeFactory } from '../../core/media/files/accept-attribute-factory';
import { FileSelectionService } from '../../core/media/files/file-selection.service';
import { LearningPathBridge } from '../../core/resources/learning-paths/learning-path-bridge';
import type { TranscriptionData } from '../../model/contents/audio-content';
import type { QuestionContent } from '../../model/contents/question-content';
import type { NewAudioRequest, NewPictureRequest } from './requests';

export interface NewSound {
  file: File;
  /** What was spoken. */
  transcriptionData?: TranscriptionData;
}

/** Has people choose, take, turn, record or speak what a panel asks for. Ends without a value when they cancel. */
@Injectable({ providedIn: 'root' })
export class NewMediaService {
  private readonly bridge = inject(LearningPathBridge);
  private readonly fileSelectionService = inject(FileSelectionService);
  private readonly acceptAttributeFactory = inject(AcceptAttributeFactory);
  private readonly dialogs = inject(Dialogs);

  /**
   * @param view of the panel's holder: dialogs are placed there
   * @param turnedName for the file of a turned picture
   */
  getPicture(
    request: NewPictureRequest,
    { pictureContent }: QuestionContent,
    view: ViewContainerRef,
    turnedName = 'rotated',
  ): Observable<File> {
    const { image } = this.bridge;
    if (request === 'photo') return image.photoCapture.request(view);
    if (request === 'file') return this.chooseFile('Image').pipe(switchMap((file) => this.load(file)));
    // Only turning is left from here on, and it needs a picture; without one the stream completes
    // at once.
    if (!pictureContent) return EMPTY;
    // The requests say turn-anticlockwise where the bridge expects counterclockwise, so the name
    // can't be passed through.
    const direction = request === 'turn-clockwise' ? 'clockwise' : 'counterclockwise';
    return image.turn.request({ url: pictureContent.filePath, name: turnedName, direction });
  }

  /** @param text to speak, unless people write another */
  getSound(
    request: NewAudioRequest,
    { audioContent, textContent }: QuestionContent,
    view: ViewContainerRef,
    text = textContent?.text ?? '',
  ): Observable<NewSound> {
    const { audio } = this.bridge;
    if (request === 'file') return this.chooseFile('Audio').pipe(map((file) => ({ file })));
    if (request === 'record') return audio.recordDialog.request(view).pipe(map((file) => ({ file })));
    // The question comes only after something has been spoken, and only if the panel has a sound
    // already. Any answer but consent is filtered out, so the spoken sound never reaches the
    // caller. Choosing a file or recording replaces without this question.
    return audio.ttsDialog.request({ text, viewRef: view }).pipe(
      switchMap((spoken) => (audioContent ? this.mayReplaceAudio().pipe(map(() => spoken)) : of(spoken))),
      map((spoken) => ({ file: spoken.audio, transcriptionData: spoken.transcription })),
    );
  }

  /** Without a value when the old one is to stay. */
  private mayReplaceAudio(): Observable<unknown> {
    return this.dialogs
      .ask({
        caption: 'Audio überschreiben',
        description: 'Durch das Erstellen der Versprachlichung wird die vorherige Audio überschrieben. Möchten Sie fortfahren?',
      })
      .pipe(filter((answer) => answer === ConfirmDialogResult.ACCEPT));
  }

  private chooseFile(kind: AcceptKind): Observable<File> {
    const accept = this.acceptAttributeFactory.generateAcceptAttribute(kind);
    // Just the first file counts. An empty selection becomes an empty stream, so the steps behind
    // it never see undefined.
    return from(this.fileSelectionService.selectFiles(accept, false)).pipe(switchMap(([file]) => (file ? of(file) : EMPTY)));
  }

  private load(file: File): Observable<File> {
    // The address is made on subscription and released by finalize when the dialog's stream
    // completes, fails or is unsubscribed. Made outside defer, it would stay allocated if nobody
    // subscribed, and a second subscriber would get one that is already revoked.
    return defer(() => {
      const url = URL.createObjectURL(file);
      return this.bridge.image.loadPicture.request({ url, name: file.name }).pipe(finalize(() => URL.revokeObjectURL(url)));
    });
  }
}
