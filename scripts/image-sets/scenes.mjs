/*
 * Composes the picture cards for times of day, seasons, months and days from the basic shapes.
 * Everything is an SVG string put together once, when the module loads, so helpers must exist
 * before the constants that use them. In a string, what comes later covers what comes earlier; the
 * order of the parts is therefore part of each drawing. Nearly all scenes end in a card, which
 * adds sky, outlines and frame.
 */
import {
  around,
  at,
  card,
  circle,
  cloud,
  drop,
  ellipse,
  flake,
  flower,
  leaf,
  LEAF,
  limb,
  line,
  path,
  RED,
  rect,
  repeat,
  star,
  SUN,
  sun,
  text,
  WOOD,
} from './shapes.mjs';

/**
 * Reaches beyond the field on three sides, so that its outline there is cut off by the card's
 * frame. The top of the curve is at y 68 in the middle.
 */
const hill = (colour) => path('M-5 78Q50 58 105 78V105H-5z', colour);

/**
 * Only the colour of the window varies, which lets it look lit in the evening and at night.
 */
const house = (window) =>
  rect(38, 54, 24, 20, '#fff4e2') + path('M34 56 50 42 66 56z', RED) + rect(42, 60, 7, 7, window) + rect(53, 61, 6, 13, WOOD);

/**
 * The light comes before the hill, so a low sun sinks behind it: at 17, 67 with radius 11 its disc
 * reaches down to 78, while the hill there begins at about 71.6.
 */
const day = (sky, light, ground, window = '#bfe3f5') => card(light + hill(ground) + house(window), sky);
/**
 * A crescent: a large arc of radius 15 out to the left, and a flatter one of radius 17 back on the
 * same side.
 */
const moon = path('M28 16a15 15 0 1 0 13 24A17 17 0 0 1 28 16z', '#ffe9a3');

/** The sun goes its way over the same house. */
export const daytimes = {
  '01_early_morning': day('#ffd9b8', at(17, 67, sun(11)), '#8fc07a'),
  '02_morning': day('#bfe6fb', at(24, 36, sun(10)), '#8fd06f'),
  '03_noon': day('#9fdcff', at(50, 21, sun(9)), '#8fd06f'),
  '04_afternoon': day('#bfe6fb', at(76, 36, sun(10)) + at(28, 26, cloud('#fff'), 0.32), '#8fd06f'),
  '05_evening': day('#f7a98a', at(83, 67, sun(11, '#ff7b3a')), '#6f8f6b', SUN),
  '06_night': day('#2c4170', moon + at(58, 20, star) + at(82, 34, star, 0.8) + at(20, 56, star, 0.7), '#3f5f5c', SUN),
};

/**
 * The trunk begins at y 50 and the crown reaches down to 58, so the crown, drawn later, hides the
 * joint.
 */
const tree = (crown) => rect(46, 50, 8, 30, WOOD) + crown;
const crown = (colour) => path('M34 58a14 14 0 0 1-4-26 18 18 0 0 1 34-8 15 15 0 0 1 8 28 13 13 0 0 1-12 8z', colour);
/**
 * Spots within the crown, shared by the blossoms of spring and the fruit of summer. A change of
 * the crown's shape has to keep them inside.
 */
const scattered = [
  [35, 45],
  [48, 29],
  [65, 37],
  [49, 48],
  [62, 51],
];
/**
 * The shape has to be drawn around the origin, since it is scaled there and then moved to each
 * spot.
 */
const inTree = (shape, scale) => scattered.map(([x, y]) => at(x, y, shape, scale)).join('');

