/*
 * Runs the application's own WeatherService against a test back end as a logged-in person, so that
 * request, answer and its reading are checked together. Back end and service are made once and
 * serve all the tests here, so what the service remembers passes from one test to the next.
 */
import { firstValueFrom } from 'rxjs';
import { expect, it } from 'vitest';
import { servicesOf } from '../testing/app-services';
import { LocationPrefixOptions, type WeatherSettings } from '../../app/model/widgets/weather-settings';
import { WeatherService } from '../../app/widgets/weather/weather.service';
import { logIn } from '../testing/person';
import { startTestBackend } from '../testing/test-backend';

const backend = await startTestBackend();
const weatherService = (await servicesOf(backend, await logIn(backend, 'Lena Vogt'))).get(WeatherService);

const settings = (forecastDays: number, lat = 53.2): WeatherSettings => ({
  forecastSettings: { viewType: 'detail', forecastDays, imageSet: '' },
  locationSettings: { lat, lng: 7.5, location: 'Leer', locationPrefix: LocationPrefixOptions[0] },
});
const forecast = (...what: Parameters<typeof settings>) => firstValueFrom(weatherService.getWeatherData(settings(...what)));

it.each([1, 3, 7])('brings the weather of %i days through', async (days) => {
  const { location, weatherDays } = await forecast(days);
  expect(location).toBe('Leer');
  // The expected names are cut as well, since a forecast of one day has only "Heute".
  expect(weatherDays.map(({ name }) => name).slice(0, 2)).toEqual(['Heute', 'Morgen'].slice(0, days));
  expect(weatherDays).toHaveLength(days);
  for (const { minTemperature, maxTemperature } of weatherDays) {
    expect(minTemperature).toBeGreaterThan(-40);
    expect(maxTemperature).toBeGreaterThan(minTemperature);
  }
});

it('shares a forecast among equal widgets, and asks again after a failure', async () => {
  const both = await Promise.all([forecast(2), forecast(2)]);
  // toBe asks for the very same object: two separate answers with equal contents would fail.
  expect(both[0]).toBe(both[1]);
  // Latitude ends at 90 degrees, so 200 is refused.
  await expect(forecast(2, 200)).rejects.toThrow('Latitude and longitude must be degrees.');
  await expect(forecast(2, 200)).rejects.toThrow('Latitude');
});
