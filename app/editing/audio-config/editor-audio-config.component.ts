import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject, input, linkedSignal, output } from '@angular/core';
import { takeUntilDestroyed, toObservable, toSignal } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { InputNumber } from 'primeng/inputnumber';
import { InputText } from 'primeng/inputtext';
import { Slider } from 'primeng/slider';
import { Tooltip } from 'primeng/tooltip';
import { EMPTY, type Subject, firstValueFrom, scan, startWith, switchMap, tap } from 'rxjs';
import type { TrimDialogData, TrimDialogResult } from '../../audio/trim/audio-trim-dialog.component';
import { AudioTrimService } from '../../audio/trim/audio-trim.service';
import { PanelNameService } from '../../core/boards/panel-name.service';
import { type Action, action } from '../../core/dialogs/action';
import { Dialogs } from '../../core/dialogs/dialogs';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { AudioService } from '../../core/media/sound/audio.service';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import type { SpokenText } from '../../core/media/sound/spoken-text';
import type { CanvasEditorState } from '../../model/canvas/canvas-editor-state';
import type { ContentPage } from '../../model/editor/content-page';
import type { AudioContentRecord, TranscriptionDataRecord } from '../../model/mappers/records/media.record';
import { removeContent } from '../../model/editor/remove-content';
import { LocalFiles } from '../media/local-files';
import { NewMediaService } from '../media/new-media.service';
import { showUnplayableSound } from './unplayable-sound';

/** @param transcription from which the sound was spoken */
export type TakeSound = (file: File, transcription?: TranscriptionDataRecord) => unknown;

let blocks = 0;

/**
 * Edits one sound, wherever an editor has one: chosen, recorded, cut or spoken from a text. It changes the sound's record in
 * place, unless somebody takes new files.
 */
