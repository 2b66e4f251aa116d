/*
 * Checks with 9000 bars of 50 pixels that only those in the window are handed to the chart.
 */
import { partInSight } from './part-in-sight';

it('draws only the bars in sight, however many there are', () => {
  const clicks = Array.from({ length: 9000 }, (_, index) => 9000 - index);
  const chart = { labels: clicks.map((count) => `Taste ${count}`), datasets: [{ label: 'Klicks', data: clicks }] };
  const whole = 56 + 9000 * 50;
  const barsAt = (left: number) => {
    const { data, options } = partInSight(chart, {}, { whole, window: 1056, left });
    expect(options.scales?.['y']?.suggestedMax).toBe(9000);
    return data.datasets[0].data;
  };
  // 1000 pixels beside the axis hold 20 places; as the view begins half a place before bar 0, bars
  // 0 to 20 are touched.
  expect(barsAt(0)).toHaveLength(21);
  expect(barsAt(0)[0]).toEqual({ x: 0, y: 9000 });
  expect(barsAt(whole - 1056).at(-1)).toEqual({ x: 8999, y: 1 });
  expect(partInSight({ labels: [], datasets: [] }, {}, { whole: 1056, window: 1056, left: 0 }).data.datasets).toEqual([]);
});
