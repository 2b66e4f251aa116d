import { type Signal, NgZone, inject } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { type Observable, catchError, concat, defer, filter, interval, repeat, retry, switchMap, tap, throwError } from 'rxjs';
import { outsideZone } from '../../../core/platform/browser/outside-zone';
import type { WeatherSettings } from '../../../model/widgets/weather-settings';
import { daysFromToday } from '../../date-time/spoken-date-words';
import { getDayName } from '../forecast-days';
import type { WeatherData } from '../weather-data';
import { WeatherService } from '../weather.service';

const MINUTE = 60_000;

/**
 * What a widget shows; absent until there is a forecast, and `null` when there is none to be had. A terminal may show the same board for weeks, sleep, and wake
 * before its network does: a forecast that couldn't be had is asked for again, and so is one that is an hour old or whose first day has passed.
 */
export function currentForecast(settings: Signal<WeatherSettings>): Signal<WeatherData | null | undefined> {
  const weatherService = inject(WeatherService);
  const zone = inject(NgZone);
  const follow = (wanted: WeatherSettings): Observable<WeatherData | null> => {
    let last: WeatherData | undefined;
    let askedAt = 0;
    const isOver = () => Date.now() - askedAt > 60 * MINUTE || (!!last?.weatherDays.length && daysFromToday(last.weatherDays[0].date) < 0);
    return defer(() => {
      askedAt = Date.now();
      return weatherService.getWeatherData(wanted);
    }).pipe(
      tap((forecast) => (last = forecast)),
      // What is left of the one before is better than none.
      catchError((error: unknown) =>
        concat(
          [last ? fromToday(last) : null],
          throwError(() => error),
        ),
      ),
      retry({ delay: MINUTE }),
      repeat({ delay: () => interval(MINUTE).pipe(filter(isOver)) }),
      outsideZone(zone),
    );
  };
  return toSignal(toObservable(settings).pipe(switchMap(follow)));
}

/** Without the days that have passed: people would take the first one for today. */
function fromToday(forecast: WeatherData): WeatherData | null {
  const days = forecast.weatherDays.filter(({ date }) => daysFromToday(date) >= 0);
  return days.length ? { ...forecast, weatherDays: days.map((day) => ({ ...day, name: getDayName(day.date) })) } : null;
}
