import type { GridBackgroundRecord } from '../../app/model/mappers/records/grid-design.record';
import type { PanelColorRecord } from '../../app/model/mappers/records/panel.record';
import type { ColorTemplate } from '../boards/boards';

/** Each topic has a colour of its own, calm enough for pictures and dark text. */
const colors = {
  plain: ['Dadez', '#ffffff'],
  food: ['Essen', '#ffe3c2'],
  feelings: ['Gefühle', '#fff0a8'],
  weather: ['Wetter', '#cde8fa'],
  hello: ['Begrüßung', '#ffd9e2'],
  work: ['Arbeit', '#ddd8f3'],
  leisure: ['Freizeit', '#d3efc9'],
  help: ['Hilfe', '#ffcfc7'],
  day: ['Mein Tag', '#c9ece6'],
  health: ['Gesundheit', '#f3d5ec'],
  family: ['Familie', '#ffdccb'],
  learning: ['Lernen', '#d3dffb'],
  ways: ['Wege', '#e6e7c3'],
  /** Lets a picture behind the tiles shine through. */
  glass: ['Milchglas', '#ffffffbf'],
} as const;

export type ColorName = keyof typeof colors;

/** Colours that a board's columns or rows take in turn. */
const severalColors = {
  weekdays: { name: 'Wochentage', columnColored: true, colors: ['weather', 'leisure', 'feelings', 'food', 'hello'] },
  rows: { name: 'Zwei Farben im Wechsel', columnColored: false, colors: ['weather', 'plain'] },
} as const;

export type TemplateName = ColorName | keyof typeof severalColors;

const names = [...Object.keys(colors), ...Object.keys(severalColors)] as TemplateName[];

export function templateId(name: TemplateName): number {
  return names.indexOf(name) + 1;
}

export function colorTemplates(): ColorTemplate[] {
  return names.map((key) => {
    const id = templateId(key);
    if (key in colors)
      return {
        id,
        name: colors[key as ColorName][0],
        colors: [tileColor(key as ColorName)],
        secondaryEnabled: false,
        columnColored: false,
      };
    const { name, columnColored, colors: several } = severalColors[key as keyof typeof severalColors];
    return { id, name, colors: several.map(tileColor), secondaryEnabled: true, columnColored };
  });
}

/** A tile of this colour gets a little darker under a pointer, and darker still under a finger. */
export function tileColor(name: ColorName): PanelColorRecord {
  const [, color] = colors[name];
  return { normal: mixed(color, '#000000', 0), hover: mixed(color, '#000000', 0.05), down: mixed(color, '#000000', 0.12) };
}

/** The colour behind the tiles: that of the topic, much paler. */
export function ground(name: TemplateName): GridBackgroundRecord {
  return { ...nothing, solidColor: name in colors ? mixed(colors[name as ColorName][1], '#ffffff', 0.6) : '#ffffffff' };
}

export function gradient(direction: string, ...stops: string[]): GridBackgroundRecord {
  const gradientColors = stops.map((color, index) => ({
    color: mixed(color, color, 0),
    percentage: Math.round((100 * index) / (stops.length - 1)),
  }));
  return { ...nothing, type: direction.startsWith('circle') ? 'radial' : 'linear', gradientConfig: { direction, gradientColors } };
}

/** @param veil how much white lies over the picture, 0 to 1 */
export function photo(file: string, veil: number): GridBackgroundRecord {
  return { ...nothing, type: 'image', imageConfig: { url: file, opacity: veil, state: 'cover', position: 'center bottom' } };
}

const nothing: GridBackgroundRecord = {
  type: 'solid',
  solidColor: '#ffffffff',
  gradientConfig: { direction: 'to bottom', gradientColors: [] },
  imageConfig: { url: '', opacity: 0 },
};

/** @param share of the other colour, 0 to 1 */
function mixed(color: string, other: string, share: number): string {
  const channel = (text: string, index: number) => parseInt(text.slice(1 + 2 * index, 3 + 2 * index), 16);
  const channels = [0, 1, 2].map((index) => Math.round(channel(color, index) * (1 - share) + channel(other, index) * share));
  return `#${channels.map((value) => value.toString(16).padStart(2, '0')).join('')}${color.slice(7) || 'ff'}`;
}
