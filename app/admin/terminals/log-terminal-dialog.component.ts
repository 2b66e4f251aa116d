/*
 * Loads three logs of one terminal independently and presents them over a chosen range of days.
 * The range is divided into periods with labels, and the charts are computed from these and the
 * logs, so a new date or an arriving log updates them. A touched chart part goes the other way:
 * its index is resolved against the same range and entries, and the result is put into the list
 * signal for that log. A log that is still loading or has failed counts as empty for the charts.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  DOCUMENT,
  type ResourceRef,
  type WritableSignal,
  computed,
  inject,
  resource,
  signal,
} from '@angular/core';
import dayjs from 'dayjs';
import { Button } from 'primeng/button';
import { Tab, TabList, TabPanel, TabPanels, Tabs } from 'primeng/tabs';
import { injectDialog } from '../../core/dialogs/dialogs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { TerminalLogChartsService, actionPalette, chartTextColors } from '../../core/resources/administration/terminal-log-charts.service';
import { TerminalLogDateService } from '../../core/resources/administration/terminal-log-date.service';
import { TerminalLogService } from '../../core/resources/administration/terminal-log.service';
import type { AdminActionLog, DeviceActionLog, MonitoringLog, TerminalRecord } from '../../core/resources/administration/terminal-records';
import { ChartComponent, type ChartPick } from '../../staff-kit/chart/chart.component';
import { PeriodPickerComponent } from '../../staff-kit/period-picker/period-picker.component';
import { staffTable } from '../../staff-kit/table/staff-table';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { LogTimePipe } from './log-time.pipe';

/** What a terminal did, how it fared, and what staff did with it: as tables, and as charts of some days. */
@Component({
  selector: 'frontend-log-terminal-dialog',
  imports: [
    Button,
    ChartComponent,
    DialogFrameComponent,
    LogTimePipe,
    NgTemplateOutlet,
    PeriodPickerComponent,
    Tab,
    TabList,
    TabPanel,
    TabPanels,
    Tabs,
    ...staffTable,
  ],
  templateUrl: './log-terminal-dialog.component.html',
  styleUrl: './log-terminal-dialog.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LogTerminalDialogComponent {
  private readonly logs = inject(TerminalLogService);
  private readonly dates = inject(TerminalLogDateService);
  private readonly charts = inject(TerminalLogChartsService);
  private readonly toastService = inject(ToastService);
  protected readonly dialog = injectDialog<TerminalRecord>('No terminal was given to read the logs of');

  /**
   * Opened on the 10th at 15:00, the range runs from the 3rd at 00:00 to the end of the 10th,
   * which touches eight calendar days.
   */
  protected readonly dateStart = signal(dayjs().subtract(7, 'day').startOf('day').toDate());
  protected readonly dateEnd = signal(dayjs().endOf('day').toDate());

  protected readonly failure = 'Das Protokoll konnte nicht geladen werden.';
  /** The newest first. */
  protected readonly monitoringLogs = this.load('Die Monitoringdaten', (terminal) => this.logs.getMonitoringLogs(terminal));
  protected readonly actionLogs = this.load('Die Geräteaktionen', (terminal) => this.logs.getActionLogs(terminal));
  protected readonly adminLogs = this.load('Die Adminlogs', (terminal) => this.logs.getAdminLogs(terminal));

  /** The entries behind a part of a chart that was touched; absent: the table shows the whole log. */
  protected readonly monitoringList = signal<readonly MonitoringLog[] | undefined>(undefined);
  /**
   * Both charts of the device actions write here, so the one touched last decides what is listed.
   */
  protected readonly actionList = signal<readonly DeviceActionLog[] | undefined>(undefined);
  protected readonly adminList = signal<readonly AdminActionLog[] | undefined>(undefined);

  private readonly theme = getComputedStyle(inject(DOCUMENT).documentElement);
  /**
   * Worked out once when the dialog is built, then handed to the option generators by position. It
   * must stand above them, as they read it while the fields are being initialised.
   */
  private readonly colors = chartTextColors(this.theme);
  protected readonly barOptions = this.charts.generateBarOptions(...this.colors, true);
  protected readonly stackedOptions = this.charts.generateStackedBarOptions(...this.colors);
  protected readonly doughnutOptions = this.charts.generateDoughnutOptions(this.colors[0]);

  /**
   * The periods shared by the labels, the charts and the methods that resolve a touched part. An
   * index only has a meaning together with the periods the chart was drawn from, so these must not
   * be worked out differently in one place.
   */
  private readonly arrayTime = computed(() => this.dates.determineTimePeriods(this.dateStart(), this.dateEnd()));
  private readonly labels = computed(() => this.dates.createLabelsForTimePeriod(this.arrayTime()));
  /**
   * Used by the chart and again by showDeviceActions. Both need the same list, because
   * datasetIndex is resolved with it.
   */
  private readonly deviceActions = computed(() =>
    this.logs.createDeviceActionLabels(this.dateStart(), this.dateEnd(), entriesOf(this.actionLogs)),
  );
  private readonly adminActions = computed(() =>
    this.logs.createAdminActionLabels(this.dateStart(), this.dateEnd(), entriesOf(this.adminLogs)),
  );

  /**
   * Computed with an empty log at first and again as soon as the entries arrive, since entriesOf
   * reads the resource's signals.
   */
  protected readonly memoryChart = computed(() =>
    this.charts.generateMonitoringMemoryChartsValue(this.arrayTime(), this.labels(), this.theme, entriesOf(this.monitoringLogs)),
  );
  protected readonly queriesChart = computed(() =>
    this.charts.generateMonitoringQueriesChartsValue(this.arrayTime(), this.labels(), this.theme, entriesOf(this.monitoringLogs)),
  );
  protected readonly deviceActionChart = computed(() =>
    this.charts.generateDeviceActionChartsValue(
      this.arrayTime(),
      actionPalette,
      this.theme,
      this.deviceActions(),
      entriesOf(this.actionLogs),
      this.labels(),
    ),
  );
  /**
   * Takes the two dates instead of periods and labels, which is why showSuccess passes the dates
   * along, too.
   */
  protected readonly successChart = computed(() =>
    this.charts.generateDeviceChartsValue(this.theme, entriesOf(this.actionLogs), this.dateStart(), this.dateEnd()),
  );
  protected readonly adminActionChart = computed(() =>
    this.charts.generateAdminActionChartData(
      this.arrayTime(),
      actionPalette,
      this.theme,
      this.adminActions(),
      entriesOf(this.adminLogs),
      this.labels(),
    ),
  );

  /** An emptied field shows its last day again: without one there is no range. */
  protected choose(date: WritableSignal<Date>, chosen: Date | undefined): void {
    // A signal compares objects by identity. If the field held 3 May and is emptied, returning
    // last itself would count as no change, and the field would not be told to show it again. A
    // new Date with the same time makes the signal notify.
    date.update((last) => chosen ?? new Date(last));
  }

  protected showMemory({ index }: ChartPick): void {
    this.monitoringList.set(this.logs.filterDataMemoryList(index, this.arrayTime(), entriesOf(this.monitoringLogs)));
  }

  protected showQueries({ index }: ChartPick): void {
    // Fills the same list as showMemory, since both charts are drawn from the monitoring log; a
    // later pick replaces the earlier one.
    this.monitoringList.set(this.logs.filterDataQuerysList(index, this.arrayTime(), entriesOf(this.monitoringLogs)));
  }

  protected showDeviceActions({ index, datasetIndex }: ChartPick): void {
    // Both come from the signals that the chart itself reads, so the indexes are resolved against
    // the data on the screen.
    const [entries, actions] = [entriesOf(this.actionLogs), this.deviceActions()];
    this.actionList.set(this.logs.filterDataDeviceActionList(index, datasetIndex, this.arrayTime(), entries, actions));
  }

  protected showSuccess({ index }: ChartPick): void {
    this.actionList.set(this.logs.filterDataDeviceList(index, this.dateStart(), this.dateEnd(), entriesOf(this.actionLogs)));
  }

  protected showAdminActions({ index, datasetIndex }: ChartPick): void {
    const [entries, actions] = [entriesOf(this.adminLogs), this.adminActions()];
    // Has a list of its own, so a pick here leaves the device actions and the monitoring entries
    // as they are.
    this.adminList.set(this.logs.filterDataAdminActionList(index, datasetIndex, this.arrayTime(), entries, actions));
  }

  /** Each by itself: one that fails says so, and the others are there all the same. */
  private load<T>(name: string, read: (terminal: TerminalRecord) => Promise<readonly T[]>): ResourceRef<readonly T[] | undefined> {
    // There are no params, so a new date doesn't load the log again: the dates only choose among
    // entries that are already here.
    return resource({
      loader: () =>
        read(this.dialog.data).catch((error: unknown) => {
          // The name starts a sentence with a plural verb, so callers pass a plural with its
          // article, such as 'Die Adminlogs'. The error is thrown again afterwards; otherwise the
          // resource would count as resolved, with undefined as its value.
          showFailure(this.toastService, `${name} konnten nicht geladen werden.`, error);
          throw error;
        }),
    });
  }
}

function entriesOf<T>(log: ResourceRef<readonly T[] | undefined>): readonly T[] {
  // Reading value() of a resource that has failed throws, so hasValue has to be asked first.
  // Without it, one failed log would break each chart computed from it.
  return log.hasValue() ? log.value() : [];
}
