import { Injectable, inject } from '@angular/core';
import { EMPTY, type Observable, defer, filter, from, map, of, switchMap } from 'rxjs';
import type { SpeechDialogData } from '../../audio/speech/tts-dialog.component';
import { Dialogs } from '../../core/dialogs/dialogs';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { showWrongFileType } from '../../core/dialogs/toast/wrong-file-type';
import { AcceptAttributeFactory } from '../../core/media/files/accept-attribute-factory';
import { FileSelectionService } from '../../core/media/files/file-selection.service';
import { FileTypeService } from '../../core/media/files/file-type.service';
import { PictureService } from '../../core/media/pictures/picture.service';
import { AudioService } from '../../core/media/sound/audio.service';
import type { SpokenText } from '../../core/media/sound/spoken-text';
import type { TranscriptionData } from '../../model/contents/audio-content';

export type NewPictureRequest = 'file' | 'photo' | 'turn-anticlockwise' | 'turn-clockwise';
export type NewAudioRequest = 'file' | 'transcribe' | 'record';

export interface NewSound {
  file: File;
  /** What was spoken. */
  transcriptionData?: TranscriptionData;
}

/** What a panel has already. */
interface PresentPicture {
  /** Its id or its local address. */
  file?: string;
  /** For the file that is made of it. */
  name?: string;
}

interface PresentSound {
  /** To speak, unless people write another. */
  text?: string;
  sound?: { file?: string | null; transcriptionData?: TranscriptionData | null } | null;
}

/**
 * Has people choose, take, turn, record or speak a picture or a sound, wherever staff fill a panel. The streams end without a
 * value when they cancel.
 */
@Injectable({ providedIn: 'root' })
export class NewMediaService {
  private readonly dialogs = inject(Dialogs);
  private readonly fileSelectionService = inject(FileSelectionService);
  private readonly acceptAttributeFactory = inject(AcceptAttributeFactory);
  private readonly pictureService = inject(PictureService);
  private readonly audioService = inject(AudioService);
  private readonly fileTypeService = inject(FileTypeService);
  private readonly toastService = inject(ToastService);

  takePhoto(): Observable<File> {
    const load = () => import('../../shell/photo/photo-capture-dialog.component').then((m) => m.PhotoCaptureDialogComponent);
    return this.dialogs.open(load, { header: 'Foto Aufnahme' });
  }

  recordVoice(): Observable<File> {
    void this.audioService.stopAudio(); // it would be on the recording
    const load = () => import('../../audio/recorder/audio-recorder-dialog.component').then((m) => m.AudioRecorderDialogComponent);
    return this.dialogs.open(load, { header: 'Audio aufnehmen' });
  }

  speak(data: SpeechDialogData = {}): Observable<SpokenText> {
    void this.audioService.stopAudio();
    const load = () => import('../../audio/speech/tts-dialog.component').then((m) => m.TtsDialogComponent);
    return this.dialogs.open(load, { header: 'Versprachlichung', data, width: 'max(30vw, 26rem)' });
  }

  getPicture(request: NewPictureRequest, { file, name = 'rotated' }: PresentPicture = {}): Observable<File> {
    if (request === 'photo') return this.takePhoto();
    if (request === 'file') {
      return this.chooseFile('Image').pipe(switchMap((chosen) => this.pictureService.loadPicture(chosen, chosen.name)));
    }
    if (!file) return EMPTY;
    const turn = request === 'turn-clockwise' ? 'turnPictureClockwise' : 'turnPictureCounterClockwise';
    return defer(async () => this.pictureService[turn](file.startsWith('blob:') ? await readLocalFile(file) : file, name));
  }

  /** Asks before speech takes the place of another sound. */
  getSound(request: NewAudioRequest, { text, sound }: PresentSound = {}): Observable<NewSound> {
    if (request === 'file') {
      return this.chooseFile('Audio').pipe(
        // Whatever is stored with it could never be saved.
        filter(({ name }) => {
          const isSound = this.fileTypeService.checkAudioFile(name);
          if (!isSound) showWrongFileType(this.toastService);
          return isSound;
        }),
        map((file) => ({ file })),
      );
    }
    if (request === 'record') return this.recordVoice().pipe(map((file) => ({ file })));
    const { voice, speed } = sound?.transcriptionData ?? {};
    return this.speak({ text, voice, speed }).pipe(
      switchMap((spoken) => (sound?.file ? this.mayReplaceAudio().pipe(map(() => spoken)) : of(spoken))),
      map(({ audio, transcription }) => ({ file: audio, transcriptionData: transcription })),
    );
  }

  /** Without a value when the old one is to stay. */
  private mayReplaceAudio(): Observable<unknown> {
    return this.dialogs.confirm({
      caption: 'Audio überschreiben',
      description: 'Durch das Erstellen der Versprachlichung wird die vorherige Audio überschrieben. Möchten Sie fortfahren?',
    });
  }

  private chooseFile(kind: 'Image' | 'Audio'): Observable<File> {
    return defer(() => {
      const accept = this.acceptAttributeFactory.generateAcceptAttribute(kind);
      return from(this.fileSelectionService.selectFiles(accept, false)).pipe(switchMap(([file]) => (file ? of(file) : EMPTY)));
    });
  }
}

/** Its address stays good: whoever thinks better of the new picture still has the old one. */
async function readLocalFile(address: string): Promise<Blob> {
  return (await fetch(address)).blob();
}
