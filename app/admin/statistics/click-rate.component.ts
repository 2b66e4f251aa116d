/*
 * Shows the same clicks gathered by hour, weekday, month or year, as the select button says. The
 * chart is computed from the chosen view and the input, so changing either redraws it without a
 * new request from here. Exports follow the chosen view as well.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { SelectButton } from 'primeng/selectbutton';
import { TerminalLogChartsService } from '../../core/resources/administration/terminal-log-charts.service';
import { ChartComponent } from '../../staff-kit/chart/chart.component';
import type { ClickRate } from './click-figures';
import { ClickView } from './click-times';
import { type ExportKind, StatisticExportButtonComponent } from './statistic-export-button.component';
import { StatisticExportService } from './statistic-export.service';

/** When the panels were touched. */
@Component({
  selector: 'frontend-click-rate',
  imports: [ChartComponent, FormsModule, SelectButton, StatisticExportButtonComponent],
  template: `
    <div class="tools">
      <frontend-statistic-export-button [save]="save" />
      <p-selectbutton
        aria-label="Ansicht"
        optionLabel="label"
        optionValue="value"
        [allowEmpty]="false"
        [options]="viewOptions"
        [(ngModel)]="selectedView"
      />
    </div>
    <div class="chart">
      <frontend-chart type="bar" label="Klicks im Zeitraum" [data]="chart()" [options]="options" />
    </div>
  `,
  styles: `
    .tools {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--space) var(--space-4);
    }
    .chart {
      height: 40vh;
      margin-top: var(--space-2);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ClickRateComponent {
  private readonly statisticExportService = inject(StatisticExportService);

  readonly rate = input.required<ClickRate>();

  /**
   * In the order of the buttons. An empty choice is not allowed there, so the signal below holds
   * one of these values.
   */
  protected readonly viewOptions = [
    { label: 'Tagesansicht', value: ClickView.Day },
    { label: 'Wochenansicht', value: ClickView.Week },
    { label: 'Monatsansicht', value: ClickView.Month },
    { label: 'Jahresansicht', value: ClickView.Year },
  ];
  protected readonly selectedView = signal(ClickView.Day);

  /**
   * The period matters to the yearly view alone, where it decides how many bars there are.
   */
  protected readonly chart = computed(() => {
    const { question, frequencies } = this.rate();
    return this.statisticExportService.rateChart(this.selectedView(), question.start, question.end, frequencies);
  });
  /**
   * Read once on creation, and after the export service, whose colours it needs.
   */
  protected readonly options = inject(TerminalLogChartsService).generateBarOptions(...this.statisticExportService.textColors, false);

  protected readonly save = (kind: ExportKind): Promise<void> => {
    const { frequencies, question } = this.rate();
    const { gridName, considerSublevel, start, end } = question;
    // The spreadsheet gets the captions and numbers just as they are drawn. Chart.js lets labels
    // be absent and of any type, hence the default and the conversion; rateChart makes exactly one
    // dataset, so the first is there. The protocol has its chart drawn anew from the frequencies.
    const { labels = [], datasets } = this.chart();
    return kind === 'Excel'
      ? this.statisticExportService.exportToExcelTime(labels.map(String), datasets[0].data)
      : this.statisticExportService.exportRateToPDF(frequencies, this.selectedView(), gridName, considerSublevel, start, end);
  };
}
