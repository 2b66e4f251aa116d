import { Injectable, NgZone, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { AudioContent } from '../../../model/contents/audio-content';
import { fileReference } from '../../../model/mappers/file-reference';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { AudioOutput } from './audio-output';
import { FadingAudio } from './fading-audio';
import { StandaloneContentService } from './standalone-content.service';
import { VolumeService } from './volume.service';

/** What the editor changed about a panel's background audio. */
export interface BackgroundAudioUpdate {
  /** A newly chosen file. */
  file?: File;
  /** Absent when the audio was removed. */
  newContent?: AudioContent;
  oldContent?: AudioContent;
  oldContentId?: number;
}

/** Plays a panel's background audio while its pages are shown, and stores it for the editor. */
@Injectable({ providedIn: 'root' })
export class BackgroundAudioService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly standaloneContentService = inject(StandaloneContentService);
  private readonly volumeService = inject(VolumeService);
  private readonly output = inject(AudioOutput);
  private readonly zone = inject(NgZone);

  /** What is to be saved; nothing while the panel keeps its audio. */
  updateInfo?: BackgroundAudioUpdate;
  /** The stored content's id while the panel is edited. */
  existingContentId?: number;
  /** The editor's choice, until it is saved. */
  loopEnabled?: boolean;

  private contentId?: number;
  private audio?: FadingAudio;

  constructor() {
    this.volumeService.volumeChange$.subscribe(() => {
      this.volumeService.sliderHasBeenUsed = true;
      this.audio?.adjustVolume();
    });
  }

  /** Loads the audio and lets it fade in. It is an extra: a panel whose audio can't be had goes without. */
  async initializeBackgroundAudio(contentId: number, loop: boolean): Promise<void> {
    this.zone.runOutsideAngular(() => this.audio?.leave());
    this.audio = undefined;
    this.contentId = contentId;
    try {
      const { content } = await firstValueFrom(this.standaloneContentService.getAudioContent(contentId));
      const file = await firstValueFrom(this.coreHttpService.getBlobResponse(this.coreHttpService.createAudioUrl(content.file)));
      // The panel may have been left meanwhile.
      if (this.contentId !== contentId || this.audio) return;
      const getVolume = () => this.volumeService.volumeBeside(content.volume);
      // The steps of a fade change nothing on the screen.
      this.audio = this.zone.runOutsideAngular(() => new FadingAudio(file, loop, getVolume, this.output));
      this.play();
    } catch (error) {
      console.error('The background audio could not be played', error);
    }
  }

  play(): void {
    this.zone.runOutsideAngular(() => this.audio?.play());
  }

  pause(): void {
    this.zone.runOutsideAngular(() => this.audio?.pause());
  }

  clearRemainingBackgroundAudio(): void {
    this.audio?.remove();
    this.audio = undefined;
    this.contentId = undefined;
  }

  /** Another panel is edited, or none any more: nothing that was chosen for the one before may reach it. */
  edit(existingContentId: number | undefined): void {
    this.existingContentId = existingContentId;
    this.updateInfo = undefined;
    this.loopEnabled = undefined;
  }

  /**
   * Stores the pending change and gives the id for the panel's settings, nothing when the audio was removed. The old file
   * stays: copies of the panel may play it, too. Staff clear away what nobody needs.
   */
  async manageBackgroundAudio(): Promise<number | undefined> {
    const update = this.updateInfo;
    if (!update) return this.existingContentId;
    const { file, newContent, oldContent } = update;
    let id: number | undefined;
    if (newContent) {
      const fileId = file ? await this.upload(file) : (oldContent?.file ?? newContent.file);
      const request = { ...newContent, id: fileId, file: '' };
      id = (await firstValueFrom(this.standaloneContentService.createAudioContent(request))).id;
    }
    this.updateInfo = undefined;
    this.existingContentId = id; // should the settings fail to be stored, the next try takes it up
    return id;
  }

  private async upload(file: File): Promise<string> {
    return fileReference(await firstValueFrom(this.coreHttpService.postFile('files/audios', file)));
  }
}
