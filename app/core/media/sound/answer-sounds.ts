import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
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
  private readonly sounds = new Map<Judgement, PlayableAudio | undefined>();

  /** Nothing when the user wants none, none is set, or it can't be had now; the next answer asks again. */
  async get(judgement: Judgement): Promise<PlayableAudio | undefined> {
    try {
      if (!(await firstValueFrom(this.userInformationService.hasAcousticFeedback()))) return undefined;
      if (!this.sounds.has(judgement)) {
        this.sounds.set(judgement, await firstValueFrom(this.systemVariablesService.getAudioForTestAnswer(judgement)));
      }
      return this.sounds.get(judgement);
    } catch (error) {
      console.error('No sound for the answer', error);
      return undefined;
    }
  }
}
