// Shapes on a field of 100 by 100, from which the pictures of the image sets are put together.

export const INK = '#22344a';
export const SUN = '#ffc531';
export const RED = '#e0483e';
export const WATER = '#2f86d6';
export const ICE = '#49a9de';
export const LEAF = '#5aa845';
export const WOOD = '#9a6a43';

/**
 * Two decimals are enough for the drawing and keep the markup short: 12.3456 becomes 12.35.
 */
const round = (number) => Math.round(number * 100) / 100;

/**
 * SVG applies these from right to left: the shape is scaled, then turned about its own origin,
 * then moved. So x and y are not affected by the scale, but outlines shrink and grow with the
 * shape.
 */
export const at = (x, y, shape, scale = 1, turn = 0) =>
  `<g transform="translate(${round(x)} ${round(y)}) rotate(${turn}) scale(${scale})">${shape}</g>`;
export const circle = (x, y, r, fill) => `<circle cx="${round(x)}" cy="${round(y)}" r="${r}" fill="${fill}"/>`;
export const ellipse = (x, y, rx, ry, fill) => `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="${fill}"/>`;
/**
 * A corner radius of half the width rounds the ends completely, as for hands and drizzle.
 */
export const rect = (x, y, width, height, fill, rx = 0) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${rx}" fill="${fill}"/>`;
export const path = (d, fill) => `<path d="${d}" fill="${fill}"/>`;
export const line = (d, colour, width) => `<path d="${d}" fill="none" stroke="${colour}" stroke-width="${width}"/>`;
/**
 * The index counts from 0, and the pieces are joined without a separator.
 */
export const repeat = (count, draw) => Array.from({ length: count }, (_, index) => draw(index)).join('');
/** The same shape several times around the origin. */
export const around = (count, shape) => repeat(count, (index) => at(0, 0, shape, 1, (index * 360) / count));

/** Whatever is drawn in it has a dark outline, as in picture books. */
export const outlined = (shapes, width = 3) => `<g stroke="${INK}" stroke-width="${width}">${shapes}</g>`;

/**
 * Twelve rays from 24 corners, 15 degrees apart, starting at the top. With r 10 the corners
 * alternate between 17.5 and 11.8 from the centre, and the disc covers the middle; leave room for
 * 1.75 times r.
 */
export const sun = (r, colour = SUN) => {
  const corners = Array.from({ length: 24 }, (_, index) => {
    const distance = r * (index % 2 ? 1.18 : 1.75);
    const angle = (index * Math.PI) / 12;
    return `${round(Math.sin(angle) * distance)} ${round(-Math.cos(angle) * distance)}`;
  });
  return path(`M${corners.join('L')}z`, '#ff9f1c') + circle(0, 0, r, colour);
};
/** 88 wide, 58 high, about the origin. */
export const cloud = (colour) => path('M-28 29a15.5 15.5 0 0 1-2-31A20 20 0 0 1 5-12 17 17 0 0 1 30-1 15.3 15.3 0 0 1 28 29z', colour);
export const drop = path('M0-11C3-4 7-1 7 4A7 7 0 0 1-7 4C-7-1-3-4 0-11z', WATER);
/**
 * The group sets its own stroke, which wins over the ink that outlined passes down.
 */
export const flake = `<g fill="none" stroke="${ICE}" stroke-width="2.6">${around(6, '<path d="M0 0V-11M-3-9.5 0-6.5 3-9.5"/>')}</g>`;
export const bolt = path('M4-18-12 5H-2L-7 20 12-5H2L9-18z', SUN);
export const leaf = (colour) => path('M0-8C7-4 7 4 0 9-7 4-7-4 0-8z', colour);
/**
 * Petals stand 60 degrees apart; the heart comes last and hides their inner ends.
 */
export const flower = (colour, heart = SUN) => around(6, ellipse(0, -6, 3.6, 5, colour)) + circle(0, 0, 4, heart);
export const star = path('M0-6 1.8-1.8 6 0 1.8 1.8 0 6-1.8 1.8-6 0-1.8-1.8z', '#fff3c4');
/** A line with an outline. */
export const limb = (d, colour, width) => line(d, INK, width + 4) + line(d, colour, width);

/**
 * Centred on x, with y as the baseline. Without stroke="none" letters on a card would inherit its
 * outline. The words go into the markup unescaped.
 */
export const text = (words, x, y, size, fill = INK) =>
  `<text x="${x}" y="${y}" font-size="${size}" fill="${fill}" stroke="none" text-anchor="middle">${words}</text>`;

/**
 * Counts through the life of the module, because the id of a clip path must be unique within a
 * document.
 */
let cards = 0;

/** A scene in a frame. */
export function card(shapes, sky) {
  const id = `card${cards++}`;
  // One outline serves as clip, sky and border. The border is drawn last and outside the clipped
  // group; otherwise the outer half of its stroke would be cut off.
  const frame = (attributes) => `<rect x="3" y="3" width="94" height="94" rx="12" ${attributes}/>`;
  return (
    `<clipPath id="${id}">${frame('')}</clipPath><g clip-path="url(#${id})">${frame(`fill="${sky}"`)}${outlined(shapes, 2.2)}</g>` +
    frame(`fill="none" stroke="${INK}" stroke-width="3"`)
  );
}
