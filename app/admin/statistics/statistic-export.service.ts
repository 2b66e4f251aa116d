/*
 * Turns click records into chart data and into files. The charts on the screen and those in the
 * protocols come from the same two methods, so they show the same numbers. For a PDF the chart is
 * first drawn on a canvas, then placed in a protocol by another service; for a spreadsheet the
 * rows go to a writer that is loaded when needed. Both ways end in one method that names and saves
 * the file.
 */
import { DOCUMENT, Injectable, inject } from '@angular/core';
import type { ChartData } from 'chart.js';
import { saveFile } from '../../core/media/files/save-file';
import type { PdfFile } from '../../core/media/pdf/protocol-pdf.service';
import { TerminalLogChartsService, chartTextColors, themeColor } from '../../core/resources/administration/terminal-log-charts.service';
import type { ClickFrequency, ClickRecord } from '../../core/resources/administration/terminal-records';
import { drawBarChart } from '../../staff-kit/chart/draw-bar-chart';
import { ClickView, clicksAt, timesOf } from './click-times';
import { StatisticProtocolService } from './statistic-protocol.service';

/** More than these can't be read on a sheet. */
const MOST_PANELS = 15;

/**
 * Titles of the protocols. The type allows a view to be absent, hence the fallback where they are
 * used.
 */
const viewTexts: Partial<Record<ClickView, string>> = {
  [ClickView.Day]: 'Klickrate - Tagesansicht',
  [ClickView.Week]: 'Klickrate - Wochenansicht',
  [ClickView.Month]: 'Klickrate - Monatsansicht',
  [ClickView.Year]: 'Klickrate - Jahresansicht',
};

/** What the charts of the click statistics show, and their downloads. */
@Injectable({ providedIn: 'root' })
export class StatisticExportService {
  private readonly document = inject(DOCUMENT);
  private readonly statisticProtocolService = inject(StatisticProtocolService);
  private readonly terminalLogChartsService = inject(TerminalLogChartsService);

  generateLabels(records: readonly ClickRecord[]): string[] {
    // 15 characters stay as they are; from 16 on the first 15 are kept and three dots added. This
    // is for charts only, spreadsheets get the full name.
    return records.map(({ name }) => (name.length > 15 ? `${name.slice(0, 15)}...` : name));
  }

  generateClickCountSelf(records: readonly ClickRecord[]): number[] {
    return records.map(({ clickCountSelf }) => clickCountSelf);
  }

  /** Only those that came through links. */
  generateClickCountTotal(records: readonly ClickRecord[]): number[] {
    // The total includes the direct clicks, so they are taken off: 20 in all with 12 direct gives
    // 8. Stacked on the 12, the bar is as high as the total again.
    return records.map(({ clickCountSelf, clickCountTotal }) => clickCountTotal - clickCountSelf);
  }

  generateLabelsForClickRateChart(view: ClickView, start: Date, end: Date): string[] {
    return timesOf(view, start, end).map(({ caption }) => caption);
  }

  generateDataForClickRateChart(view: ClickView, start: Date, end: Date, frequencies: readonly ClickFrequency[]): number[] {
    return clicksAt(timesOf(view, start, end), frequencies);
  }

  /** For each panel its direct clicks, and on top of them those that came through links. */
  countChart(records: readonly ClickRecord[]): ChartData<'bar', number[]> {
    // Labels and both datasets keep the order of the records. Whoever picks a bar finds its record
    // by the same index, so nothing may be sorted or left out here.
    return {
      labels: this.generateLabels(records),
      datasets: [
        { label: 'direkte Klicks', data: this.generateClickCountSelf(records), backgroundColor: this.color('blue') },
        { label: 'verlinkte Klicks', data: this.generateClickCountTotal(records), backgroundColor: this.color('bluegray') },
      ],
    };
  }

  rateChart(view: ClickView, start: Date, end: Date, frequencies: readonly ClickFrequency[]): ChartData<'bar', number[]> {
    // Captions and numbers are both made from the same view and period, so they have the same
    // length and order.
    const data = this.generateDataForClickRateChart(view, start, end, frequencies);
    return {
      labels: this.generateLabelsForClickRateChart(view, start, end),
      datasets: [{ label: 'Klicks im Zeitraum', data, backgroundColor: this.color('blue') }],
    };
  }

