import { Injectable, Injector, inject, signal } from '@angular/core';
import { RouteConfigLoadEnd, RouteConfigLoadStart, Router } from '@angular/router';
import { BehaviorSubject, Subject, filter, firstValueFrom, map, takeUntil, timeout } from 'rxjs';
import { AudioStatus } from '../../../model/options/audio-status';
import { UserPresence } from '../../session/activity/user-presence';
import type {
  CategoryAssignmentGuessData,
  LabelingGuessData,
  MultipleChoiceGuessData,
  OrderingGuessData,
  SpotTheErrorsGuessData,
} from '../../resources/tasks/guess-data';
import type { AudioQueueEntry, PlayableAudio, PlaybackEnd } from './audio-queue-entry';
import { AudioOutput } from './audio-output';
import type { Judgement } from './judge-guess';
import { PlayingSounds } from './playing-sounds';
import { KeptSounds } from './kept-sounds';
import { VolumeService } from './volume.service';

/** A file that hasn't arrived by then (milliseconds) counts as failed: somebody may be waiting for its end. */
const loadingLimit = 60_000;

/** One call of a play operation. */
class PlayRequest {
  sounds?: PlayingSounds;
  /** Of these sounds, 0 to 1. */
  startVolume = 1;
  isPaused = false;
  /** Settles once the caller has the answer. */
  answered?: Promise<unknown>;
  readonly stop$ = new Subject<void>();
  readonly stopped = new Promise<PlaybackEnd>((resolve) => this.stop$.subscribe({ complete: () => resolve('stopped') }));

  constructor(readonly queue: AudioQueueEntry[]) {}

  stop(): void {
    this.sounds?.stop();
    this.stop$.next();
    this.stop$.complete();
  }
}

/**
 * The application's one audio player: whoever plays something stops what played before.
 *
 * Play operations answer "ended" when all was heard, and "stopped" when something else stopped or replaced it. Where the
 * browser allows no sound yet (before the first touch) they end within a second. They fail when a sound can't be loaded.
 */
@Injectable({ providedIn: 'root' })
export class AudioService {
  private readonly keptSounds = inject(KeptSounds);
  private readonly volumeService = inject(VolumeService);
  private readonly injector = inject(Injector);
  private readonly output = inject(AudioOutput);

  private request?: PlayRequest;
  /** Counts whatever was played, stopped or announced. */
  private turn = 0;
  private readonly status$ = new BehaviorSubject(AudioStatus.STOPPED);
  /** These are signals so that templates which ask what is playing follow it. */
  private readonly status = signal(AudioStatus.STOPPED);
  private readonly filesOfCurrentlyPlayingAudios = signal<readonly string[]>([]);
  private readonly currentlyPlayingTexts = signal<readonly string[]>([]);

  readonly currentAudioStatus$ = this.status$.asObservable();
  readonly isPaused$ = this.status$.pipe(map((status) => status === AudioStatus.PAUSED));

  constructor() {
    this.volumeService.volumeChange$.subscribe(() => this.adjustVolume());
    inject(UserPresence).watch(() => this.status$.value === AudioStatus.PLAYING);
    // Whoever goes elsewhere no longer wants to hear the sound of where he was. Screens that are only loaded ahead change nothing.
    inject(Router)
      .events.pipe(filter((event) => !(event instanceof RouteConfigLoadStart || event instanceof RouteConfigLoadEnd)))
      .subscribe(() => void this.stopAudio());
  }

  get currentAudioStatus(): AudioStatus {
    return this.status();
  }

  get isPaused(): boolean {
    return this.status() === AudioStatus.PAUSED;
  }

  playAudioContent(content: PlayableAudio): Promise<PlaybackEnd> {
    const text = content.transcriptionData?.text;
    return this.play([{ audio: content.file, volume: content.volume, audioType: 'fileId', texts: text ? [text] : undefined }]);
  }

  /** All start together, at the first one's volume. */
  playAudioContentsParallel(contents: readonly PlayableAudio[]): Promise<PlaybackEnd> {
    const texts = contents.flatMap((content) => content.transcriptionData?.text || []);
    const audio = contents.map((content) => content.file);
    return this.play(audio.length > 0 ? [{ audio, volume: contents[0].volume ?? 1, audioType: 'fileIdList', texts }] : []);
  }

  /** One after the other. */
  playAudioQueue(entries: readonly AudioQueueEntry[]): Promise<PlaybackEnd> {
    return this.play([...entries]);
  }

