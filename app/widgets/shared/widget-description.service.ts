/*
 * Builds a text from the parts that a widget request has: three lines for the weather, one for
 * date and time, and always a last one for the voice.
 */
import { Injectable } from '@angular/core';
import type { WidgetContentRequest } from '../../model/mappers/records/widget.record';
import { languageOfVoice } from '../../model/options/tts-languages';
import { dateTimeLabel, placeOf } from '../../model/widgets/widget-names';

/** Describes widgets to editors. */
@Injectable({ providedIn: 'root' })
export class WidgetDescriptionService {
  /** Several lines. */
  createEditorDescription({ weather, dateTime, textToSpeech: { voice } }: WidgetContentRequest): string {
    const lines: string[] = [];
    if (weather) {
      const { forecastDays } = weather.forecast;
      lines.push('Widget für das Wetter', placeOf(weather), `für ${forecastDays} ${forecastDays === 1 ? 'Tag' : 'Tage'}`);
    }
    // Asks for `dateTime` and not for its type, because type 0 is a valid one: "Uhr (Analog)
    // Widget".
    if (dateTime) lines.push(`${dateTimeLabel(dateTime.type) ?? 'Zeit & Datum'} Widget`);
    // A voice that can't be found reads "unbekannter Stimme".
    const voiceName = languageOfVoice(voice)?.voices.find(({ value }) => value === voice)?.description;
    lines.push(`mit ${voiceName ?? 'unbekannter Stimme'}`);
    return lines.join('\n');
  }
}
