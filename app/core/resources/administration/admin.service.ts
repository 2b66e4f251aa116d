/*
 * Connects the administration pages with two backends: terminals, their logs and commands go
 * through `AdminHttpService`, the logo and the click statistics through `CoreHttpService`. Answers
 * are reshaped on the way in, so that pages get dates, readable units and German action texts
 * instead of raw values. Requests about clicks share one way of writing times,
 * `getLocalISOString`, and must keep to it. Besides the requests, the service holds the start
 * board of the statistics and passes logo previews on to `LogoService`.
 */
import { Injectable, inject } from '@angular/core';
import { BehaviorSubject, type Observable, firstValueFrom, map } from 'rxjs';
import { mapToVoid } from '../../platform/cache/map-to-void';
import { AdminHttpService } from '../../platform/http/admin-http.service';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { adminActionTexts, deviceActionTexts } from './action-texts';
import { withoutLinkedPanels } from './click-records';
import { LogoService } from './logo.service';
import type {
  AdminActionLog,
  ClickFrequency,
  ClickRecord,
  DeviceActionLog,
  DeviceCommand,
  DeviceCommandRequest,
  MonitoringLog,
  TerminalRecord,
} from './terminal-records';
import { momentText, readMoment } from '../../../model/mappers/reading';

/**
 * A record as JSON carries it: the named field is text instead of a `Date`, the rest stays the
 * same.
 */
type Dated<T, Field extends keyof T> = Omit<T, Field> & { [Key in Field]: string };
/**
 * The last access may be missing, null or a placeholder date; `withDates` turns these into
 * undefined.
 */
type TerminalAnswer = Dated<TerminalRecord, 'registeredAt'> & { lastAccessAt?: string | null };

/** The terminals, their logs and remote commands; also the system's logo and the clicks on boards. */
@Injectable({ providedIn: 'root' })
export class AdminService {
  private readonly adminHttpService = inject(AdminHttpService);
  private readonly coreHttpService = inject(CoreHttpService);
  /**
   * This is the subject of `LogoService` itself, not a copy, so a value sent here reaches the bars
   * by way of that service.
   */
  private readonly customLogo = inject(LogoService).preview$;
  /**
   * Undefined until a board is chosen; afterwards a late subscriber still gets the last choice at
   * once.
   */
  private readonly statisticStartId = new BehaviorSubject<number | undefined>(undefined);

  getDevices(): Observable<TerminalRecord[]> {
    return this.adminHttpService.get<TerminalAnswer[]>('devices').pipe(map((terminals) => terminals.map(withDates)));
  }

  getDeviceCount(): Observable<number> {
    return this.adminHttpService.get('devices/count');
  }

  /** @param rootGridRedirectTimeOut seconds without input until the terminal returns to its root grid */
  updateTerminal(
    id: string,
    name: string,
    description: string,
    location: string,
    rootGridId: number,
    rootGridRedirectTimeOut: number,
  ): Observable<void> {
    const body = { name, description, location, rootGridId, rootGridRedirectTimeOut };
    return this.adminHttpService.putData(`devices/${id}`, body);
  }

  /** Fails with status 403 when the old PIN is wrong. */
  updatePin(oldPin: string, newPin: string, terminalId: string): Observable<void> {
    return this.adminHttpService.putData(`devices/${terminalId}/pin`, { oldPin, newPin });
  }

  checkDevicePin(terminalId: string, pin: string): Observable<boolean> {
    return this.adminHttpService.postData(`devices/${terminalId}/check-pin`, { pin });
  }

  updateAccess(terminalId: string, accessAllowed: boolean): Observable<void> {
    return this.adminHttpService.putData(`devices/${terminalId}/access`, { accessAllowed });
  }

  /**
   * Adds the readable size as a field of its own. `memoryUsed` stays in bytes, because the charts
   * calculate with it.
   */
  getDevicesMonitoringLogs(terminalId: string): Observable<MonitoringLog[]> {
    return this.adminHttpService
      .get<Omit<MonitoringLog, 'memoryCorrectUnit'>[]>(`devices/${terminalId}/monitorings`)
      .pipe(
        map((logs) =>
          logs.map((log) => ({ ...log, timestamp: momentText(log.timestamp), memoryCorrectUnit: this.findUnity(log.memoryUsed) })),
        ),
      );
  }

  /**
   * From here on `action` holds the German text, so whatever filters or counts these logs must
   * compare with the texts, not the codes. A code without a text passes through unchanged.
   */
  getDevicesActionsLogs(terminalId: string): Observable<DeviceActionLog[]> {
    return this.adminHttpService
      .get<DeviceActionLog[]>(`devices/${terminalId}/device-actions`)
      .pipe(
        map((logs) =>
          logs.map((log) => ({ ...log, timestamp: momentText(log.timestamp), action: deviceActionTexts.get(log.action) ?? log.action })),
        ),
      );
  }

  /**
   * Uses the table of staff actions, which differs from that of the terminals: "PinChanged", for
   * instance, has a text only here.
   */
  getDevicesAdminLogs(terminalId: string): Observable<AdminActionLog[]> {
    return this.adminHttpService
      .get<AdminActionLog[]>(`devices/${terminalId}/admin-actions`)
      .pipe(
        map((logs) =>
          logs.map((log) => ({ ...log, timestamp: momentText(log.timestamp), action: adminActionTexts.get(log.action) ?? log.action })),
        ),
      );
  }

  getDeviceCommands(terminalId: string): Observable<DeviceCommand[]> {
    return this.adminHttpService
      .get<Dated<DeviceCommand, 'created'>[]>(`devices/${terminalId}/commands`)
      .pipe(map((commands) => commands.map((command) => ({ ...command, created: readMoment(command.created) }))));
  }