  /** Replaces what plays by these contents; without a list it only stops. */
  changeAudioContentQueue(contents?: readonly PlayableAudio[]): Promise<PlaybackEnd> {
    return this.play((contents ?? []).map(({ file, volume }) => ({ audio: file, volume, audioType: 'fileId' })));
  }

  /** Follows what plays now; starts nothing by itself. */
  appendAudioQueue(entries: readonly AudioQueueEntry[]): void {
    this.request?.queue.push(...entries);
  }

  playAudioFile(file: Blob, volume: number): Promise<PlaybackEnd> {
    return this.play([{ audio: file, volume, audioType: 'file' }]);
  }

  playAudioUrl(url: string, volume: number): Promise<PlaybackEnd> {
    return this.play([{ audio: url, volume, audioType: 'url' }]);
  }

  playAudioFileId(fileId: string, volume: number): Promise<PlaybackEnd> {
    return this.play([{ audio: fileId, volume, audioType: 'fileId' }]);
  }

  /**
   * For a sound that has to be made first: it has its turn when it is asked for. Gives whether nothing was played or stopped
   * since then, which it would cut off.
   */
  takeTurn(): () => boolean {
    const turn = ++this.turn;
    return () => turn === this.turn;
  }

  /** Silent at once; resolves when the play operations have answered. */
  async stopAudio(): Promise<void> {
    const { request } = this;
    this.turn++;
    this.endRequest();
    await request?.answered;
  }

  pauseAudio(): void {
    if (!this.request || this.request.isPaused) return;
    this.request.isPaused = true;
    this.request.sounds?.pause();
    this.setStatus(AudioStatus.PAUSED);
  }

  resumeAudio(): void {
    if (!this.request?.isPaused) return;
    this.request.isPaused = false;
    if (this.request.sounds) this.start(this.request, this.request.sounds);
    else this.setStatus(AudioStatus.PLAYING);
  }

  /** Whether this file, or a recording of this text, is playing. */
  isAudioOfBoxPlayed(fileId: string, text?: string): boolean {
    return this.filesOfCurrentlyPlayingAudios().includes(fileId) || (!!text && this.currentlyPlayingTexts().includes(text));
  }

  adjustVolume(): void {
    this.volumeService.adjustVolumeGainNode(this.output.gain);
  }

  /** Plays as loud (0 to 1) as if the sound had begun so, until the volume changes or the next sound starts. */
  adjustFadingVolume(volume: number): void {
    this.output.gain.gain.value = this.volumeService.volumeBeside(volume);
  }

  /** To be called when the page is seen again: browsers interrupt the sound of hidden pages and during calls. */
  resumeAudioContext(): Promise<void> {
    return this.output.resumeIfOpen();
  }

  playAudioForMultipleChoiceGuess(guess: MultipleChoiceGuessData): Promise<PlaybackEnd> {
    return this.playJudgement((rules) => rules.judgeMultipleChoice(guess));
  }

  playAudioForOrderingGuess(guess: OrderingGuessData): Promise<PlaybackEnd> {
    return this.playJudgement((rules) => rules.judgeOrdering(guess));
  }

  playAudioForCategoryAssignmentTaskGuess(guess: CategoryAssignmentGuessData): Promise<PlaybackEnd> {
    return this.playJudgement((rules) => rules.judgeCategoryAssignment(guess));
  }

  playAudioForSpotTheErrorsGuess(guess: SpotTheErrorsGuessData): Promise<PlaybackEnd> {
    return this.playJudgement((rules) => rules.judgeSpotTheErrors(guess));
  }

  playAudioForLabelingTask(guess: LabelingGuessData): Promise<PlaybackEnd> {
    return this.playJudgement((rules) => rules.judgeLabeling(guess));
  }

  playTestAnswerAudio(isGoodEnough: boolean, hasErrors: boolean): Promise<PlaybackEnd> {
    return this.playJudgement((rules) => rules.judge(isGoodEnough, hasErrors));
  }

  playCorrectTestAnswerAudio(): Promise<PlaybackEnd> {
    return this.playJudgement(() => 'Correct');
  }

  playPartialCorrectTestAnswerAudio(): Promise<PlaybackEnd> {
    return this.playJudgement(() => 'Partial');
  }

  playWrongTestAnswerAudio(): Promise<PlaybackEnd> {
    return this.playJudgement(() => 'Wrong');
  }

  /** It belongs to the moment of the answer: what comes late isn't heard any more. */
  private async playJudgement(judge: (rules: typeof import('./answer-sounds')) => Judgement | undefined): Promise<PlaybackEnd> {
    const turn = ++this.turn;
    // Boards do without.
    const rules = await import('./answer-sounds');
    const judgement = judge(rules);
    const sound = judgement && (await this.injector.get(rules.AnswerSounds).get(judgement));
    if (turn !== this.turn) return 'stopped';
    return sound ? this.playAudioContent(sound) : 'ended';
  }

