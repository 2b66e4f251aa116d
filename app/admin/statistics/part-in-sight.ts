import type { ChartData, ChartOptions, Point } from 'chart.js';

/** Pixels. */
const AXIS_WIDTH = 56;
const WIDEST_BAR = 96;
/** Captions of narrower places are slanted; then they need this height. */
const CAPTION_WIDTH = 130;
const SLANTED_HEIGHT = 104;

/** What can be seen of a chart that is wider than its window, in pixels. */
export interface Sight {
  /** Width of the whole chart. */
  whole: number;
  window: number;
  /** How far it has been scrolled. */
  left: number;
}

/**
 * The part of a bar chart that is in sight. Browsers draw nothing at all on a canvas as wide as some thousand bars, so it
 * is as wide as the window and drawn anew whenever somebody scrolls. Bars stand at their numbers on a linear axis.
 */
export function partInSight(
  { labels = [], datasets }: ChartData<'bar', number[]>,
  { scales, plugins, ...options }: ChartOptions<'bar'>,
  { whole, window, left }: Sight,
): { data: ChartData<'bar', Point[]>; options: ChartOptions<'bar'> } {
  const place = (whole - AXIS_WIDTH) / Math.max(labels.length, 1);
  const min = left / place - 0.5;
  const max = min + (window - AXIS_WIDTH) / place;
  const first = Math.max(0, Math.floor(min));
  const last = Math.min(labels.length - 1, Math.ceil(max));
  const numbers = Array.from({ length: Math.max(0, last - first + 1) }, (_, index) => first + index);
  const nameOf = (number: number) => String(labels[number] ?? '');
  const highest = Math.max(1, ...labels.map((_, number) => datasets.reduce((total, { data }) => total + data[number], 0)));
  const isSlanted = place < CAPTION_WIDTH;
  const rotation = isSlanted ? 50 : 0;

  return {
    data: {
      datasets: datasets.map((dataset) => ({
        ...dataset,
        barThickness: Math.min(place * 0.72, WIDEST_BAR),
        data: numbers.map((number) => ({ x: number, y: dataset.data[number] })),
      })),
    },
    options: {
      ...options,
      animation: false,
      // The whole height above a caption belongs to its bar, which may be too low to be hit.
      interaction: { mode: 'index', intersect: false },
      plugins: { ...plugins, tooltip: { ...plugins?.tooltip, callbacks: { title: ([{ parsed }]) => nameOf(parsed.x ?? -1) } } },
      scales: {
        x: {
          ...scales?.['x'],
          type: 'linear',
          offset: false,
          min,
          max,
          grid: { display: false },
          ticks: {
            ...scales?.['x']?.ticks,
            autoSkip: false,
            minRotation: rotation,
            maxRotation: rotation,
            callback: (number) => nameOf(Number(number)),
          },
          afterBuildTicks: (axis) => (axis.ticks = numbers.map((value) => ({ value }))),
          afterFit: (axis) => {
            if (isSlanted) axis.height = SLANTED_HEIGHT;
            // Captions may stand out at both ends; bars keep their places.
            Object.assign(axis, { paddingLeft: 0, paddingRight: 0 });
          },
        },
        // The same for all parts: bars must not grow while somebody scrolls.
        y: { ...scales?.['y'], suggestedMax: highest, afterFit: (axis) => (axis.width = AXIS_WIDTH) },
      },
    } as ChartOptions<'bar'>,
  };
}
