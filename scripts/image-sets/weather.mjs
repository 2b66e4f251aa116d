/*
 * Composes one picture for each weather slot out of a cloud or sun and what falls beneath it. The
 * helpers return SVG strings, and the slots join them from back to front. How heavy the weather is
 * shows in the colour of the cloud and in the number of pieces, which also selects their
 * positions.
 */
import { at, bolt, circle, cloud, drop, flake, ICE, rect, sun, WATER } from './shapes.mjs';

const FAIR = '#cfdbe7';
const GREY = '#a9bccd';
const DARK = '#7b90a5';

/**
 * Positions by number of pieces. A new count needs an entry here, or the lookup fails when the
 * module loads.
 */
const places = {
  2: [
    [33, 82],
    [66, 82],
  ],
  3: [
    [24, 77],
    [50, 85],
    [76, 77],
  ],
  4: [
    [23, 76],
    [42, 89],
    [59, 76],
    [78, 89],
  ],
  5: [
    [17, 75],
    [50, 75],
    [83, 75],
    [33, 89],
    [67, 89],
  ],
  7: [
    [17, 74],
    [39, 74],
    [61, 74],
    [83, 74],
    [28, 88],
    [50, 88],
    [72, 88],
  ],
};
/** Beside the ice of what freezes on the ground. */
const besideIce = {
  2: [
    [20, 80],
    [46, 80],
  ],
  3: [
    [13, 76],
    [33, 86],
    [53, 76],
  ],
};
const all = (spots, shape, scale) => spots.map(([x, y]) => at(x, y, shape, scale)).join('');

const drizzle = (count, spots = places) => all(spots[count], rect(-2.8, -5.5, 5.6, 11, WATER, 2.8), 1);
/**
 * Fewer drops are drawn larger. A count without a size of its own would be undefined and so get
 * the default scale of 1.
 */
const rain = (count, spots = places) => all(spots[count], drop, { 2: 1.25, 3: 1.05, 7: 0.82 }[count]);
const snow = (count) => all(places[count], flake, { 2: 1.2, 3: 1, 5: 0.85 }[count]);
/**
 * The stones bring their own pale blue stroke, which the outlined set does not override.
 */
const hail = (spots, scale = 1) => `<g stroke="${ICE}" stroke-width="2.5">${all(spots, circle(0, 0, 4.6, '#eef8fe'), scale)}</g>`;
/**
 * With arms of 11 at scale 1.3 it begins at about x 67, so what falls beside it has to stay left
 * of that.
 */
const ice = at(81, 82, flake, 1.3);

/**
 * The lower edge of this cloud is at y 66, 29 below its centre; the precipitation belongs
 * underneath.
 */
const above = (colour) => at(49, 37, cloud(colour));
/**
 * The sun comes first, so that the cloud covers part of it.
 */
const shower = (colour) => at(72, 24, sun(13)) + at(44, 41, cloud(colour), 0.92);
/**
 * One bar for each width, 11 apart from y 66, the second one indented. Widths 48, 36 and 46 end at
 * 62, 60 and 60, which leaves room for the ice.
 */
const fog = (...widths) => widths.map((width, row) => rect(row === 1 ? 24 : 14, 66 + row * 11, width, 6.5, GREY, 3.2)).join('');

/** By slot, without outlines. */
export const weather = {
  '0_clear': at(50, 50, sun(26)),
  '1_mostly_clear': at(45, 44, sun(23)) + at(69, 74, cloud(FAIR), 0.62),
  '2_partly_cloudy': at(66, 34, sun(17)) + at(47, 62, cloud(FAIR), 0.98),
  '3_cloudy': at(64, 34, cloud(GREY), 0.74) + at(46, 60, cloud(FAIR), 0.98),
  '45_fog': at(50, 33, cloud(FAIR), 0.92) + fog(66, 60, 56),
  '48_freezing_fog': at(50, 33, cloud(FAIR), 0.92) + fog(48, 36, 46) + ice,
  '51_light_drizzle': above(FAIR) + drizzle(2),
  '53_drizzle': above(GREY) + drizzle(4),
  '55_heavy_drizzle': above(DARK) + drizzle(7),
  '56_light_freezing_drizzle': above(FAIR) + drizzle(2, besideIce) + ice,
  '57_freezing_drizzle': above(GREY) + drizzle(3, besideIce) + ice,
  '61_light_rain': above(FAIR) + rain(2),
  '63_rain': above(GREY) + rain(3),
  '65_heavy_rain': above(DARK) + rain(7),
  '66_light_freezing_rain': above(FAIR) + rain(2, besideIce) + ice,
  '67_freezing_rain': above(GREY) + rain(3, besideIce) + ice,
  '71_light_snow': above(FAIR) + snow(2),
  '73_snow': above(GREY) + snow(3),
  '75_heavy_snow': above(DARK) + snow(5),
  '77_snow_grains': above(FAIR) + hail(places[5]),
  '80_light_rain_shower': shower(FAIR) + rain(2),
  '81_rain_shower': shower(GREY) + rain(3),
  '82_heavy_rain_shower': shower(DARK) + rain(7),
  '85_snow_shower': shower(GREY) + snow(3),
  '86_heavy_snow_shower': shower(DARK) + snow(5),
  '95_thunderstorm': above(DARK) + at(50, 76, bolt, 1.15),
  '96_hailstorm':
    above(DARK) +
    at(50, 76, bolt, 1.15) +
    hail(
      [
        [22, 80],
        [78, 80],
      ],
      1.2,
    ),
  '99_heavy_hailstorm':
    above('#5b6f85') +
    at(50, 76, bolt, 1.15) +
    hail(
      [
        [13, 76],
        [31, 78],
        [21, 91],
        [69, 78],
        [87, 76],
        [79, 91],
      ],
      1.4,
    ),
};
