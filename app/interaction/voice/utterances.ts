import { Observable, type Subscriber, fromEvent, merge } from 'rxjs';
import { announceMicrophone } from '../../core/media/sound/audio-session';

/** The lower end of the level analysis (dB): whatever is louder counts as sound. */
const MIN_DECIBELS = -33;
// All times in milliseconds.
const silenceAfterUtterance = 1000;
/** The recorder runs ahead, so that people's first word isn't lost, but starts over when nothing was said. */
const restartTime = 2000;
/** Nobody gives commands that long: a radio plays, and its sound must not pile up for hours. */
const longestUtterance = 30_000;

/** Opens the microphone and gives each utterance as a recording. The microphone closes when nobody follows any more. */
export function initVoiceDetection(): Observable<Blob> {
  return new Observable<Blob>((subscriber) => {
    announceMicrophone();
    navigator.mediaDevices
      .getUserMedia({ audio: true, video: false })
      .then((stream) => {
        const ear = new Ear(stream, subscriber);
        subscriber.add(() => ear.close());
      })
      .catch((error: unknown) => subscriber.error(error));
  });
}

/** Cuts the sound of an open microphone into utterances. */
class Ear {
  private readonly recorder: MediaRecorder;
  private readonly context = new AudioContext();
  private readonly analyser = this.context.createAnalyser();
  private readonly levels = new Uint8Array(this.analyser.frequencyBinCount);
  /** Whether the recordings that the recorder still has to hand over are utterances, oldest first. */
  private readonly isUtterance: boolean[] = [];
  private isSpeaking = false;
  private recordingSince = 0;
  private lastSound = 0;
  private frame = 0;
  private readonly restart = setInterval(() => this.dropSilence(), restartTime);
  private readonly waking = merge(fromEvent(document, 'click'), fromEvent(document, 'keydown')).subscribe(() => this.wake());

  constructor(
    private readonly stream: MediaStream,
    subscriber: Subscriber<Blob>,
  ) {
    this.analyser.minDecibels = MIN_DECIBELS;
    this.context.createMediaStreamSource(stream).connect(this.analyser);
    this.recorder = new MediaRecorder(stream);
    this.recorder.addEventListener('dataavailable', ({ data }) => {
      if (this.isUtterance.shift()) subscriber.next(data);
    });
    // The microphone was unplugged.
    stream.getTracks().forEach((track) => track.addEventListener('ended', () => subscriber.complete()));
    this.record();
    this.listen();
  }

  close(): void {
    cancelAnimationFrame(this.frame);
    clearInterval(this.restart);
    this.waking.unsubscribe();
    this.stream.getTracks().forEach((track) => track.stop());
    void this.context.close();
  }

  private listen(): void {
    this.frame = requestAnimationFrame(() => this.listen());
    this.analyser.getByteFrequencyData(this.levels);
    const now = performance.now();
    if (this.levels.some(isLoud)) {
      this.isSpeaking = true;
      this.lastSound = now;
    } else if (this.isSpeaking && now - this.lastSound >= silenceAfterUtterance) {
      this.cut(true);
    }
  }

  private dropSilence(): void {
    if (!this.isSpeaking || performance.now() - this.recordingSince > longestUtterance) this.cut(false);
  }

  /** Ends the recording and starts the next at once. */
  private cut(isUtterance: boolean): void {
    this.isUtterance.push(isUtterance);
    this.recorder.stop();
    this.record();
  }

  private record(): void {
    this.isSpeaking = false;
    this.recordingSince = performance.now();
    this.recorder.start();
  }

  /** Before the first touch, browsers leave the analysis asleep. */
  private wake(): void {
    if (this.context.state !== 'running') void this.context.resume();
  }
}

function isLoud(level: number): boolean {
  return level > 0;
}