  /** Gives the created command as it comes. */
  addDeviceCommands(terminalId: string, command: DeviceCommandRequest): Observable<Dated<DeviceCommand, 'created'>> {
    return this.adminHttpService.postData(`devices/${terminalId}/commands`, command);
  }

  revokeDeviceCommands(terminalId: string, commandId: string, authenticationPin: string): Observable<void> {
    return this.adminHttpService.patchData(`devices/${terminalId}/commands/${commandId}/revoke`, { authenticationPin });
  }

  /**
   * Only stores the choice. The logo on display changes by a preview or when `LogoService` asks
   * again.
   */
  setCustomLogoId(fileId: string): Observable<void> {
    return this.coreHttpService.putData('systemvariables/custom-logo', { fileId }).pipe(mapToVoid());
  }

  resetCustomLogoId(): Observable<void> {
    return this.coreHttpService.delete('systemvariables/custom-logo/reset').pipe(mapToVoid());
  }

  /** The panels of a board with their clicks; with sub-levels each panel stands once, and links to listed panels don't. */
  async getAllClicksStatics(gridId: number, includeSubLevels = false, start: Date, end: Date): Promise<ClickRecord[]> {
    const path = `statistics/clicks/${gridId}${this.clicksQuery(includeSubLevels, start, end)}`;
    // `firstValueFrom` subscribes at once, so the call itself sends the request, unlike the
    // methods here that return an observable and leave subscribing to the caller.
    const records = await firstValueFrom(this.coreHttpService.get<ClickRecord[]>(path));
    // Without sub-levels the records stay as they came, repeated panels and links included.
    return includeSubLevels ? withoutLinkedPanels(records) : records;
  }

  /** How many clicks fell on each hour, weekday, month and year. */
  getAllClicks(gridId: number, includeSubLevels = false, start: Date, end: Date): Promise<ClickFrequency[]> {
    const path = `statistics/clicks/frequency/${gridId}${this.clicksQuery(includeSubLevels, start, end)}`;
    return firstValueFrom(this.coreHttpService.get(path));
  }

  /** Forgets the clicks on one panel. */
  deleteClicks(panelId: number, start: Date, end: Date): Observable<void> {
    const range = `cutonDate=${this.getLocalISOString(start)}&cutoffDate=${this.getLocalISOString(end)}`;
    return this.coreHttpService.delete(`statistics/clicks/${panelId}?${range}`).pipe(mapToVoid());
  }

  /**
   * Both statistics need the same range in the same notation. The times can go into the address
   * unescaped, as they consist of digits, "-", ":", ".", "T" and "Z".
   */
  private clicksQuery(includeSubLevels: boolean, start: Date, end: Date): string {
    return `?includeSubLevels=${includeSubLevels}&startTime=${this.getLocalISOString(start)}&endTime=${this.getLocalISOString(end)}`;
  }

  /** Shows a logo that isn't saved yet all over the application. */
  overrideCustomLogo(url: string): void {
    this.customLogo.next(url);
  }

  /**
   * The bars then fall back to the standard logo, not to a stored one: `LogoService` puts "" in
   * place of the missing preview until it is refreshed.
   */
  clearCustomLogo(): void {
    this.customLogo.next(undefined);
  }

  /**
   * Carries the address of the preview, beginning with the current one, and undefined while there
   * is none. A saved logo doesn't appear here.
   */
  getCustomLogoId$(): Observable<string | undefined> {
    return this.customLogo.asObservable();
  }

  /** The board with which the statistics open. */
  overrideStatisticStartId(gridId: number): void {
    this.statisticStartId.next(gridId);
  }

  getStatisticStartId$(): Observable<number | undefined> {
    return this.statisticStartId.asObservable();
  }

  /** The local wall-clock time, written as if it were universal time: the statistics count in it. */
  getLocalISOString(date: Date): string {
    // `getTimezoneOffset` is negative east of Greenwich: at -120, 08:00Z moves forward to 10:00
    // and is written "10:00:00.000Z". The offset is that of the date itself, so summer and winter
    // time both come out right. The result no longer names the real instant and mustn't be read
    // back as one.
    return new Date(date.getTime() - date.getTimezoneOffset() * 60_000).toISOString();
  }

  /** A number of bytes for people to read. */
  findUnity(bytes: number | string): string {
    const units = ['B', 'kB', 'MB', 'GB', 'TB'];
    let size = Number(bytes);
    let divisions = 0;
    // Strictly greater, so 1000 remains "1000 B" while 1001 becomes 1.001 and is shown as "1 kB".
    while (size > 1000 && divisions < 6) {
      size /= 1000;
      divisions++;
    }
    // `toFixed` rounds to two places and `Number` drops idle zeros: 2.50 becomes 2.5. Five or more
    // divisions lead past "TB" and give "0 B".
    return divisions < units.length ? `${Number(size.toFixed(2))} ${units[divisions]}` : '0 B';
  }
}

function withDates(terminal: TerminalAnswer): TerminalRecord {
  const lastAccessAt = terminal.lastAccessAt ? readMoment(terminal.lastAccessAt) : undefined;
  // The spread has to come first, so that the converted dates replace the texts of the same name.
  return {
    ...terminal,
    registeredAt: readMoment(terminal.registeredAt),
    // The service writes "never" as a day of year 1.
    lastAccessAt: lastAccessAt && lastAccessAt.getFullYear() > 1 ? lastAccessAt : undefined,
  };
}
