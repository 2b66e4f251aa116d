/*
 * Runs the date, log and chart services together on small logs with known days. Ranges become
 * periods, periods become labels or chart values, and the filters must then find the entries that
 * a bar or slice has counted. Only HTTP is replaced; the logs are built here and handed in
 * directly.
 */
import { TestBed } from '@angular/core/testing';
import { provideHttp } from '../../../testing/provide-http';
import { actionPalette, TerminalLogChartsService } from './terminal-log-charts.service';
import { TerminalLogDateService } from './terminal-log-date.service';
import { TerminalLogService } from './terminal-log.service';
import type { DeviceActionLog, MonitoringLog } from './terminal-records';

/** Whole days, as people choose them. */
const range = (first: string, last: string): [Date, Date] => [new Date(`${first}T00:00:00`), new Date(`${last}T23:59:59`)];
/**
 * Answers with the name of the property asked for, so the charts need no stylesheet.
 */
const theme = { getPropertyValue: (name: string) => name };

function monitoring(day: string, memoryUsed: number | string, requestTotalSinceLastMonitoring = 0): MonitoringLog {
  // Noon in local time keeps an entry well inside its day, also after the conversion to UTC.
  const timestamp = new Date(`${day}T12:00:00`).toISOString();
  return { id: day, timestamp, startedAt: '', lastRequest: '', memoryUsed, memoryCorrectUnit: '', requestTotalSinceLastMonitoring };
}

function actionLog(day: string, action: string, wasSuccessfull = true): DeviceActionLog {
  return { id: day + action, timestamp: new Date(`${day}T12:00:00`).toISOString(), action, wasSuccessfull };
}

describe('The logs of a terminal', () => {
  beforeEach(() => {
    // Has to come before any date is made, as the ranges and the borders of the periods are read
    // in local time.
    vi.stubEnv('TZ', 'Europe/Berlin'); // it changes its clocks
    TestBed.configureTestingModule({ providers: provideHttp() });
  });
  afterEach(() => vi.unstubAllEnvs());

  // Several cases sit on the limits between units: 12 days are still days, 13 become weeks; 65
  // days are still weeks, 66 become months. From January to the next January are 12 months by the
  // calendar, hence years.
  it.each([
    ['2024-01-05', '2024-01-05', ['5. Jan.']],
    ['2024-03-30', '2024-04-01', ['30. März', '31. März', '1. Apr.']], // the clocks change on the 31st
    ['2024-10-26', '2024-10-28', ['26. Okt.', '27. Okt.', '28. Okt.']],
    ['2024-01-31', '2024-02-11', 12],
    ['2024-01-31', '2024-02-12', ['KW 5', 'KW 6', 'KW 7']],
    ['2020-12-30', '2021-01-12', ['KW 53', 'KW 1', 'KW 2']],
    ['2024-01-03', '2024-03-07', 10],
    ['2024-01-31', '2024-04-05', ['Jan. 24', 'Feb. 24', 'März 24', 'Apr. 24']],
    ['2024-01-15', '2025-01-14', ['2024', '2025']],
  ])('are shown from %s to %s in whole days, weeks, months or years', (first, last, expected) => {
    const dates = TestBed.inject(TerminalLogDateService);
    const labels = dates.createLabelsForTimePeriod(dates.determineTimePeriods(...range(first, last)));
    expect(typeof expected === 'number' ? labels.length : labels).toEqual(expected);
  });

  it('say how much memory and how many requests each period had', () => {
    const charts = TestBed.inject(TerminalLogChartsService);
    const periods = TestBed.inject(TerminalLogDateService).determineTimePeriods(...range('2024-12-31', '2025-01-02'));
    // On 31 December 2000000 and 1e6 bytes average 1.5 MB, though one of them is text. The 950
    // bytes of 2 January are too few to show in MB. Requests are added up instead: 4 + 5 = 9.
    const logs = [monitoring('2025-01-02', 950, 3), monitoring('2024-12-31', '2000000', 4), monitoring('2024-12-31', 1e6, 5)];
    const memory = charts.generateMonitoringMemoryChartsValue(periods, [], theme, logs).datasets[0];
    expect(memory).toMatchObject({ label: 'durchschnittlich genutzter Speicher in MB', data: [1.5, 0, 0] });
    expect(charts.generateMonitoringQueriesChartsValue(periods, [], theme, logs).datasets[0].data).toEqual([9, 0, 3]);
    expect(charts.findUnitTranscription(charts.calcPotency([950]))).toBe('B');
  });

  it('lead from each part of a chart to the entries that it counts', () => {
    const charts = TestBed.inject(TerminalLogChartsService);
    const logService = TestBed.inject(TerminalLogService);
    const days = range('2024-05-01', '2024-05-03');
    const periods = TestBed.inject(TerminalLogDateService).determineTimePeriods(...days);
    const names = ['a', 'b', 'c', 'd', 'e', 'f', 'g', 'h'];
    // One entry lies after the range and must not be counted anywhere. The last is the only
    // failure and repeats the name h on another day.
    const logs = [
      actionLog('2024-05-09', 'later'),
      ...names.map((name) => actionLog('2024-05-02', name)),
      actionLog('2024-05-01', 'h', false),
    ];

    const actions = logService.createDeviceActionLabels(...days, logs);
    expect(actions).toEqual(names);
    const { datasets } = charts.generateDeviceActionChartsValue(periods, actionPalette, theme, actions, logs, []);
    // The eighth action takes the colour of the first again. It occurred once on each of the first
    // two days, whether it succeeded or not.
    expect(datasets[7]).toMatchObject({ label: 'h', data: [1, 1, 0], backgroundColor: datasets[0].backgroundColor });
    expect(logService.filterDataDeviceActionList(0, 7, periods, logs, actions)).toEqual([logs.at(-1)]);

    // Eight entries went well and one failed; slice 1 must then lead to that one.
    expect(charts.generateDeviceChartsValue(theme, logs, ...days).datasets[0].data).toEqual([8, 1]);
    expect(logService.filterDataDeviceList(1, ...days, logs)).toEqual([logs.at(-1)]);
  });
});
