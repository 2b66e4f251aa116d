/*
 * Turns terminal logs into data and options for Chart.js. Periods come as a flat list of start and
 * end dates in turn; `logsByPeriod` sorts the logs into them, and the bar charts draw one value
 * per period, so `labels` needs half as many entries as `periods`. Memory is averaged in bytes
 * first and then scaled to one common unit. Colours are read from the theme when a chart is
 * generated, so a change of theme shows only after generating it again. The service keeps no
 * state.
 */
import { Injectable } from '@angular/core';
import type { ChartData, ChartOptions } from 'chart.js';
import { logsBetween } from './terminal-log.service';
import type { AdminActionLog, DeviceActionLog, MonitoringLog } from './terminal-records';

/** The document's computed style: it knows the theme's colours. */
export type ThemeColors = Pick<CSSStyleDeclaration, 'getPropertyValue'>;

/** A colour for each action; after the last it starts again. */
export const actionPalette: readonly string[] = ['blue', 'red', 'green', 'yellow', 'purple', 'teal', 'orange'];

/** Decimal: 1 kB is 1000 bytes. */
const units = ['B', 'kB', 'MB', 'GB', 'TB'];

/** What the charts of terminals show, and how charts look. */
@Injectable({ providedIn: 'root' })
export class TerminalLogChartsService {
  generateMonitoringMemoryChartsValue(
    periods: readonly Date[],
    labels: string[],
    theme: ThemeColors,
    logs: readonly MonitoringLog[],
  ): ChartData<'bar', number[]> {
    const averages = this.countMemory(periods, logs);
    // One exponent for all bars, taken from the largest average, keeps them comparable and in step
    // with the label. Averages of 500000 and 2500000 give exponent 2, thus 0.5 and 2.5 in "MB".
    const exponent = this.calcPotency(averages);
    const color = themeColor(theme, 'blue');
    const dataset = {
      label: `durchschnittlich genutzter Speicher in ${this.findUnitTranscription(exponent)}`,
      data: this.formatBytes(averages, exponent),
      backgroundColor: color,
      borderColor: color,
    };
    return { labels, datasets: [dataset] };
  }

  /**
   * Adds up the requests of each period; a period without logs shows 0.
   */
  generateMonitoringQueriesChartsValue(
    periods: readonly Date[],
    labels: string[],
    theme: ThemeColors,
    logs: readonly MonitoringLog[],
  ): ChartData<'bar', number[]> {
    const color = themeColor(theme, 'pink');
    const data = this.countQueries(periods, logs);
    return { labels, datasets: [{ label: 'Anfragen in Zeitraum', data, backgroundColor: color, borderColor: color }] };
  }

  /**
   * `actions` must hold the names exactly as they stand in the logs, which for logs from
   * `AdminService` are the translated texts.
   */
  generateDeviceActionChartsValue(
    periods: readonly Date[],
    palette: readonly string[],
    theme: ThemeColors,
    actions: readonly string[],
    logs: readonly DeviceActionLog[],
    labels: string[],
  ): ChartData<'bar', number[]> {
    return this.generateActionChart(periods, palette, theme, actions, logs, labels);
  }

  generateAdminActionChartData(
    periods: readonly Date[],
    palette: readonly string[],
    theme: ThemeColors,
    actions: readonly string[],
    logs: readonly AdminActionLog[],
    labels: string[],
  ): ChartData<'bar', number[]> {
    return this.generateActionChart(periods, palette, theme, actions, logs, labels);
  }

  generateDeviceChartsValue(
    theme: ThemeColors,
    logs: readonly DeviceActionLog[],
    start: Date,
    end: Date,
  ): ChartData<'doughnut', number[], string> {
    // Counts, colours and labels belong together by position: successes first, failures second.
    // Changing the order of one means changing the others.
    const dataset = {
      data: this.countSuccesses(logs, start, end),
      backgroundColor: [themeColor(theme, 'green'), themeColor(theme, 'red')],
      hoverBackgroundColor: [themeColor(theme, 'green', 400), themeColor(theme, 'red', 400)],
    };
    return { labels: ['erfolgreich', 'nicht erfolgreich'], datasets: [dataset] };
  }

  generateBarOptions(textColor: string, textColorSecondary: string, borderColor: string, showLegend: boolean): ChartOptions<'bar'> {
    // Without a fixed aspect ratio the chart fills its container, which therefore needs a height
    // of its own. `precision: 0` keeps the ticks of the y axis on whole numbers.
    return {
      maintainAspectRatio: false,
      aspectRatio: 0.8,
      plugins: { legend: { display: showLegend, labels: { color: textColor } } },
      scales: {
        x: { ticks: { color: textColorSecondary, font: { weight: 300 } }, grid: { color: borderColor } },
        y: { ticks: { color: textColorSecondary, precision: 0 }, grid: { color: borderColor } },
      },
    };
  }

  generateStackedBarOptions(textColor: string, textColorSecondary: string, borderColor: string): ChartOptions<'bar'> {
    return stacked(this.generateBarOptions(textColor, textColorSecondary, borderColor, true));
  }

  /** Without a legend. */
  generateStackedBarOptionsWithPadding(textColor: string, textColorSecondary: string, borderColor: string): ChartOptions<'bar'> {
    return stacked(this.generateBarOptions(textColor, textColorSecondary, borderColor, false));
  }

