/*
 * Builds the wordings of an appointment's tile and carries a changed title or time over to its
 * stored panel. `of` gives the two wordings for a title and time, and `renew` takes the pair from
 * before the change and the pair from after it. It loads the panel, swaps each text that equals an
 * old wording, and passes the same page records to `renewSpeech`, which puts new sound files into
 * them. The pages are then stored in one request; the panel's name and cache follow.
 */
import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { PanelService } from '../../core/boards/panel.service';
import { type SoundInPlace, SpeechRenewal } from '../../core/media/sound/speech-renewal';
import { CalendarService } from '../../core/resources/calendars/calendar.service';
import { CoreHttpService } from '../../core/platform/http/core-http.service';
import { RequestMapperService } from '../../core/resources/mappers/request-mapper.service';
import { forEachAudioContent } from '../../model/mappers/content-audio-walker';
import { fileReference } from '../../model/mappers/file-reference';
import type { ContentDescriptorRequest } from '../../model/mappers/records/content-descriptor.record';
import type { AudioContentRecord } from '../../model/mappers/records/media.record';
import type { Appointment } from './event-form';

/** What a new appointment's tile says: its title, in some calendars with the time. */
export type Words = readonly [withTime: string, title: string];

/** People read an appointment from its tile: it follows when title or time change, unless staff wrote something else on it. */
@Injectable({ providedIn: 'root' })
export class EventWords {
  private readonly calendarService = inject(CalendarService);
  private readonly panelService = inject(PanelService);
  private readonly requestMapper = inject(RequestMapperService);
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly speechRenewal = inject(SpeechRenewal);

  /**
   * An end at midnight marks the whole day: "2000-01-01T00:00" has neither hours nor minutes, so
   * `isFullDay` is true.
   */
  of({ title, time }: Pick<Appointment, 'title' | 'time'>): Words {
    const [start, end] = [new Date(time.start), new Date(time.end)];
    const isFullDay = !end.getHours() && !end.getMinutes();
    return [this.calendarService.wordsOfEvent(title, true, isFullDay, start, end), title];
  }

  /** The appointment is stored by now, so that a failure is only told. */
  async renew(panelId: number, before: Words, after: Words): Promise<void> {
    if (before.join() === after.join()) return;
    // Position decides: with before ["A 8", "A"] and after ["B 9", "B"], "A" becomes "B". Any
    // other text has index -1, finds nothing there and stays as it is.
    const renewed = (words: string) => after[before.indexOf(words)] ?? words;
    try {
      const { name, panelContentDescriptors } = await firstValueFrom(this.panelService.getById(panelId));
      const pages = panelContentDescriptors.map((page) => this.requestMapper.fromContentDescriptor(page));
      const texts = pages.flatMap(({ layoutContent }) => layoutContent.cells.flatMap(({ content }) => content.textContents ?? []));
      if (texts.every(({ text }) => renewed(text) === text)) return;
      for (const each of texts) each.text = renewed(each.text);
      // Has to come before the pages are sent, since the new files are entered into these very
      // records.
      await this.renewSpeech(pages, renewed);
      await firstValueFrom(this.coreHttpService.putData(`${this.panelService.PanelsURL}/${panelId}/panelcontent`, pages));
      // A name that staff chose themselves matches no old wording and is kept.
      if (renewed(name) !== name) await firstValueFrom(this.panelService.updateName(panelId, renewed(name)));
      this.panelService.invalidateCacheForPanel(panelId);
    } catch (error) {
      // The promise resolves even so: whoever awaits it doesn't learn of the failure.
      this.calendarService.handleHttpError(error);
    }
  }

  private async renewSpeech(pages: readonly ContentDescriptorRequest[], renewed: (words: string) => string): Promise<void> {
    const sounds: AudioContentRecord[] = [];
    for (const page of pages) forEachAudioContent(page, (sound) => sounds.push(sound));
    const store = async (sound: AudioContentRecord, speech: File, transcriptionData: AudioContentRecord['transcriptionData']) => {
      const location = await firstValueFrom(this.coreHttpService.postFile('files/audios', speech));
      Object.assign(sound, { file: fileReference(location), transcriptionData });
    };
    const inPlace = sounds.map((sound): SoundInPlace => {
      const words = sound.transcriptionData?.text ?? '';
      return { sound, texts: [[words, renewed(words)]], take: (...speech) => store(sound, ...speech) };
    });
    await this.speechRenewal.renew(inPlace, true);
  }
}
