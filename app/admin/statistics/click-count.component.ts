/*
 * Shows the clicks of each panel as stacked bars, and the details of one panel in a popover when
 * its bar is picked. The chart is derived from the required input, so new figures redraw it. A
 * pick hands over the index of the bar, which is also the index of the record in the clicks; after
 * a short delay that record fills the popover, and an invisible anchor is moved to where the
 * pointer was. The export button gets a function that saves the same figures.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, type ElementRef, computed, inject, input, signal, viewChild } from '@angular/core';
import { Popover } from 'primeng/popover';
import { TerminalLogChartsService } from '../../core/resources/administration/terminal-log-charts.service';
import type { ClickRecord } from '../../core/resources/administration/terminal-records';
import type { CountedClicks } from './click-figures';
import { type ExportKind, StatisticExportButtonComponent } from './statistic-export-button.component';
import { StatisticExportService } from './statistic-export.service';
import { WideBarChartComponent } from './wide-bar-chart.component';

/** How often each panel was touched. */
@Component({
  selector: 'frontend-click-count',
  imports: [Popover, StatisticExportButtonComponent, WideBarChartComponent],
  template: `
    <frontend-statistic-export-button [save]="save" />
    <frontend-wide-bar-chart label="Klicks je Taste" [data]="chart()" [options]="options" (pick)="onSelectSetPanel($event)" />
    <span #anchor class="anchor" [style.left.px]="place().left" [style.top.px]="place().top"></span>
    <p-popover>
      @if (panel(); as panel) {
        <table>
          <thead>
            <tr>
              <th colspan="2">Klicks</th>
            </tr>
            <tr>
              <th colspan="2">{{ panel.name }}</th>
            </tr>
          </thead>
          <tbody>
            <tr>
              <td>Direkt:</td>
              <td>{{ panel.clickCountSelf }}</td>
            </tr>
            @for (link of links(); track link.name) {
              <tr>
                <td>{{ link.name }}:</td>
                <td>{{ link.clicks }}</td>
              </tr>
            }
          </tbody>
          <tfoot>
            <tr>
              <td>Gesamt:</td>
              <td>{{ panel.clickCountTotal }}</td>
            </tr>
          </tfoot>
        </table>
      }
    </p-popover>
  `,
  styles: `
    frontend-wide-bar-chart {
      margin-top: var(--space-2);
    }
    .anchor {
      position: fixed;
    }
    table {
      border-collapse: collapse;
    }
    th {
      text-align: left;
    }
    thead tr:last-child th {
      padding-bottom: var(--space);
      font-weight: normal;
    }
    td:last-child {
      padding-left: var(--space-3);
      text-align: right;
    }
    tfoot td {
      border-top: 1px solid var(--line);
      font-weight: var(--font-weight-strong);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ClickCountComponent {
  private readonly statisticExportService = inject(StatisticExportService);

  readonly counted = input.required<CountedClicks>();

  protected readonly chart = computed(() => this.statisticExportService.countChart(this.counted().clicks));
  /**
   * Built once, when the component is created, with the colours that hold then. It reads the
   * export service, so that field must be initialised before this one.
   */
  protected readonly options = inject(TerminalLogChartsService).generateStackedBarOptionsWithPadding(
    ...this.statisticExportService.textColors,
  );

  private readonly popover = viewChild.required(Popover);
  private readonly anchor = viewChild.required<ElementRef<HTMLElement>>('anchor');
  /**
   * Where the invisible anchor stands, in pixels of the window, as its position is fixed.
   */
  protected readonly place = signal({ left: 0, top: 0 });
  protected readonly panel = signal<ClickRecord | undefined>(undefined);
  /**
   * One row for each link that led to clicks on the panel; none before a panel was picked or where
   * it has no such overview.
   */
  protected readonly links = computed(() =>
    Object.entries(this.panel()?.clickCountViaLinkOverview ?? {}).map(([name, clicks]) => ({ name, clicks })),
  );
  private opening?: ReturnType<typeof setTimeout>;

  constructor() {
    // Otherwise the timer could still fire and ask for the popover after the view is gone.
    inject(DestroyRef).onDestroy(() => clearTimeout(this.opening));
  }

  /** The popover opens beside the finger, once the touch is over that closes the one before. */
  protected onSelectSetPanel({ index, event }: { index: number; event: MouseEvent }): void {
    this.popover().hide();
    // Of two quick touches only the second opens anything.
    clearTimeout(this.opening);
    this.opening = setTimeout(() => {
      this.panel.set(this.counted().clicks[index]);
      // A touch at 300, 200 puts the anchor at 280, 180. The popover is aligned to this element,
      // since a bar on a canvas has none of its own.
      this.place.set({ left: event.clientX - 20, top: event.clientY - 20 });
      this.popover().show(event, this.anchor().nativeElement);
    }, 150);
  }

  /**
   * An arrow function, as the export button calls it without this component and `this` would be
   * lost in a method. The spreadsheet takes the clicks alone; the protocol also names the board
   * and the period, taken from the question these figures answer and not from what is chosen by
   * now.
   */
  protected readonly save = (kind: ExportKind): Promise<void> => {
    const { clicks, question } = this.counted();
    const { gridName, considerSublevel, start, end } = question;
    return kind === 'Excel'
      ? this.statisticExportService.exportToExcelCount(clicks)
      : this.statisticExportService.exportCounterToPDF(clicks, gridName, considerSublevel, start, end);
  };
}
