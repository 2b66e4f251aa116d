/*
 * Builds the board "Uhr und Wetter" and the widget parts it is made of. `dateTime` and `weather`
 * fill a few choices into a complete widget request and wrap it as the content of a part. `live`
 * and `shows` make a tile of such a part, and `leads` gathers the tiles. Both builders are
 * exported, so other boards can use the same defaults.
 */
import type { DateTimeWidgetRecord, WidgetContentRequest } from '../../app/model/mappers/records/widget.record';
import { viewTypeToNumber } from '../../app/model/mappers/weather-widget.mapper';
import { WidgetTypeConstants, type DateTimeWidgetType } from '../../app/model/widgets/date-time-settings';
import type { WeatherViewType } from '../../app/model/widgets/weather-settings';
import type { Part } from './pages';
import type { Picture } from './pictures';
import { leads, shows, type Tile } from './tiles';

/**
 * One object shared by all widgets made here; changing it in place would change the voice of each.
 */
const widgetVoice: WidgetContentRequest['textToSpeech'] = { pauseBetweenSentences: 300, speed: 1, voice: 'de-DE-ConradNeural' };

/** @param says with placeholders such as {hour} */
export function dateTime(type: DateTimeWidgetType, says: string, settings: Partial<DateTimeWidgetRecord> = {}): Part {
  // The type is stored as its position in `WidgetTypeConstants`, so the order of that list
  // matters. `settings` is spread last and wins over the defaults, as with `displaySeconds: false`
  // or the time zone of Tokyo.
  const widgetContent: WidgetContentRequest = {
    textToSpeech: widgetVoice,
    dateTime: {
      timezone: 'Europe/Berlin',
      type: WidgetTypeConstants.indexOf(type),
      color: '#0b558b',
      daytimeHours: '666661112222344444555566',
      displaySeconds: true,
      font: '"Roboto", sans-serif',
      format: 'dddd, HH:mm [Uhr]',
      imageSet: 'vandrelta.metacom',
      seasons: 0,
      transcriptionTemplate: says,
      scale: 1,
      ...settings,
    },
  };
  // The request is made once, outside this function, so repeated calls give the same object.
  return { content: () => ({ widgetContent }) };
}

/** @param days how many are shown */
export function weather(viewType: WeatherViewType, days: number, imageSet = 'vandrelta.icons'): Part {
  // The view type is translated to its number here, while the days are passed on unchecked.
  // Without a third argument the picture set differs from the one `dateTime` uses.
  const widgetContent: WidgetContentRequest = {
    textToSpeech: widgetVoice,
    weather: {
      forecast: { viewType: viewTypeToNumber(viewType), forecastDays: days, imageSet },
      location: { latitude: 53.2332, longitude: 7.4568, location: 'Leer (Ostfriesland)', locationPrefix: 'in' },
    },
  };
  return { content: () => ({ widgetContent }) };
}

/**
 * An ordinary string, not a template literal: the braces must reach the widget as they are.
 */
const time = 'Es ist {hour} Uhr {minute}.';
const date = 'Heute ist der {day} {month}.';

/** Its page is its face as well: the board itself tells the time. */
const live = (name: string, picture: Picture, widget: Part): Tile => ({
  ...shows(name, picture, widget),
  // The part below the tile's name is the page itself, so there is one widget to maintain and not
  // two.
  settings: () => ({ inheritPageContent: true }),
});

/**
 * The first twelve tiles show their widget on the board. The last four use `shows` directly and
 * leave `inheritPageContent` unset: the detailed forecasts, and the page with three widgets. On
 * that page the areas put the widgets side by side, columns 1, 2 and 3 of the same row.
 */
export const widgets = leads('Uhr und Wetter', 'alarm-clock', {
  color: 'plain',
  columns: 4,
  tiles: [
    live('Uhr mit Zeigern', 'mantelpiece-clock', dateTime('clockAnalog', time)),
    live('Uhr mit Ziffern', 'watch', dateTime('clockDigital', time)),
    live('Uhr ohne Sekunden', 'watch', dateTime('clockDigital', time, { displaySeconds: false })),
    live('Uhr als Text', 'memo', dateTime('clockText', 'Heute ist {dayOfWeek}. Es ist {hour} Uhr {minute}.')),
    live('Tageszeit', 'sunrise', dateTime('daytime', 'Es ist {daytime}.')),
    live('Tag', 'keycap-1', dateTime('dateDay', date)),
    live('Monat', 'calendar', dateTime('dateMonth', date)),
    live('Kalenderblatt', 'tear-off-calendar', dateTime('dateCalendar', 'Heute ist {dayOfWeek} der {day} {month}.')),
    live('Jahreszeit', 'maple-leaf', dateTime('season', 'Es ist {season}.')),
    live('Uhr in Tokio', 'tokyo-tower', dateTime('clockAnalog', 'In Tokio ist es {hour} Uhr {minute}.', { timezone: 'Asia/Tokyo' })),
    live('Wetter heute', 'sun-behind-cloud', weather('overview', 1)),
    live('Wetter der nächsten Tage', 'umbrella', weather('overview', 3, 'vandrelta.metacom')),
    shows('Wetter heute genau', 'thermometer', weather('detail', 1)),
    shows('Wetter für drei Tage', 'cloud', weather('detail', 3, 'vandrelta.metacom')),
    shows('Wetter der Woche', 'rainbow', weather('detail', 7)),
    shows('Heute', 'spiral-calendar', {
      columns: '1fr 1fr 1fr',
      boxedContentAutoplay: true,
      parts: [
        { ...dateTime('dateCalendar', 'Heute ist {dayOfWeek} der {day} {month}.'), area: [1, 2, 1, 2] },
        { ...dateTime('daytime', 'Es ist {daytime}.'), area: [2, 3, 1, 2] },
        { ...dateTime('clockAnalog', time), area: [3, 4, 1, 2] },
      ],
    }),
  ],
});