/** The same tree through the year. */
export const seasons = {
  '1_spring': card(
    hill('#a5dc7d') +
      tree(crown('#f9bfd3')) +
      inTree(flower('#fff'), 0.45) +
      at(18, 84, flower('#f2d13a', '#e8892b'), 0.8) +
      at(80, 86, flower('#b98be0'), 0.8),
    '#c9edfb',
  ),
  '2_summer': card(at(83, 19, sun(8.5)) + hill('#7cc75c') + tree(crown('#4fa53f')) + inTree(circle(0, 0, 4, RED), 1), '#9fdcff'),
  '3_autumn': card(
    hill('#cdb25c') +
      tree(crown('#ee8a2c')) +
      at(24, 60, leaf('#d9532c'), 0.9, 40) +
      at(78, 66, leaf('#f2b632'), 0.9, -50) +
      at(20, 86, leaf('#d9532c'), 0.9, 80) +
      at(66, 88, leaf('#ee8a2c'), 0.9, 100) +
      at(84, 40, leaf('#d9532c'), 0.8, 20),
    '#dfe6ea',
  ),
  '4_winter': card(
    hill('#fff') +
      limb('M50 78V24M50 54 34 34M50 48 66 28M41 42 41 28M58 38 70 40', WOOD, 4) +
      [
        [20, 22],
        [80, 18],
        [86, 50],
        [16, 52],
      ]
        .map(([x, y]) => at(x, y, flake, 0.6))
        .join('') +
      at(80, 74, snowman(), 0.36),
    '#b5cfe6',
  ),
};

/**
 * A function declaration, because the seasons above call it while the module is still loading; a
 * constant would not be initialised yet. It spans y -40 to 44 around its origin, so scale 0.36
 * makes it about 30 high. In January, at y 46 and scale 0.72, it ends at 77.7, just above the
 * white strip that starts at 78.
 */
function snowman() {
  return (
    circle(0, 22, 22, '#fff') +
    circle(0, -12, 15, '#fff') +
    rect(-11, -40, 22, 15, '#3d4f66', 2) +
    rect(-17, -27, 34, 5, '#3d4f66', 2) +
    path('M0-12 15-8 0-7z', '#f08a24') +
    circle(-5, -16, 1.2, '#22344a') +
    circle(5, -16, 1.2, '#22344a') +
    circle(0, 14, 1.4, '#22344a') +
    circle(0, 24, 1.4, '#22344a') +
    rect(-14, 0, 28, 6, RED, 3)
  );
}

const stalk = (d) => limb(d, LEAF, 3);
/**
 * The outer petals lean 18 degrees to either side, and the upright one is drawn last to cover
 * where they meet. The stalk hangs from the origin down to y 34, so a flower placed at y 42 ends
 * at 76.
 */
const crocus = (colour) =>
  stalk('M0 0V34M0 34Q-9 26-10 14M0 34Q9 26 10 14') +
  at(-5, -6, ellipse(0, 0, 5.5, 13, colour), 1, -18) +
  at(5, -6, ellipse(0, 0, 5.5, 13, colour), 1, 18) +
  ellipse(0, -7, 5.5, 14, colour);
/**
 * The string starts at the lower edge of the balloon, 14 below its centre, and ends at 50, 72
 * whatever the position. Several balloons therefore meet in one point.
 */
const balloon = (x, y, colour) => line(`M${x} ${y + 14}Q${x + 4} ${y + 26} 50 72`, '#22344a', 1.5) + ellipse(x, y, 12, 14, colour);
/**
 * The canopy covers the upper part of the pole, and the ribs go on top of it. Its lower edge
 * returns in four scallops of 16, which add up to the 64 that the arc spans from 18 to 82.
 */
const umbrella =
  line('M50 22V62q0 7-7 7t-6-6', '#22344a', 4) +
  path('M18 46a32 28 0 0 1 64 0q-8-6-16 0-8-6-16 0-8-6-16 0-8-6-16 0z', RED) +
  line('M50 18V46M50 18Q34 28 34 46M50 18Q66 28 66 46', '#22344a', 2);

