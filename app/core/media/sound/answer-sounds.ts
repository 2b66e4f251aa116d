import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { IdCache } from '../../platform/cache/id-cache';
import { SystemVariablesService } from '../../resources/system-variables/system-variables.service';
import type { PlayableAudio } from './audio-queue-entry';
import type { Judgement } from './judge-guess';
import { UserInformationService } from './user-information.service';

export * from './judge-guess';

/** The sounds that tell a participant how an answer did, for those who want to hear them. */
@Injectable({ providedIn: 'root' })
export class AnswerSounds {
  private readonly systemVariablesService = inject(SystemVariablesService);
  private readonly userInformationService = inject(UserInformationService);
  /** Terminals run for weeks: they ask again now and then, since staff may have removed the old sound. */
  private readonly sounds = new IdCache<PlayableAudio | undefined>(10 * 60);

  /** Nothing when the user wants none, none is set, or it can't be had now; the next answer asks again. */
  async get(judgement: Judgement): Promise<PlayableAudio | undefined> {
    try {
      if (!(await firstValueFrom(this.userInformationService.hasAcousticFeedback()))) return undefined;
      return await firstValueFrom(this.sounds.getById(judgement, this.systemVariablesService.getAudioForTestAnswer(judgement)));
    } catch (error) {
      console.error('No sound for the answer', error);
      return undefined;
    }
  }

  /** Staff have changed them. */
  forget(): void {
    this.sounds.invalidate();
  }
}
