/*
 * Keeps the record that is being played in one signal shared by the whole app, so starting a sound
 * in one panel ends that of another. Both ways out, the end of playback and a stop, clear the
 * signal only if it still holds their own record.
 */
import { Injectable, inject, signal } from '@angular/core';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { AudioService } from '../../core/media/sound/audio.service';
import type { AudioContent } from '../../model/contents/audio-content';
import { fileReference } from '../../model/mappers/file-reference';
import { showUnplayableSound } from '../audio-config/unplayable-sound';

/** Plays the sounds of panels that are being edited, one at a time, and says which. */
@Injectable({ providedIn: 'root' })
export class MediaAudioPlaybackService {
  private readonly audioService = inject(AudioService);
  private readonly toastService = inject(ToastService);
  private readonly playing = signal<AudioContent | undefined>(undefined);
  /** The very record: two panels may have equal sounds. */
  readonly currentlyPlaying = this.playing.asReadonly();

  async play(audio: AudioContent | undefined): Promise<void> {
    if (!audio) return;
    // Has to come before the new record is set, since stop ignores a record that isn't the current
    // one. It runs up to stopAudio at once; only its forgetting comes later.
    void this.stop(this.playing());
    this.playing.set(audio);
    const { file, volume } = audio;
    try {
      await (file.startsWith('blob')
        ? this.audioService.playAudioUrl(file, volume)
        : this.audioService.playAudioFileId(fileReference(file), volume));
    } catch (error) {
      showUnplayableSound(this.toastService, error);
    } finally {
      this.forget(audio);
    }
  }

  /** Leaves other sounds alone. */
  async stop(audio: AudioContent | undefined): Promise<void> {
    if (!audio || audio !== this.playing()) return;
    await this.audioService.stopAudio();
    this.forget(audio);
  }

  private forget(audio: AudioContent): void {
    // With A playing and B started, the late forgetting of A finds B here and leaves it marked.
    this.playing.update((current) => (current === audio ? undefined : current));
  }
}
