/*
 * Fetches a terminal's logs through AdminService as promises and narrows lists that are already
 * loaded to the entries behind one part of a chart. Nothing is kept here: callers hand the loaded
 * logs back in, together with the flat list of periods. A period's number counts pairs in that
 * list, not places. Labels and filters both end in logsBetween, so they agree on which moments
 * belong to a range.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, firstValueFrom, map } from 'rxjs';
import { AdminService } from './admin.service';
import type { AdminActionLog, DeviceActionLog, MonitoringLog, TerminalRecord } from './terminal-records';

interface Logged {
  timestamp: string;
}
type Action = Logged & Pick<DeviceActionLog, 'action'>;
type Terminal = Pick<TerminalRecord, 'id'>;

/** The logs of a terminal, newest first, and the entries behind a bar or slice of their charts. */
@Injectable({ providedIn: 'root' })
export class TerminalLogService {
  private readonly adminService = inject(AdminService);

  getMonitoringLogs({ id }: Terminal): Promise<MonitoringLog[]> {
    return newestFirst(this.adminService.getDevicesMonitoringLogs(id));
  }

  getActionLogs({ id }: Terminal): Promise<DeviceActionLog[]> {
    return newestFirst(this.adminService.getDevicesActionsLogs(id));
  }

  getAdminLogs({ id }: Terminal): Promise<AdminActionLog[]> {
    return newestFirst(this.adminService.getDevicesAdminLogs(id));
  }

  /** The actions that occur between both moments, each once. */
  createDeviceActionLabels(start: Date, end: Date, logs: readonly DeviceActionLog[]): string[] {
    // Names stand in the order of their first entry in the logs, because a Set keeps the order of
    // insertion. A name's place is the dataset number that filterDataDeviceActionList looks up, so
    // the list has to reach it unchanged.
    return actionsBetween(start, end, logs);
  }

  createAdminActionLabels(start: Date, end: Date, logs: readonly AdminActionLog[]): string[] {
    return actionsBetween(start, end, logs);
  }

  filterDataMemoryList(period: number, periods: readonly Date[], logs: readonly MonitoringLog[]): MonitoringLog[] {
    return logsOfPeriod(period, periods, logs);
  }

  /** Only entries with requests. */
  filterDataQuerysList(period: number, periods: readonly Date[], logs: readonly MonitoringLog[]): MonitoringLog[] {
    return logsOfPeriod(period, periods, logs).filter(({ requestTotalSinceLastMonitoring }) => requestTotalSinceLastMonitoring > 0);
  }

  /** @param dataset the place of the action's name in `actions` */
  filterDataDeviceActionList(
    period: number,
    dataset: number,
    periods: readonly Date[],
    logs: readonly DeviceActionLog[],
    actions: readonly string[],
  ): DeviceActionLog[] {
    // A dataset beyond the list reads undefined, which equals no action, so the result is empty.
    return logsOfPeriod(period, periods, logs).filter(({ action }) => action === actions[dataset]);
  }

  filterDataAdminActionList(
    period: number,
    dataset: number,
    periods: readonly Date[],
    logs: readonly AdminActionLog[],
    actions: readonly string[],
  ): AdminActionLog[] {
    return logsOfPeriod(period, periods, logs).filter(({ action }) => action === actions[dataset]);
  }

  /** @param slice 0: what went well, 1: what failed */
  filterDataDeviceList(slice: number, start: Date, end: Date, logs: readonly DeviceActionLog[]): DeviceActionLog[] {
    // Slice 0 compares with true, every other number with false.
    return logsBetween(start, end, logs).filter(({ wasSuccessfull }) => wasSuccessfull === (slice === 0));
  }
}

/** Both moments belong to the range. */
export function logsBetween<T extends Logged>(start: Date, end: Date, logs: readonly T[]): T[] {
  return logs.filter(({ timestamp }) => {
    // A text that is no date gives NaN. Both comparisons then fail and the entry is left out.
    const time = Date.parse(timestamp);
    return time >= start.getTime() && time <= end.getTime();
  });
}

function logsOfPeriod<T extends Logged>(period: number, periods: readonly Date[], logs: readonly T[]): T[] {
  // Period 1 has its first instant at place 2 and its last at place 3.
  return logsBetween(periods[2 * period], periods[2 * period + 1], logs);
}

function actionsBetween(start: Date, end: Date, logs: readonly Action[]): string[] {
  return [...new Set(logsBetween(start, end, logs).map(({ action }) => action))];
}

function newestFirst<T extends Logged>(logs$: Observable<T[]>): Promise<T[]> {
  // Compares the texts, not moments: this is the order of time as long as all timestamps share one
  // format and offset.
  const byTime = (a: T, b: T) => (a.timestamp < b.timestamp ? 1 : a.timestamp > b.timestamp ? -1 : 0);
  // Sorts a copy, since sort changes its array in place. The promise rejects when the request
  // fails.
  return firstValueFrom(logs$.pipe(map((logs) => [...logs].sort(byTime))));
}
