import type { ChartData, ChartOptions } from 'chart.js';
import { Chart } from './kit';

/** A picture of a chart, for a document. */
export function drawBarChart(
  data: ChartData<'bar', number[]>,
  options: ChartOptions<'bar'>,
  { width, height, fontSize }: { width: number; height: number; fontSize: number },
): HTMLCanvasElement {
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  const chart = new Chart<'bar', number[]>(canvas, {
    type: 'bar',
    data,
    options: { ...options, font: { size: fontSize }, responsive: false, animation: false, devicePixelRatio: 1 },
  });
  const picture = canvas.cloneNode() as HTMLCanvasElement;
  // On white paper: taking a transparent picture apart would keep whoever writes the document busy for a second.
  const paper = picture.getContext('2d', { alpha: false });
  if (paper) {
    paper.fillStyle = 'white';
    paper.fillRect(0, 0, width, height);
    paper.drawImage(canvas, 0, 0);
  }
  chart.destroy(); // it empties its own canvas
  return picture;
}
