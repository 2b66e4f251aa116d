/*
 * Opens, closes, finds and exports protocols. Requests go through the core HTTP service, except
 * for status changes, which take the way of unsent answers; records that come back are mapped to
 * task results. For an export the caller first gets the panel names for its logs and then hands
 * both over, together with the participants. Texts and colors come from shared helpers, so that
 * screen, table and PDF agree.
 */
import { DOCUMENT, Injectable, Injector, inject } from '@angular/core';
import dayjs from 'dayjs';
import { type Observable, catchError, forkJoin, map, of } from 'rxjs';
import { PanelService } from '../core/boards/panel.service';
import { mapToVoid } from '../core/platform/cache/map-to-void';
import { saveCsv } from '../core/media/files/csv';
import { CoreHttpService } from '../core/platform/http/core-http.service';
import { givenParams } from '../core/platform/http/given-params';
import { UnsentAnswers } from '../core/resources/unsent-answers';
import type { PanelLogRecord } from '../model/mappers/records/panel-log.record';
import { readEach } from '../model/mappers/reading';
import { fromTaskResultDto } from '../model/mappers/task-result.mapper';
import type { TaskResult } from '../model/tasks/task-result';
import { protocolRows } from './protocols/protocol-rows';
import { type Participant, colorForResult, nameOf, statusText } from './protocols/protocol-texts';
import { isMissing } from '../core/platform/http/is-missing';

/** The protocols ("Teilnehmerprotokoll") of what participants did on a panel's pages. */
@Injectable({ providedIn: 'root' })
export class PanelLogService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly unsentAnswers = inject(UnsentAnswers);
  private readonly document = inject(DOCUMENT);
  /**
   * Looks services up when they are needed; after an await, inject() would no longer work.
   */
  private readonly injector = inject(Injector);

  /** Opens a protocol for the user. */
  createLog(panelId: number): Observable<Pick<PanelLogRecord, 'id' | 'totalPoints'>> {
    // The id that comes back is what setStatus and getLogById need later.
    return this.coreHttpService.postData('panel-logs', { panelId });
  }

  /** It outlasts a reload, as answers do. */
  setStatus(id: number, status: 'started' | 'ended' | 'canceled'): Observable<void> {
    return this.unsentAnswers.put(`panel-logs/${id}/status`, id, { status }).pipe(mapToVoid());
  }

  setEndedStatus(id: number): Observable<void> {
    return this.setStatus(id, 'ended');
  }

  setCanceledStatus(id: number): Observable<void> {
    return this.setStatus(id, 'canceled');
  }

  getLogById(id: number): Observable<TaskResult> {
    return this.coreHttpService.get<PanelLogRecord>(`panel-logs/${id}`).pipe(map(fromTaskResultDto));
  }

  getLogs(search: LogSearch): Observable<TaskResult[]> {
    return this.coreHttpService
      .get<PanelLogRecord[]>('panel-logs', toParams(search))
      .pipe(map((records) => readEach(records, 'protocols', fromTaskResultDto)));
  }

  /**
   * Uses the same parameters as getLogs, so that the number fits the list.
   */
  getLogCount(search: LogSearch): Observable<number> {
    return this.coreHttpService.get('panel-logs/count', toParams(search));
  }

  /** For a result in percent: from red over yellow to green. */
  getColorForResult(result: number): string {
    return colorForResult(result);
  }

  statusToString(status: string): string | undefined {
    return statusText(status);
  }

  getParticipantName(participant: Participant): string {
    return nameOf(participant);
  }

  /** By panel id. Ends without a value when there are no protocols. */
  getPanelNamesFromPanelLogs(logs: readonly TaskResult[]): Observable<Map<number, string>> {
    // Each panel is asked for once: logs of the panels 7, 8 and 7 give the ids [7, 8]. The order
    // of this list matters, since the names found are matched to it by index below.
    const ids = [...new Set(logs.map(({ panelId }) => panelId))];
    // Errors are caught for each panel separately, as a single failure would otherwise end
    // forkJoin and lose all the names. A panel that is gone gets a name with its id; other
    // failures give undefined.
    const names = ids.map((id) =>
      this.injector
        .get(PanelService)
        .getById(id)
        .pipe(
          map(({ name }) => name),
          catchError((error: unknown) => of(isMissing(error) ? `Gelöschte Taste (${id})` : undefined)),
        ),
    );
    // Those that couldn't be asked for are left out, so that an export asks again.
    return forkJoin(names).pipe(
      map((found) => new Map(found.flatMap((name, index) => (name === undefined ? [] : [[ids[index], name] as const])))),
    );
  }

  exportLogsToCSV(
    logs: readonly TaskResult[],
    participants: readonly Participant[],
    panelNames: ReadonlyMap<number, string>,
    separator = ';',
  ): void {
    // The rows include the titles, and names that aren't in the map or the list are replaced by a
    // text for unknown ones.
    const rows = protocolRows(logs, { participants, panelNames });
    saveCsv(this.document, 'Protokolle.csv', rows, { separator, quoteAll: false });
  }

  /** Fails after its progress has told people why. */
  async exportLogsToPDF(
    logs: readonly TaskResult[],
    participants: readonly Participant[],
    panelNames: ReadonlyMap<number, string>,
    detailed: boolean,
  ): Promise<void> {
    // Loaded only when somebody exports, so that the PDF code doesn't burden the pages. If loading
    // itself fails, the promise rejects before any progress was shown.
    const { ProtocolPdfExport } = await import('./protocols/protocol-pdf-export');
    await this.injector.get(ProtocolPdfExport).save(logs, { participants, panelNames }, detailed);
  }
}

/** What is given narrows or orders the answer. */
export interface LogSearch {
  /** Ids. */
  groups?: readonly string[];
  /** Ids. */
  users?: readonly string[];
  userType?: string;
  /** From 1. */
  page?: number;
  pageSize?: number;
  orderBy?: string;
  orderDirection?: string;
  /**
   * Read as local time when it is sent.
   */
  startTime?: Date;
  endTime?: Date;
}

/**
 * Both times are replaced by their text after the spread; all other fields are passed on as they
 * are.
 */
function toParams({ startTime, endTime, ...search }: LogSearch) {
  return givenParams({ ...search, startTime: toLocalTime(startTime), endTime: toLocalTime(endTime) });
}

/** The service takes the wall clock's time, without a zone. */
function toLocalTime(date: Date | undefined): string | undefined {
  // Midnight on 5 March 2024 becomes "2024-03-05T00:00:00.000". With toISOString it would be 23:00
  // of the day before in a zone one hour ahead of UTC, and the search would begin too early. A
  // missing date stays undefined.
  return date && dayjs(date).format('YYYY-MM-DDTHH:mm:ss.SSS');
}
