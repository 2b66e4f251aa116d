/*
 * Lets somebody choose, record, have spoken, play, adjust or remove a panel's background sound,
 * and hands the outcome to the background audio service. The stored sound and the pending change
 * are kept apart: where a change is set it wins, and the name and volume shown are derived from
 * both. Opening resets this state and only then loads the stored sound. Confirming writes the
 * change and the loop setting to the service and closes; closing alone leaves the service as it
 * was.
 */
import { ChangeDetectionStrategy, Component, afterNextRender, computed, inject, signal, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { InputNumber } from 'primeng/inputnumber';
import { InputText } from 'primeng/inputtext';
import { Slider } from 'primeng/slider';
import { Tooltip } from 'primeng/tooltip';
import { type Subscription, map, switchMap, tap } from 'rxjs';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { FileInfoService } from '../../core/media/files/file-info.service';
import { AudioService } from '../../core/media/sound/audio.service';
import { BackgroundAudioService } from '../../core/media/sound/background-audio.service';
import { StandaloneContentService } from '../../core/media/sound/standalone-content.service';
import type { SpokenText } from '../../core/media/sound/spoken-text';
import { loggedWithRequest } from '../../core/platform/http/logged-with-request';
import { showUnplayableSound, warnIfUnplayable } from '../../editing/audio-config/unplayable-sound';
import { NewMediaService } from '../../editing/media/new-media.service';
import type { AudioContent } from '../../model/contents/audio-content';
import { AudioStatus } from '../../model/options/audio-status';
import { SwitchRowComponent } from '../../staff-kit/switch-row.component';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { DialogComponent } from '../../shell/dialog/dialog.component';

/** What somebody made of the panel's sound. */
interface Change {
  /** Absent while the stored file is kept. */
  file?: File;
  /** Absent when the sound was taken away. */
  content?: AudioContent;
}

/**
 * Chooses the sound that plays while the pages of a panel are shown. What was chosen waits with the background audio
 * service until the editor saves.
 */
@Component({
  selector: 'frontend-panel-settings-background-audio-dialog',
  imports: [Button, DialogComponent, DialogFrameComponent, FormsModule, InputNumber, InputText, Slider, SwitchRowComponent, Tooltip],
  templateUrl: './background-audio-dialog.component.html',
  styleUrl: './background-audio-dialog.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BackgroundAudioDialogComponent {
  private readonly backgroundAudioService = inject(BackgroundAudioService);
  private readonly standaloneContentService = inject(StandaloneContentService);
  private readonly fileInfoService = inject(FileInfoService);
  private readonly audioService = inject(AudioService);
  private readonly newMediaService = inject(NewMediaService);
  private readonly toastService = inject(ToastService);

  protected readonly isOpen = signal(false);
  protected readonly loopEnabled = signal(true);
  protected readonly isPlaying = computed(() => this.audioService.currentAudioStatus === AudioStatus.PLAYING);
  private readonly startContent = signal<AudioContent | undefined>(undefined);
  private readonly startFileName = signal('');
  /**
   * Undefined means that nothing was changed, an object without content that the sound was taken
   * away, and an object with content that it was replaced or adjusted.
   */
  private readonly change = signal<Change | undefined>(undefined);
  /**
   * A change counts even when its content is undefined. Falling back to the stored sound there
   * would bring back one that was just removed.
   */
  private readonly content = computed(() => {
    const change = this.change();
    return change ? change.content : this.startContent();
  });
  /**
   * A new file gives its own name, a removed sound none. A change of volume alone has content but
   * no file, so the stored name stays.
   */
  protected readonly fileName = computed(() => {
    const change = this.change();
    return change?.file?.name ?? (change && !change.content ? '' : this.startFileName());
  });
  /** Per cent. */
  protected readonly volume = computed(() => Math.round((this.content()?.volume ?? 0) * 100));

  private startContentId?: number;
  /**
   * Counts from this opening on. The change signal can't serve for this, as it may already hold an
   * update confirmed earlier.
   */
  private hasChanges = false;
  private loading?: Subscription;
  private readonly window = viewChild.required(DialogComponent);

  constructor() {
    // Closing does not reset hasChanges, so the check for isOpen is what keeps a closed dialog
    // from holding anybody back.
    const hasChanges = () => this.isOpen() && this.hasChanges;
    protectChanges(hasChanges);
    // The required view child can't be read in the constructor; it is there after the first
    // rendering.
    afterNextRender(() => this.window().protect(hasChanges));
  }

  /** @param contentId the panel's stored sound */
  open(contentId: number | null | undefined, loopDefault: boolean | null | undefined = true): void {
    const { updateInfo, loopEnabled } = this.backgroundAudioService;
    this.startContentId = contentId ?? undefined;
    // An update confirmed earlier brings its old content along, which serves until the stored
    // sound has loaded.
    this.startContent.set(updateInfo?.oldContent);
    this.startFileName.set('');
    // Confirmed before, and not saved yet.
    this.change.set(updateInfo && { file: updateInfo.file, content: updateInfo.newContent });
    // A false confirmed earlier stays false, because ?? passes over null and undefined only. The
    // panel's default comes second.
    this.loopEnabled.set(loopEnabled ?? loopDefault ?? true);
    this.hasChanges = false;
    this.isOpen.set(true);
    // Has to follow the resets above: an answer that arrives at once would otherwise be wiped. The
    // comparison with null lets an id of 0 through.
    if (contentId != null) this.loadStartContent(contentId);
  }

  protected chooseFile(): void {
    this.newMediaService.getSound('file').subscribe(({ file }) => this.applyAudio(file));
  }

  /** A file or a recording takes the place of what was there, and keeps its volume. */
  private applyAudio(file: File): void {
    // Only a warning: the file is taken on either way.
    warnIfUnplayable(this.toastService, file);
    // After a removal the change has no content, so the stored sound's values are used again: a
    // stored volume of 0.5 stays 0.5. Without any sound, a new one begins at 0 with full volume.
    const { startsAt, volume } = this.change()?.content ?? this.startContent() ?? { startsAt: 0, volume: 1 };
    // Built afresh instead of spread from the old content, so that the transcription of a spoken
    // text does not stick to a file or recording.
    this.setChange({ file, content: { file: '', startsAt, volume } });
  }

  protected record(): void {
    this.newMediaService.recordVoice().subscribe((file) => this.applyAudio(file));
  }

  protected speak(): void {
    // Offers the text, voice and speed of a pending spoken sound for another try. Without one, all
    // three are undefined.
    const { text, voice, speed } = this.change()?.content?.transcriptionData ?? {};
    this.newMediaService.speak({ text, voice, speed }).subscribe((spoken) => this.applyTTS(spoken));
  }

  private applyTTS({ audio, transcription }: SpokenText): void {
    const { volume } = this.change()?.content ?? this.startContent() ?? { volume: 1 };
    // Speech starts at 0, whatever start the former sound had. The transcription is kept so that
    // speak() can offer it again.
    this.setChange({ file: audio, content: { file: '', startsAt: 0, volume, transcriptionData: transcription } });
  }

  protected removeAudio(): void {
    // An empty object, not undefined, which would mean that the stored sound stays.
    this.setChange({});
  }

  protected setVolume(percent: number | null | undefined): void {
    const content = this.content();
    // The same percentage must not count as a change: a stored 0.5 shows as 50, and a control that
    // reports 50 back would otherwise mark the dialog as changed. Without a sound there is no
    // volume to set.
    if (!content || percent == null || percent === this.volume()) return;
    const volume = percent / 100;
    // The spread keeps a newly chosen file. With no change so far it adds nothing, so 30 per cent
    // on a stored sound gives content with volume 0.3 and no file.
    this.setChange({ ...this.change(), content: { ...content, volume } });
    this.audioService.adjustFadingVolume(volume);
  }

  protected setLoop(isOn: boolean): void {
    this.loopEnabled.set(isOn);
    // Set by hand, as the loop setting lies outside the change. Switching it alone makes apply()
    // leave updateInfo untouched.
    this.hasChanges = true;
  }

  protected playAudio(): void {
    const [file, content] = [this.change()?.file, this.content()];
    const tell = (error: unknown) => showUnplayableSound(this.toastService, error);
    // Stops when something plays. Otherwise a new file goes first and gets the volume as a
    // fraction, 70 as 0.7; stored content is passed whole, with its own volume.
    if (this.isPlaying()) void this.audioService.stopAudio();
    else if (file) this.audioService.playAudioFile(file, this.volume() / 100).catch(tell);
    else if (content) this.audioService.playAudioContent(content).catch(tell);
  }

  protected apply(): void {
    const change = this.change();
    if (change) {
      this.backgroundAudioService.updateInfo = {
        file: change.file,
        newContent: change.content,
        oldContent: this.startContent(),
        oldContentId: this.startContentId,
      };
    }
    // Written even when nobody touched the switch, so the service then holds the value the dialog
    // was showing.
    this.backgroundAudioService.loopEnabled = this.loopEnabled();
    this.close();
  }

  protected close(): void {
    if (!this.isOpen()) return;
    this.isOpen.set(false);
    // A late answer would otherwise set content and name after the dialog was closed, or opened
    // for another panel.
    this.loading?.unsubscribe();
    void this.audioService.stopAudio();
  }

  /**
   * The way for changes made in this opening. open() sets the signal directly, because taking up
   * an earlier update is no new change.
   */
  private setChange(change: Change): void {
    this.change.set(change);
    this.hasChanges = true;
  }

  /** The dialog can be used without: then it shows no name. */
  private loadStartContent(id: number): void {
    this.loading?.unsubscribe();
    // The content is set before its file information is asked for, so volume and playback work
    // even if that second request fails. "Meer" and "mp3" become "Meer.mp3".
    this.loading = this.standaloneContentService
      .getAudioContent(id)
      .pipe(
        tap(({ content }) => this.startContent.set(content)),
        switchMap(({ content }) => this.fileInfoService.getAudioInfoForFile(content.file)),
        map(({ fileName, fileExtension }) => `${fileName}.${fileExtension}`),
      )
      .subscribe({ next: (name) => this.startFileName.set(name), error: loggedWithRequest });
  }
}