  exportToExcelCount(records: readonly ClickRecord[]): Promise<void> {
    const throughLinks = this.generateClickCountTotal(records);
    // The first row holds the headings; the others have their cells in the same order.
    return this.saveWorkbook('Klickanzahl', [
      ['Tastenname', 'direkte Klicks', 'verlinkte Klicks', 'gesamte Klicks'],
      ...records.map(({ name, clickCountSelf, clickCountTotal }, index) => [name, clickCountSelf, throughLinks[index], clickCountTotal]),
    ]);
  }

  exportToExcelTime(captions: readonly string[], values: readonly number[]): Promise<void> {
    // Pairs the two lists by index, so they must be equally long.
    return this.saveWorkbook('Klickrate', [['Zeitpunkt', 'Anzahl'], ...captions.map((caption, index) => [caption, values[index]])]);
  }

  exportCounterToPDF(records: readonly ClickRecord[], gridName: string, considerSublevel: boolean, start: Date, end: Date): Promise<void> {
    // Takes the first 15 records, which are the busiest as long as the list comes in that order.
    // The spreadsheet has all of them.
    const chart = this.draw(this.countChart(records.slice(0, MOST_PANELS)));
    const protocol = this.statisticProtocolService.createPDF('Klickanzahl', gridName, considerSublevel, true, start, end, chart);
    return this.saveProtocol(protocol, 'Klickanzahl');
  }

  exportRateToPDF(
    frequencies: readonly ClickFrequency[],
    view: ClickView,
    gridName: string,
    considerSublevel: boolean,
    start: Date,
    end: Date,
  ): Promise<void> {
    const chart = this.draw(this.rateChart(view, start, end, frequencies));
    // The view appears in the title only; the file is called Klickrate for all four.
    const viewText = viewTexts[view] ?? 'Klickrate';
    const protocol = this.statisticProtocolService.createPDF(viewText, gridName, considerSublevel, false, start, end, chart);
    return this.saveProtocol(protocol, 'Klickrate');
  }

  private async saveWorkbook(sheet: string, rows: (string | number)[][]): Promise<void> {
    // Loaded on the first export, so that screens don't have to fetch the library before anybody
    // wants a spreadsheet.
    const { default: writeExcelFile } = await import('write-excel-file/browser');
    // One width for each heading: 40 for the first column, which holds names or times, and 18 for
    // the numbers.
    const columns = rows[0].map((_, index) => ({ width: index ? 18 : 40 }));
    this.save(await writeExcelFile(rows, { sheet, columns }).toBlob(), `${sheet}.xlsx`);
  }

  /**
   * Takes the promise itself, so a failure while the protocol is made and one while its bytes are
   * written both reject the result that the caller awaits.
   */
  private async saveProtocol(protocol: Promise<PdfFile>, name: string): Promise<void> {
    const pdf = await protocol;
    this.save(await pdf.getBlob(), `${name}.pdf`);
  }

  private save(bytes: Blob, name: string): void {
    // For instance StatistikExport_Klickanzahl.xlsx.
    saveFile(this.document, bytes, `StatistikExport_${name}`);
  }

  private draw(data: ChartData<'bar', number[]>): HTMLCanvasElement {
    // Serves both charts: with a single dataset, as for the click rate, there is nothing to stack
    // and the bars look plain.
    const options = this.terminalLogChartsService.generateStackedBarOptions(...this.textColors);
    // A fixed size, so the picture in a protocol doesn't depend on the window it was exported
    // from.
    return drawBarChart(data, options, { width: 1920, height: 571, fontSize: 20 });
  }

  /** For the options of charts: texts, those beside the axes, lines. */
  get textColors(): ReturnType<typeof chartTextColors> {
    return chartTextColors(this.theme);
  }

  private color(name: string): string {
    return themeColor(this.theme, name);
  }

  private get theme(): CSSStyleDeclaration {
    // Asked for anew on each use, so colours follow the styles that the root element has at that
    // moment. What was built from them earlier keeps its old ones.
    return getComputedStyle(this.document.documentElement);
  }
}
