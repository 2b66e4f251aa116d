/*
 * Checks the description that editors read, line by line, for weather alone, weather with a clock,
 * and a clock alone.
 */
import type { DateTimeWidgetRecord, WeatherWidgetRequest } from '../../model/mappers/records/widget.record';
import { WidgetDescriptionService } from './widget-description.service';

const textToSpeech = { pauseBetweenSentences: 1000, speed: 1, voice: 'de-DE-ConradNeural' };
const weather = (forecastDays: number, locationPrefix: string): WeatherWidgetRequest => ({
  forecast: { forecastDays, imageSet: '' },
  location: { latitude: 0, longitude: 0, location: 'Brocken', locationPrefix },
});
/**
 * Only the type matters to the description, hence the cast.
 */
const clock = (type: number) => ({ type }) as DateTimeWidgetRecord;

// The cases also cover the fallbacks: one day against several, the prefix "gone" that becomes
// "in", and type 8, which has no label and reads "Zeit & Datum".
it.each([
  [{ weather: weather(1, 'on the') }, 'Widget für das Wetter\nauf dem Brocken\nfür 1 Tag\nmit Conrad'],
  [{ weather: weather(7, 'gone'), dateTime: clock(0) }, 'Widget für das Wetter\nin Brocken\nfür 7 Tage\nUhr (Analog) Widget\nmit Conrad'],
  [{ dateTime: clock(8) }, 'Zeit & Datum Widget\nmit Conrad'],
])('describes a widget to editors', (settings, description) => {
  expect(new WidgetDescriptionService().createEditorDescription({ textToSpeech, ...settings })).toBe(description);
});