/** What people connect with each month. */
const months = {
  '01_january': ['Januar', '#cfe3f5', at(50, 46, snowman(), 0.72) + at(18, 24, flake, 0.8) + at(83, 36, flake, 0.8)],
  '02_february': ['Februar', '#fdf0c2', balloon(30, 34, RED) + balloon(70, 34, '#3f8fd8') + balloon(50, 24, SUN)],
  '03_march': ['März', '#e3f4d5', at(26, 42, crocus('#a57bdc')) + at(74, 42, crocus('#a57bdc')) + at(50, 34, crocus('#ffd34d'), 1.12)],
  '04_april': [
    'April',
    '#d6e8f4',
    umbrella + at(14, 24, drop, 0.7) + at(87, 26, drop, 0.7) + at(84, 60, drop, 0.7) + at(16, 62, drop, 0.7),
  ],
  '05_may': [
    'Mai',
    '#fde4ec',
    stalk('M50 44V74') +
      path('M50 74Q30 70 30 50 46 54 50 74zM50 74Q70 70 70 50 54 54 50 74z', LEAF) +
      path('M34 14l8 9 8-13 8 13 8-9v18a16 15 0 0 1-32 0z', '#e6447a'),
  ],
  '06_june': [
    'Juni',
    '#e9f6d8',
    path('M50 72C30 62 22 46 28 34q22-10 44 0c6 12-2 28-22 38z', RED) +
      path('M50 34 34 38 30 26 44 28 50 16 56 28 70 26 66 38z', LEAF) +
      [
        [40, 46],
        [60, 46],
        [50, 54],
        [42, 60],
        [58, 60],
      ]
        .map(([x, y]) => at(x, y, '<path d="M0-1.5V1.5" stroke="#fff3c4" stroke-width="2.4"/>'))
        .join(''),
  ],
  '07_july': [
    'Juli',
    '#ccecfb',
    path('M36 42 50 76 64 42z', '#e8a552') + circle(40, 32, 12, '#f7b6cb') + circle(60, 32, 12, '#fff4d8') + circle(50, 21, 12, '#9a6544'),
  ],
  '08_august': [
    'August',
    '#fff0bf',
    stalk('M50 44V76M50 66q14 0 16-12') + at(50, 38, around(12, ellipse(0, -17, 4.6, 9, SUN)) + circle(0, 0, 12, '#7a4d2b')),
  ],
  '09_september': [
    'September',
    '#e6f2d3',
    path('M50 32C40 22 22 28 24 48c2 18 14 28 26 23 12 5 24-5 26-23 2-20-16-26-26-16z', RED) +
      limb('M50 33Q50 22 55 16', WOOD, 3) +
      at(63, 20, leaf(LEAF), 1, 70),
  ],
  '10_october': [
    'Oktober',
    '#fde3c8',
    limb('M50 30Q49 20 56 15', LEAF, 4) +
      ellipse(32, 49, 15, 20, '#ee8a2c') +
      ellipse(68, 49, 15, 20, '#ee8a2c') +
      ellipse(50, 49, 16, 22, '#f79b3a'),
  ],
  '11_november': [
    'November',
    '#3d4f7a',
    line('M50 14V28', '#fff3c4', 1.5) +
      limb('M50 13 88 22', WOOD, 3) +
      circle(50, 49, 20, '#ffd257') +
      ellipse(50, 49, 9, 20, '#ffe38a') +
      rect(39, 26, 22, 6, RED, 2) +
      rect(39, 66, 22, 6, RED, 2) +
      at(18, 30, star, 0.8) +
      at(84, 52, star, 0.8) +
      at(20, 62, star, 0.6),
  ],
  '12_december': [
    'Dezember',
    '#d5e6dc',
    rect(45, 64, 10, 12, WOOD) +
      path('M50 10 64 30H58L70 48H62L76 66H24L38 48H30L42 30H36z', '#3d8f4c') +
      at(50, 12, star, 1.2) +
      circle(44, 40, 3, RED) +
      circle(56, 52, 3, SUN) +
      circle(42, 58, 3, '#3f8fd8') +
      circle(57, 35, 2.6, '#3f8fd8'),
  ],
};

/**
 * A white strip from y 78 downwards carries the name and covers whatever a motif has below that
 * line. It is wider than the field, so only its upper edge shows an outline.
 */
export const monthCards = Object.fromEntries(
  Object.entries(months).map(([slot, [name, sky, motif]]) => [
    slot,
    card(motif + rect(-5, 78, 110, 30, '#fff') + text(name, 50, 91.5, 13), sky),
  ]),
);
/**
 * The calendar numbers these by position, so the months above must stay in the order of the year.
 */
export const monthNames = Object.values(months).map(([name]) => name);
/**
 * The slot has two digits, the printed day has none to spare: 01 shows "1.". Keys such as 10 are
 * enumerated before 01, which does no harm because each picture is named by its slot.
 */
export const dayCards = Object.fromEntries(
  Array.from({ length: 31 }, (_, index) => [
    String(index + 1).padStart(2, '0'),
    card(
      rect(-5, -5, 110, 25, RED) + repeat(2, (ring) => circle(30 + ring * 40, 12, 4, '#fff')) + text(`${index + 1}.`, 50, 76, 52),
      '#fff',
    ),
  ]),
);
