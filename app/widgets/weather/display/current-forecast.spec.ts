/*
 * Drives the forecast signal through a failed request, a retry, an hour of waiting and a night
 * asleep, using fake timers and a queue of prepared answers.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { type Observable, of, throwError } from 'rxjs';
import type { WeatherSettings } from '../../../model/widgets/weather-settings';
import type { WeatherData } from '../weather-data';
import { WeatherService } from '../weather.service';
import { currentForecast } from './current-forecast';

const monday = new Date(2026, 0, 5, 22);
const forecastFrom = (day: number) => of({ weatherDays: [{ date: new Date(2026, 0, day) }] } as WeatherData);

it('asks again for a forecast that could not be had, and for one that is over', () => {
  vi.useFakeTimers({ now: monday });
  // Taken from the front, one for each request: the failure shows as null, the next answer comes
  // with the retry a minute later, the third still starts with day 5, and the last brings day 6.
  const answers: Observable<WeatherData>[] = [throwError(() => new Error('offline')), forecastFrom(5), forecastFrom(5), forecastFrom(6)];
  const getWeatherData = vi.fn(() => answers.shift()!);
  TestBed.configureTestingModule({ providers: [{ provide: WeatherService, useValue: { getWeatherData } }] });
  const forecast = TestBed.runInInjectionContext(() => currentForecast(signal({} as WeatherSettings)));
  TestBed.tick();
  const firstDay = () => forecast()?.weatherDays[0]?.date.getDate();
  expect(forecast()).toBeNull();
  vi.advanceTimersByTime(60_000);
  expect(firstDay()).toBe(5);
  // Exactly an hour after the second request is not yet more than an hour, so no third one goes
  // out.
  vi.advanceTimersByTime(3_600_000);
  expect(getWeatherData).toHaveBeenCalledTimes(2);

  // A terminal wakes up; the forecast that others still keep is yesterday's.
  vi.setSystemTime(new Date(2026, 0, 6, 7));
  vi.advanceTimersByTime(60_000);
  expect([firstDay(), getWeatherData.mock.calls.length]).toEqual([5, 3]);
  vi.advanceTimersByTime(60_000);
  expect(firstDay()).toBe(6);
});
