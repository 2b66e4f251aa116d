/*
 * Builds the SVG layers of the clocks and the calendar as strings keyed by slot. A face, hands,
 * segments or texts are separate drawings on a common field, so that they fit when laid over each
 * other. The month names come from the month scenes, which keeps both in step.
 */
import { card, circle, INK, line, path, RED, rect, repeat, text } from './shapes.mjs';
import { monthNames } from './scenes.mjs';

const BLUE = '#0f70b7';

/**
 * The point at an hour on a circle around 50, 50; fractions are allowed. Hour 3 turns a quarter,
 * so radius 43 gives 93, 50.
 */
const spot = (hour, radius) => {
  const angle = (hour * Math.PI) / 6;
  return [50 + Math.sin(angle) * radius, 50 - Math.cos(angle) * radius];
};
/**
 * Minute 7 lies at hour 1.4. Ticks start at radius 43 and run inwards, further on full hours.
 */
const ticks = repeat(60, (minute) => {
  const isHour = minute % 5 === 0;
  const [[x1, y1], [x2, y2]] = [spot(minute / 5, 43), spot(minute / 5, isHour ? 39 : 41)];
  return line(`M${x1.toFixed(2)} ${y1.toFixed(2)}L${x2.toFixed(2)} ${y2.toFixed(2)}`, INK, isHour ? 1.6 : 0.7);
});
/**
 * The y of a text is its baseline, so 3.6 is added to centre the figures on their spot.
 */
const hours = repeat(12, (index) => {
  const [x, y] = spot(index + 1, 32);
  return text(index + 1, x.toFixed(2), (y + 3.6).toFixed(2), 10);
});

/** The hands have the colours by which children learn to read a clock. All lie on the same field, pointing to twelve. */
export const analogClock = {
  face: `<circle cx="50" cy="50" r="47" fill="#fff" stroke="${INK}" stroke-width="4"/>${ticks}${hours}`,
  hour: rect(47.2, 27, 5.6, 29, RED, 2.8) + circle(50, 50, 4.6, RED),
  minute: rect(48.2, 13, 3.6, 44, BLUE, 1.8) + circle(50, 50, 3.4, BLUE),
  second: rect(49.4, 11, 1.2, 50, INK, 0.6) + circle(50, 50, 2.2, INK),
};

const flat = (x, y) => path(`M${x} ${y}l5-5h22l5 5-5 5h-22z`, INK);
const upright = (x, y) => path(`M${x} ${y}l5 5v28l-5 5-5-5v-28z`, INK);

/** On a field of 60 by 100. */
export const digitalClock = {
  1: flat(14, 10),
  2: upright(12, 11),
  3: upright(48, 11),
  4: flat(14, 50),
  5: upright(12, 51),
  6: upright(48, 51),
  7: flat(14, 90),
};
/** On a field of 24 by 100. */
export const separator = circle(12, 33, 5.5, INK) + circle(12, 67, 5.5, INK);

/**
 * Slots count from 1 by position: prefix d_ with 2 digits makes d_01, prefix wd_ with 1 digit
 * makes wd_1 for Montag.
 */
const numbered = (prefix, digits, names) => names.map((name, index) => [prefix + String(index + 1).padStart(digits, '0'), name]);
const layer = (entries, draw) => Object.fromEntries(entries.map(([slot, name]) => [slot, draw(name)]));

/** A sheet, and what lies over it. */
export const calendar = {
  base: card(rect(-5, -5, 110, 31, RED), '#fff'),
  ...layer(
    numbered(
      'd_',
      2,
      Array.from({ length: 31 }, (_, index) => index + 1),
    ),
    (day) => text(day, 50, 74, 50),
  ),
  ...layer(numbered('m_', 2, monthNames), (month) => text(month, 50, 90, 12)),
  ...layer(numbered('wd_', 1, ['Montag', 'Dienstag', 'Mittwoch', 'Donnerstag', 'Freitag', 'Samstag', 'Sonntag']), (weekday) =>
    text(weekday, 50, 20, 13, '#fff'),
  ),
};
