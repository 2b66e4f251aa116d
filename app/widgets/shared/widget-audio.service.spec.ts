/*
 * Checks the requests that `WidgetAudioService` composes, with a fake in place of the weather
 * service. One test covers order, repeated words and silence over a whole list of widgets, the
 * other a forecast that fails.
 */
import { TestBed } from '@angular/core/testing';
import { of, throwError } from 'rxjs';
import type { WeatherSettings } from '../../model/widgets/weather-settings';
import type { WidgetSettings } from '../../model/widgets/widget-settings';
import { createDefaultDateTimeTypeSettings } from '../date-time/date-time-options';
import { WeatherService } from '../weather/weather.service';
import { WidgetAudioService } from './widget-audio.service';

/**
 * Speed and pause are the same for all widgets; they return in a request as `speed` 1.2 and
 * `sentenceBoundaryLength` 300.
 */
const widget = (voice: string, settings: Partial<WidgetSettings>): WidgetSettings => ({
  tts: { voice, speechSpeed: 1.2, sentencePause: 300 },
  ...settings,
});
const says = (transcriptionTemplate: string) => ({
  dateTimeSettings: {
    common: { timezone: 'Europe/Berlin', type: 'clockAnalog' as const },
    typeSettings: { ...createDefaultDateTimeTypeSettings(), transcriptionTemplate },
  },
});
/**
 * The cast is enough because the fake reads nothing but the location.
 */
const weather = (location: string) => ({ weatherSettings: { locationSettings: { location } } as WeatherSettings });

const compose = (...widgets: WidgetSettings[]) => {
  // Has to happen before the first `inject`, since `TestBed` refuses overrides once it has been
  // instantiated.
  TestBed.overrideProvider(WeatherService, {
    useValue: {
      // An empty location makes the request fail. Any other gets two days, whose texts the service
      // joins with a line break: "Ulm heute\nUlm morgen".
      getWeatherData: ({ locationSettings: { location } }: WeatherSettings) =>
        location ? of({ location, weatherDays: ['heute', 'morgen'] }) : throwError(() => new Error('Kein Wetter')),
      getWeatherInfoText: (data: { location: string }, day: string) => `${data.location} ${day}`,
    },
  });
  return TestBed.inject(WidgetAudioService).composeTts(widgets);
};

it('says what widgets show, the same words once and in the first voice', async () => {
  const requests = await compose(
    widget('Conrad', { ...says('Hallo'), ...weather('Ulm') }),
    widget('Katja', says('Hallo')),
    widget('Katja', weather('Ulm')),
    ...['', '  ', '?'].map((silence) => widget('Katja', says(silence))),
    widget('Katja', says('Ende ')),
  );
  // Seven widgets leave three requests: Katja's "Hallo" and her weather repeat Conrad's, and three
  // templates give nothing to say. "Ende " keeps its space, as trimming only serves to find blank
  // texts.
  expect(requests.map(({ text, voice }) => [text, voice])).toEqual([
    ['Ulm heute\nUlm morgen', 'Conrad'],
    ['Hallo', 'Conrad'],
    ['Ende ', 'Katja'],
  ]);
  expect(requests[0]).toMatchObject({ speed: 1.2, sentenceBoundaryLength: 300 });
});

it('says so where there is no weather to be had', async () => {
  // The service logs the failed forecast; this keeps it out of the test's output.
  vi.spyOn(console, 'error').mockReturnValue();
  const [{ text }] = await compose(widget('Conrad', weather('')));
  expect(text).toContain('nicht verfügbar');
});
