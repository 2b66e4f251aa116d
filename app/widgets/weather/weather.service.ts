/*
 * Fetches the hourly forecast for a place and sums it up in days, with a cache in front.
 * `getWeatherData` asks the cache by the settings and hands it a deferred request;
 * `fetchWeatherData` sends that, `hoursOf` turns the columns of the answer into hours, and
 * `getParsedWeatherData` makes days of them. Missing values or a forecast without a whole day end
 * in an error, not in an empty forecast.
 */
import { Injectable, inject } from '@angular/core';
import { OAuthService } from 'angular-oauth2-oidc';
import { fetchWeatherApi } from 'openmeteo';
import { type Observable, defer } from 'rxjs';
import { KeyCache } from '../../core/platform/cache/key-cache';
import { AppConfigService } from '../../core/platform/config/app-config.service';
import type { WeatherSettings } from '../../model/widgets/weather-settings';
import { ownTimezone } from '../date-time/date-factory';
import { type HourlyWeather, getParsedWeatherData } from './forecast-days';
import type { WeatherData, WeatherDay } from './weather-data';
import { getWeatherInfoText } from './weather-info-text';

/** Milliseconds until a service that doesn't answer is given up: others may wait for the same forecast. */
const PATIENCE = 30_000;

/** The forecast for a place, from a weather service that the core service relays. */
@Injectable({ providedIn: 'root' })
export class WeatherService {
  private readonly oauthService = inject(OAuthService);
  private readonly weatherCache = new KeyCache<WeatherSettings, WeatherData>(300);
  private readonly coreUrl = inject(AppConfigService).getAppConfig().coreUrl;

  /** Widgets with the same settings share a forecast for five minutes. */
  getWeatherData(settings: WeatherSettings): Observable<WeatherData> {
    // Without `defer` a request would start with each call, even when the cache has an answer.
    return this.weatherCache.getByKey(
      settings,
      defer(() => this.fetchWeatherData(settings)),
    );
  }

  /** What is said of one day. */
  getWeatherInfoText(data: WeatherData, day: WeatherDay): string {
    return getWeatherInfoText(data, day);
  }

  private async fetchWeatherData({ locationSettings, forecastSettings }: WeatherSettings): Promise<WeatherData> {
    if (!this.coreUrl) throw new Error('Api Url is not set');
    const { lat, lng, location, locationPrefix } = locationSettings;
    // `hoursOf` reads the hourly values by their position, so the temperature has to stay first
    // and the weather code second.
    const parameters = {
      latitude: lat,
      longitude: lng,
      hourly: ['temperature_2m', 'weather_code'],
      forecast_days: forecastSettings.forecastDays,
      models: 'icon_seamless',
      timezone: ownTimezone(),
    };
    // Read for each request, so a renewed token is used at once. Without one the header is left
    // out.
    const token = this.oauthService.getAccessToken();
    // The signal is made once for the whole call, so repeated attempts share its 30 seconds.
    const [response] = await fetchWeatherApi(`${this.coreUrl}weather`, parameters, 3, 0.2, 2, {
      headers: token ? { Authorization: `Bearer ${token}` } : {},
      signal: AbortSignal.timeout(PATIENCE),
    });
    const weatherDays = getParsedWeatherData(hoursOf(response));
    if (!weatherDays.length) throw new Error('The forecast holds no whole day');
    return { location, locationPrefix, weatherDays };
  }
}

type WeatherResponse = Awaited<ReturnType<typeof fetchWeatherApi>>[number];

function hoursOf(response: WeatherResponse | undefined): HourlyWeather[] {
  const hourly = response?.hourly();
  const temperatures = hourly?.variables(0)?.valuesArray();
  const codes = hourly?.variables(1)?.valuesArray();
  if (!hourly || !temperatures) throw new Error('Temperature data is not present');
  if (!codes) throw new Error('Weathercode is not present');
  // Seconds since 1970, with the end not included: 86400 seconds at an interval of 3600 make 24
  // hours. `Date` needs milliseconds, hence the factor below.
  const [start, end] = [Number(hourly.time()), Number(hourly.timeEnd())];
  return Array.from({ length: (end - start) / hourly.interval() }, (_, index) => ({
    time: new Date((start + index * hourly.interval()) * 1000),
    temperature: temperatures[index],
    code: codes[index],
  }));
}
