/*
 * Maps a widget's settings between record and model, renaming the speech fields here and leaving
 * weather and date to their own mappers. A widget without one of those two parts has undefined in
 * its place, in both directions.
 */
import { defaultTtsVoice } from '../options/defaults';
import type { WidgetSettings } from '../widgets/widget-settings';
import { dateTimeWidgetFromResponse, dateTimeWidgetToRequest } from './date-time-widget.mapper';
import { given } from './reading';
import type { WidgetContentRecord, WidgetContentRequest } from './records/widget.record';
import { weatherSettingsFromResponse, weatherSettingsToRequest } from './weather-widget.mapper';

/** Settings are taken over as stored; a widget that lacks a whole group of them fails. */
export function fromWidgetContentDto(record: WidgetContentRecord): WidgetSettings {
  // The fallback replaces the speech group as a whole; a group that is there but lacks a field
  // isn't filled up from it.
  const speech = given(record.textToSpeech, { pauseBetweenSentences: 1000, speed: 1, voice: defaultTtsVoice }, 'speech of a widget');
  return {
    tts: { sentencePause: speech.pauseBetweenSentences, speechSpeed: speech.speed, voice: speech.voice },
    weatherSettings: record.weatherWidget ? weatherSettingsFromResponse(record.weatherWidget) : undefined,
    dateTimeSettings: record.dateTimeWidget ? dateTimeWidgetFromResponse(record.dateTimeWidget) : undefined,
  };
}

/**
 * Requests name the parts `weather` and `dateTime`, records `weatherWidget` and `dateTimeWidget`.
 * `&&` calls a mapper only if its part exists.
 */
export function toWidgetContentRequest({ tts, weatherSettings, dateTimeSettings }: WidgetSettings): WidgetContentRequest {
  return {
    textToSpeech: { pauseBetweenSentences: tts.sentencePause, speed: tts.speechSpeed, voice: tts.voice },
    weather: weatherSettings && weatherSettingsToRequest(weatherSettings),
    dateTime: dateTimeSettings && dateTimeWidgetToRequest(dateTimeSettings),
  };
}
