import { Injectable } from '@angular/core';
import type { WeatherWidgetRequest, WidgetContentRequest } from '../../model/mappers/records/widget.record';
import { languageOfVoice } from '../../model/options/tts-languages';
import { WidgetTypeConstants } from '../../model/widgets/date-time-settings';
import { LocationPrefixOptions } from '../../model/widgets/weather-settings';
import { DateTimeTypeOptions } from '../date-time/date-time-options';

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
    if (dateTime) lines.push(`${dateTimeLabel(dateTime.type) ?? 'Zeit & Datum'} Widget`);
    const voiceName = languageOfVoice(voice)?.voices.find(({ value }) => value === voice)?.description;
    lines.push(`mit ${voiceName ?? 'unbekannter Stimme'}`);
    return lines.join('\n');
  }
}

/** "in Berlin" */
export function placeOf({ location: { locationPrefix, location } }: WeatherWidgetRequest): string {
  const prefix = LocationPrefixOptions.find(({ value }) => value === locationPrefix) ?? LocationPrefixOptions[0];
  return `${prefix.description} ${location}`;
}

/** @param type as stored */
export function dateTimeLabel(type: number): string | undefined {
  return DateTimeTypeOptions.find(({ value }) => value === WidgetTypeConstants[type])?.description;
}
