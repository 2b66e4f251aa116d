import { type Signal, NgZone, inject } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { type Observable, defer, filter, interval, repeat, retry, switchMap, tap } from 'rxjs';
import { outsideZone } from '../../../core/platform/browser/outside-zone';
import type { WeatherSettings } from '../../../model/widgets/weather-settings';
import { daysFromToday } from '../../date-time/spoken-date-words';
import type { WeatherData } from '../weather-data';
import { WeatherService } from '../weather.service';

const MINUTE = 60_000;

/**
 * What a widget shows; absent until there is a forecast. A terminal may show the same board for weeks, sleep, and wake
 * before its network does: a forecast that couldn't be had is asked for again, and so is one whose first day has passed.
 */
export function currentForecast(settings: Signal<WeatherSettings>): Signal<WeatherData | undefined> {
  const weatherService = inject(WeatherService);
  const zone = inject(NgZone);
  const follow = (wanted: WeatherSettings): Observable<WeatherData> => {
    let firstDay: Date | undefined;
    const isOver = () => !!firstDay && daysFromToday(firstDay) < 0;
    return defer(() => weatherService.getWeatherData(wanted)).pipe(
      tap(({ weatherDays }) => (firstDay = weatherDays[0]?.date)),
      retry({ delay: MINUTE }),
      repeat({ delay: () => interval(MINUTE).pipe(filter(isOver)) }),
      outsideZone(zone),
    );
  };
  return toSignal(toObservable(settings).pipe(switchMap(follow)));
}