@Component({
  selector: 'frontend-editor-audio-config',
  imports: [Button, FormsModule, InputNumber, InputText, NgTemplateOutlet, Slider, Tooltip],
  templateUrl: './editor-audio-config.component.html',
  styleUrl: './editor-audio-config.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditorAudioConfigComponent {
  private readonly destroyRef = inject(DestroyRef);
  private readonly audioService = inject(AudioService);
  private readonly trimService = inject(AudioTrimService);
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly panelNameService = inject(PanelNameService);
  private readonly dialogs = inject(Dialogs);
  private readonly localFiles = inject(LocalFiles);
  private readonly newMediaService = inject(NewMediaService);
  private readonly toast = inject(ToastService);

  /** Null: there is no sound yet, and so nothing to play, cut or delete. */
  readonly content = input<AudioContentRecord | null>();
  readonly customLabel = input('Audio');
  readonly currentContentPage = input<ContentPage>();
  readonly cellIndex = input<number>();
  readonly fileName = input<string>();
  /** Only where the sound may belong to a box on the canvas. */
  readonly konvaData = input<CanvasEditorState>();
  /** With which the speech window begins; absent: with what the sound was spoken from. */
  readonly textToSpeak = input<string>();
  readonly inlineVolumeSlider = input(false);
  /** The parent removes the sound. */
  readonly forwardDeletion = input(false);
  /** The parent has a file chosen. */
  readonly forwardSelection = input(false);
  readonly showBoxedContentStyleButton = input(false);
  readonly showPlaybackOrderButton = input(false);
  readonly isAutomaticTransitionAudio = input(false);
  /** Off for a panel's own sound, which may speak the panel's name by itself. */
  readonly pageMode = input(true);
  readonly isEditor = input(true);
  readonly contentUpdate$ = input<Subject<void>>();
  /** Reads aloud what is written below the sound's box. It takes a while, so it belongs to whoever outlives this block. */
  readonly readText = input<Action>();
  /**
   * Puts a new file into the sound's record, with the text that was spoken, also when this block has gone by then: photos that
   * arrive open another row, or another page.
   */
  readonly takeFile = input<TakeSound>();

  /** Whether the tile speaks its name by itself from now on; also when this block has gone. */
  readonly takeAutomatic = input<(isAutomatic: boolean) => unknown>();

  readonly fileChangedEvent = output<File>();
  readonly changedEvent = output<void>();
  readonly forwardedDeletion = output<void>();
  readonly forwardedSelection = output<void>();
  readonly boxedContentStyleDialogOpened = output<void>();
  readonly boxedContentPlayDialogOpened = output<void>();

  /** Records change in place: whoever has changed one says so. */
  private readonly updates = toSignal(
    toObservable(this.contentUpdate$).pipe(
      switchMap((updates$) => updates$ ?? EMPTY),
      scan((count) => count + 1, 0),
      startWith(0),
    ),
    { requireSync: true },
  );
  private readonly sound = computed(() => (this.updates(), { ...this.content() }));
  /** Several blocks stand on one screen. */
  protected readonly nameId = `audio-name-${++blocks}`;
  protected readonly volumeId = `audio-volume-${blocks}`;
  protected readonly file = linkedSignal(() => this.sound().file ?? '');
  protected readonly volume = linkedSignal(() => Math.round((this.sound().volume ?? 1) * 100));
  protected readonly shownName = linkedSignal(() => this.fileName() ?? '');
  protected readonly isPlaying = computed(() => !!this.playedAddress() && this.audioService.isAudioOfBoxPlayed(this.playedAddress()));
  private readonly playedAddress = linkedSignal({ source: this.content, computation: () => '' });

  /** Whoever has gone on while the sound was loaded isn't interrupted. */
  protected readonly cut = action(
    () => {
      // The window plays it, too.
      if (this.isPlaying()) void this.audioService.stopAudio();
      return this.loadAudio().pipe(
        takeUntilDestroyed(this.destroyRef),
        switchMap((audio) => this.openTrimDialog(audio)),
        // Also when this block has gone by then.
        tap(({ trimmedAudio }) => this.applyFile(trimmedAudio, this.content()?.transcriptionData ?? undefined)),
      );
    },
    { failure: 'Das Audio konnte nicht geladen werden.' },
  );

  constructor() {
    // No button would stop it any more.
    this.destroyRef.onDestroy(() => this.isPlaying() && void this.audioService.stopAudio());
  }

  protected chooseFile(): void {
    if (this.forwardSelection()) return this.forwardedSelection.emit();
    this.newMediaService.getSound('file').subscribe(({ file }) => this.replaceSpeech(file));
  }

  protected async togglePlayback(): Promise<void> {
    if (this.isPlaying()) return this.audioService.stopAudio();
    let address = '';
    try {
      const audio = await firstValueFrom(this.loadAudio().pipe(takeUntilDestroyed(this.destroyRef)), { defaultValue: undefined });
      if (!audio) return;
      address = URL.createObjectURL(audio);
      this.playedAddress.set(address);
      await this.audioService.playAudioUrl(address, this.volume() / 100);
    } catch (error) {
      showUnplayableSound(this.toast, error);
    } finally {
      URL.revokeObjectURL(address);
    }
  }

  protected setVolume(percent: number | null | undefined): void {
    const content = this.content();
    if (!content || percent == null) return;
    this.volume.set(percent);
    content.volume = percent / 100;
    if (this.isPlaying()) this.audioService.adjustFadingVolume(content.volume);
    this.changedEvent.emit();
  }

  protected openTtsDialog(): void {
    const { text, voice, speed } = this.content()?.transcriptionData ?? {};
    const panelName = this.pageMode() ? undefined : { isChosen: this.isAutomaticTransitionAudio() };
    this.newMediaService
      .speak({ text: this.textToSpeak() ?? text, voice, speed, panelName })
      .subscribe((spoken) => this.applySpeech(spoken));
  }

  protected record(): void {
    this.newMediaService.recordVoice().subscribe((file) => this.replaceSpeech(file));
  }

  private applySpeech({ audio, transcription, isAutomaticTransitionAudio }: SpokenText): void {
    this.applyFile(audio, transcription);
    this.setAutomatic(isAutomaticTransitionAudio);
  }

  protected remove(): void {
    if (this.isPlaying()) void this.audioService.stopAudio();
    if (this.forwardDeletion()) return this.forwardedDeletion.emit();
    const page = this.currentContentPage();
    const cell = page?.layout.cells[this.cellIndex() ?? -1];
    const content = this.content();
    if (page && cell && content) {
      this.setAutomatic(false);
      const own = cell.contents.find((other) => other.content === content);
      if (own) removeContent(page, own);
      const box = this.konvaData() && this.boxOfSound();
      if (box) {
        box.konvaNode?.destroy();
        removeContent(page, box);
        this.konvaData()?.transformer?.nodes([]);
      }
    }
    this.panelNameService.setAudioContentName(undefined);
    this.contentUpdate$()?.next();
  }

  private replaceSpeech(file: File): void {
    this.applyFile(file);
    this.setAutomatic(false);
  }

  /** @param transcriptionData nothing for a recording: nobody may speak the old text anew and put that in its place */
  private applyFile(file: File, transcriptionData?: TranscriptionDataRecord): void {
    const [content, takeFile] = [this.content(), this.takeFile()];
    if (takeFile) takeFile(file, transcriptionData);
    else if (content) Object.assign(content, { file: this.localFiles.addressOf(file), transcriptionData });
    this.file.set(content?.file ?? '');
    this.shownName.set(file.name);
    this.panelNameService.setAudioContentName(file.name.replace(/\.[^.]*$/, ''));
    this.fileChangedEvent.emit(file);
    this.changedEvent.emit();
  }

  private setAutomatic(isAutomatic: boolean): void {
    if (!this.pageMode()) this.takeAutomatic()?.(isAutomatic);
  }

  private loadAudio() {
    const file = this.file();
    if (!file) return EMPTY;
    return this.coreHttpService.getBlobResponse(URL.canParse(file) ? file : this.coreHttpService.createAudioUrl(file));
  }

  private openTrimDialog(audio: Blob) {
    const data: TrimDialogData = { audio, fileName: this.trimService.buildTrimmedFileName(this.shownName()) };
    const load = () => import('../../audio/trim/audio-trim-dialog.component').then((m) => m.AudioTrimDialogComponent);
    return this.dialogs.open<TrimDialogResult>(load, { header: 'Audio schneiden', data });
  }

  private boxOfSound() {
    const content = this.content();
    const boxes = this.currentContentPage()?.layout.cells[this.cellIndex() ?? -1]?.mainPicture?.childrenContents ?? [];
    return boxes.find((box) => box.type === 'BoxedAudioContent' && !!content && box.content.audioContent === content);
  }
}
