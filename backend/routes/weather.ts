/*
 * Answers hourly forecasts as a binary message, beginning with the current day in the time zone
 * that was asked for. The query is checked piece by piece, and the first thing wrong ends the
 * request with status 400 and a reason.
 */
import type { FastifyInstance } from 'fastify';
import { forecastMessage } from '../weather/forecast-message';
import { weatherAt } from '../weather/forecast';

type Query = Record<'latitude' | 'longitude' | 'hourly' | 'forecast_days' | 'timezone' | 'format', string>;

/** The forecast service that the core service relays. It has its own way to refuse. */
export function weatherRoutes(core: FastifyInstance): void {
  core.get<{ Querystring: Partial<Query> }>('/weather', async ({ query }, reply) => {
    const [latitude, longitude, days] = [Number(query.latitude), Number(query.longitude), Number(query.forecast_days)];
    const refuse = (reason: string) => reply.code(400).send({ error: true, reason });
    // A missing number becomes NaN, which fails every comparison; hence the conditions say what is
    // right and are negated.
    if (!(Math.abs(latitude) <= 90 && Math.abs(longitude) <= 180)) return refuse('Latitude and longitude must be degrees.');
    if (!(days >= 1 && days <= 16)) return refuse('Forecast days must be between 1 and 16.');
    if (query.format !== 'flatbuffers') return refuse('Here forecasts come as flatbuffers only.');
    const start = lastMidnight(query.timezone ?? 'UTC');
    if (!start) return refuse('Invalid timezone.');

    // A fraction of a day is dropped: 2.5 days give 48 hours.
    const hours = Array.from({ length: Math.floor(days) * 24 }, (_, hour) => weatherAt(latitude, longitude, start + hour * 3_600_000));
    const known: Record<string, number[]> = {
      temperature_2m: hours.map(({ temperature }) => temperature),
      weather_code: hours.map(({ code }) => code),
    };
    const variables = (query.hourly ?? '').split(',').map((name) => known[name]);
    if (!variables.every((values) => !!values)) return refuse('There is no such hourly variable.');
    // The message takes its start and interval in seconds; the hours above are reckoned in
    // milliseconds.
    const message = forecastMessage({ latitude, longitude, start: start / 1000, interval: 3600, variables });
    return reply.type('application/octet-stream').send(Buffer.from(message));
  });
}

/** Milliseconds since 1970; nothing for an unknown time zone. */
function lastMidnight(timeZone: string): number | undefined {
  const now = Math.floor(Date.now() / 3_600_000) * 3_600_000;
  try {
    // `h23` makes midnight 0, not 24. At 13:20 UTC in a zone two hours ahead, `now` is 13:00 and
    // the hour 15, which leads back to 22:00 UTC, midnight there.
    const hour = Number(new Intl.DateTimeFormat('en', { timeZone, hour: 'numeric', hourCycle: 'h23' }).format(now));
    return now - hour * 3_600_000;
  } catch {
    return undefined;
  }
}