  generateDoughnutOptions(textColor: string): ChartOptions<'doughnut'> {
    return { plugins: { legend: { labels: { color: textColor } } } };
  }

  /** Values in bytes in the unit of this exponent. */
  formatBytes(values: readonly number[], exponent: number): number[] {
    // The exponent must be the one named in the label: 2500000 with exponent 2 is divided by 1000
    // ** 2 and gives 2.5.
    return values.map((value) => roundToHundredths(value / 1000 ** exponent));
  }

  findUnitTranscription(exponent: number): string {
    // There are names up to exponent 4; anything larger reads "n/a".
    return units[exponent] ?? 'n/a';
  }

  /** The exponent of the unit in which the largest value reads well. */
  calcPotency(values: readonly number[]): number {
    // The 0 covers an empty list, for which `Math.max` alone would give -Infinity.
    return this.calcDevideCount(Math.max(0, ...values));
  }

  calcDevideCount(value: number): number {
    let exponent = 0;
    // 2500000 shrinks to 2500 and then to 2.5, which makes 2. Exactly 1000 isn't divided any more,
    // and the count ends at 6 however large the value is.
    for (let rest = value; rest > 1000 && exponent <= 5; rest /= 1000) exponent++;
    return exponent;
  }

  /** The average of each period, in bytes. */
  countMemory(periods: readonly Date[], logs: readonly MonitoringLog[]): number[] {
    return logsByPeriod(periods, logs).map((held) => {
      // `Number` keeps this an addition even if the size arrives as text, which "+" would
      // otherwise append.
      const sum = held.reduce((total, { memoryUsed }) => total + Number(memoryUsed), 0);
      // A period without logs counts as 0, since dividing by its length would give NaN.
      return held.length ? roundToHundredths(sum / held.length) : 0;
    });
  }

  countQueries(periods: readonly Date[], logs: readonly MonitoringLog[]): number[] {
    return logsByPeriod(periods, logs).map((held) =>
      held.reduce((total, { requestTotalSinceLastMonitoring }) => total + requestTotalSinceLastMonitoring, 0),
    );
  }

  /** How much went well, and how much failed. */
  countSuccesses(logs: readonly DeviceActionLog[], start: Date, end: Date): number[] {
    const held = logsBetween(start, end, logs);
    const successes = held.filter(({ wasSuccessfull }) => wasSuccessfull).length;
    // Failures are the remainder, so both numbers add up to the logs held in the range.
    return [successes, held.length - successes];
  }

  private generateActionChart(
    periods: readonly Date[],
    palette: readonly string[],
    theme: ThemeColors,
    actions: readonly string[],
    logs: readonly (DeviceActionLog | AdminActionLog)[],
    labels: string[],
  ): ChartData<'bar', number[]> {
    const held = logsByPeriod(periods, logs);
    // One dataset for each action, with its count per period; logs whose action isn't listed are
    // left out. The remainder makes colours repeat: with seven in the palette, the eighth action
    // gets the first again. The palette mustn't be empty.
    const datasets = actions.map((name, index) => ({
      label: name,
      data: held.map((entries) => entries.filter(({ action }) => action === name).length),
      backgroundColor: themeColor(theme, palette[index % palette.length]),
    }));
    return { labels, datasets };
  }
}

export function themeColor(theme: ThemeColors, name: string, shade = 500): string {
  // "blue" with the usual shade reads `--p-blue-500`. A variable that the theme doesn't define
  // gives an empty string, not an error.
  return theme.getPropertyValue(`--p-${name}-${shade}`);
}

/** In the order in which the options of bar charts take them: texts, those beside the axes, lines. */
export function chartTextColors(theme: ThemeColors): [textColor: string, textColorSecondary: string, borderColor: string] {
  return [theme.getPropertyValue('--text'), theme.getPropertyValue('--text-muted'), theme.getPropertyValue('--line')];
}

/** Each time is read once, since a terminal's log may be long. */
function logsByPeriod<T extends { timestamp: string }>(periods: readonly Date[], logs: readonly T[]): T[][] {
  // Two dates make one period, so four dates give two lists. Periods without logs keep their empty
  // list, which holds the positions in line with the labels.
  const held: T[][] = Array.from({ length: periods.length / 2 }, () => []);
  for (const log of logs) {
    const time = Date.parse(log.timestamp);
    // Both ends belong to the period. As `find` stops at the first match, a log on a shared
    // boundary counts only in the earlier listed period. One outside every period, or with an
    // unreadable time, is dropped.
    held.find((_, index) => time >= periods[2 * index].getTime() && time <= periods[2 * index + 1].getTime())?.push(log);
  }
  return held;
}

function roundToHundredths(value: number): number {
  return Math.round(value * 100) / 100;
}

/** The tooltip also shows for the nearest bar: low ones are hard to hit. */
function stacked(options: ChartOptions<'bar'>): ChartOptions<'bar'> {
  // Builds new objects and spreads the old ones into them, so legend, tick colours and grid
  // survive beside the added settings. Both axes must be stacked for the datasets to stand on top
  // of each other in one bar.
  return {
    ...options,
    plugins: { ...options.plugins, tooltip: { mode: 'nearest', intersect: false } },
    scales: { x: { ...options.scales?.['x'], stacked: true }, y: { ...options.scales?.['y'], stacked: true } },
  };
}