  private play(queue: AudioQueueEntry[]): Promise<PlaybackEnd> {
    this.turn++;
    this.endRequest();
    const request = (this.request = new PlayRequest(queue));
    const end = this.answer(request);
    request.answered = end.catch(() => undefined);
    return end;
  }

  private async answer(request: PlayRequest): Promise<PlaybackEnd> {
    try {
      return await Promise.race([this.playToEnd(request), request.stopped]);
    } finally {
      if (this.request === request) this.endRequest();
    }
  }

  private async playToEnd(request: PlayRequest): Promise<PlaybackEnd> {
    for (let entry = request.queue.shift(); entry; entry = request.queue.shift()) {
      this.filesOfCurrentlyPlayingAudios.set(nameFiles(entry));
      this.currentlyPlayingTexts.set(entry.texts ?? []);
      const { buffers, isAudible } = await this.prepareOrReplace(entry, request);
      if (this.request !== request) return 'stopped';
      if (!isAudible) return 'ended';

      const sounds = (request.sounds = new PlayingSounds(this.output.context, this.output.gain, buffers));
      request.startVolume = entry.volume;
      if (!request.isPaused) this.start(request, sounds);
      await sounds.ended;
      request.sounds = undefined;
    }
    return 'ended';
  }

  private async prepareOrReplace(entry: AudioQueueEntry, request: PlayRequest) {
    try {
      return await this.prepare(entry, request);
    } catch (error) {
      if (!entry.substitute || this.request !== request) throw error;
      console.error('Something else is heard in place of a sound', error);
      return this.prepare({ audio: await entry.substitute(), volume: entry.volume, audioType: 'blob' }, request);
    }
  }

  private async prepare(entry: AudioQueueEntry, request: PlayRequest) {
    // Both at once: the file is on its way while the output opens, and some browsers open it only during the touch.
    const [files, isAudible] = await Promise.all([this.load(entry, request), this.output.resume()]);
    const buffers = await Promise.all(files.map((file) => this.decode(file)));
    return { buffers, isAudible };
  }

  private async decode(file: Blob): Promise<AudioBuffer> {
    try {
      return await this.output.context.decodeAudioData(await file.arrayBuffer());
    } catch (error) {
      this.keptSounds.forget(file);
      throw error;
    }
  }

  private start({ startVolume }: PlayRequest, sounds: PlayingSounds): void {
    if (!this.volumeService.sliderHasBeenUsed) this.volumeService.setStartVolume(startVolume);
    this.volumeService.adjustStartVolumeGainNode(this.output.gain);
    sounds.play();
    this.setStatus(AudioStatus.PLAYING);
  }

  private endRequest(): void {
    const { request } = this;
    if (!request) return; // asked at every step of a navigation: the signals stay quiet
    this.request = undefined;
    request.stop();
    this.filesOfCurrentlyPlayingAudios.set([]);
    this.currentlyPlayingTexts.set([]);
    this.setStatus(AudioStatus.STOPPED);
  }

  private setStatus(status: AudioStatus): void {
    this.status.set(status);
    this.status$.next(status);
  }

  private load(entry: AudioQueueEntry, request: PlayRequest): Promise<Blob[]> {
    const loadFile = (fileId: string) => firstValueFrom(this.keptSounds.load(fileId).pipe(timeout(loadingLimit), takeUntil(request.stop$)));
    switch (entry.audioType) {
      case 'fileId':
        return loadFile(entry.audio).then((blob) => [blob]);
      case 'fileIdList':
        return Promise.all(entry.audio.map(loadFile));
      case 'url':
        return fetchBlob(entry.audio).then((blob) => [blob]);
      default:
        return Promise.resolve([entry.audio]);
    }
  }
}

/** Foreign addresses don't get the user's credentials. */
async function fetchBlob(url: string): Promise<Blob> {
  const response = await fetch(url, { credentials: 'omit', signal: AbortSignal.timeout(loadingLimit) });
  if (!response.ok) throw new Error(`${url} answered ${response.status}`);
  return response.blob();
}

function nameFiles({ audioType, audio }: AudioQueueEntry): string[] {
  switch (audioType) {
    case 'fileIdList':
      return audio;
    case 'fileId':
    case 'url':
      return [audio];
    case 'file':
      return audio instanceof File ? [audio.name] : ['blob'];
    default:
      return ['blob'];
  }
}
