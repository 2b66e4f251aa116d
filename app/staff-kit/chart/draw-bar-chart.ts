/*
 * Draws the chart on a canvas that is never put on the page, then copies the pixels onto a second
 * one with a white ground, which outlives the chart.
 */
import type { ChartData, ChartOptions } from 'chart.js';
import { Chart } from './kit';

/** A picture of a chart on white paper, for a document. */
export function drawBarChart(
  data: ChartData<'bar', number[]>,
  options: ChartOptions<'bar'>,
  { width, height, fontSize }: { width: number; height: number; fontSize: number },
): HTMLCanvasElement {
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  // Replaces the whole font setting of the legend and of both axes' ticks; a family or weight
  // given there is dropped.
  const font = { size: fontSize };
  const { plugins, scales } = options;
  const [x, y] = [scales?.['x'], scales?.['y']];
  // Without animation the bars are complete when the constructor returns, so they can be copied at
  // once. A pixel ratio of 1 keeps the canvas at exactly the given width and height.
  const chart = new Chart<'bar', number[]>(canvas, {
    type: 'bar',
    data,
    options: {
      ...options,
      plugins: { ...plugins, legend: { ...plugins?.legend, labels: { ...plugins?.legend?.labels, font } } },
      scales: { x: { ...x, ticks: { ...x?.ticks, font } }, y: { ...y, ticks: { ...y?.ticks, font } } } as typeof scales,
      responsive: false,
      animation: false,
      devicePixelRatio: 1,
    },
  });
  // Cloning copies the size but no pixels.
  const picture = canvas.cloneNode() as HTMLCanvasElement;
  const paper = picture.getContext('2d');
  if (paper) {
    // The ground has to come first; filled afterwards, it would cover the chart.
    paper.fillStyle = 'white';
    paper.fillRect(0, 0, width, height);
    paper.drawImage(canvas, 0, 0);
  }
  chart.destroy(); // it empties its own canvas
  return picture;
}
