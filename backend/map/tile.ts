import { towns } from './towns';

const SIZE = 256;

/** A curved line through the whole world, as an SVG path in the pixels of one tile. */
interface Course {
  isUpright: boolean;
  /** Between 0 and 1, the width of the world. */
  place: number;
  bend: number;
}

/**
 * A piece of a made-up map: roads, rivers and woods follow from formulas, so that neighbouring pieces and all zoom levels
 * fit together. Only the towns lie where they should.
 * @returns an SVG document
 */
export function mapTile(zoom: number, column: number, row: number): string {
  const scale = 2 ** zoom;
  const draw = ({ isUpright, place, bend }: Course, colour: string, width: number) => {
    const points = Array.from({ length: 10 }, (_, index) => {
      const along = ((index - 1) * SIZE) / 7;
      const world = ((isUpright ? row : column) + along / SIZE) / scale;
      const across = ((place + bend * Math.sin(world * 9000 + place * 5000)) * scale - (isUpright ? column : row)) * SIZE;
      return isUpright ? `${across.toFixed(1)} ${along.toFixed(1)}` : `${along.toFixed(1)} ${across.toFixed(1)}`;
    });
    return `<path d="M${points.join('L')}" fill="none" stroke="${colour}" stroke-width="${width}"/>`;
  };
  /** All lines of a net that cross this tile, or nearly do. */
  const net = (step: number, bend: number, colour: string, width: number) =>
    [true, false].flatMap((isUpright) => {
      const first = Math.floor(((isUpright ? column : row) / scale - bend) / step);
      const last = Math.ceil(((isUpright ? column + 1 : row + 1) / scale + bend) / step);
      return Array.from({ length: last - first + 1 }, (_, index) =>
        draw({ isUpright, place: (first + index) * step, bend }, colour, width),
      );
    });

  const names = towns.flatMap(({ name, latitude, longitude }) => {
    const [x, y] = worldPlace(latitude, longitude).map((place, axis) => (place * scale - (axis ? row : column)) * SIZE);
    if (x < -SIZE || y < -SIZE || x > 2 * SIZE || y > 2 * SIZE) return [];
    return `<circle cx="${x}" cy="${y}" r="4" fill="#4a5563"/><text x="${x}" y="${y - 9}">${name}</text>`;
  });
  const shapes = [
    `<rect width="${SIZE}" height="${SIZE}" fill="#eef1e6"/>`,
    ...(zoom > 11 ? [...net(2 ** -16, 2 ** -19, '#d9d9d2', 5), ...net(2 ** -16, 2 ** -19, '#ffffff', 3.5)] : []),
    ...(zoom > 7 ? net(2 ** -11.3, 2 ** -14, '#a9d3ea', zoom - 6) : []),
    ...(zoom > 11 ? net(2 ** -13.6, 2 ** -15, '#f7c873', zoom / 2 - 1) : []),
    ...names,
  ];
  const lettering = 'font-family="sans-serif" font-size="14" text-anchor="middle" paint-order="stroke"';
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${SIZE}" height="${SIZE}"><g ${lettering}>${shapes.join('')}</g></svg>`;
}

/** From the west and from the north, each between 0 and 1, as web maps are projected. */
function worldPlace(latitude: number, longitude: number): [number, number] {
  const angle = (latitude * Math.PI) / 180;
  return [(longitude + 180) / 360, (1 - Math.log(Math.tan(angle) + 1 / Math.cos(angle)) / Math.PI) / 2];
}
