/*
 * Exports protocols as CSV or PDF and makes certificates from them. Protocols chosen one by one
 * are taken all or none, while those found by a search are cut down to the evaluated ones, with a
 * warning. Before a file is made, allPanelNames completes the panel names; logs, participants and
 * names then go to the service that does the work. Nothing is kept between calls: what is already
 * known comes in with ExportNames.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, catchError, defaultIfEmpty, defer, firstValueFrom, map, of } from 'rxjs';
import { PanelService } from '../../core/boards/panel.service';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { CertificationService } from '../../core/resources/learning-paths/certification.service';
import type { TaskResult } from '../../model/tasks/task-result';
import type { UserDetails } from '../../model/users/user-details';
import { PanelLogService } from '../../page/panel-log.service';
import { isEvaluated } from './log-evaluation';
import { LongWork } from '../../core/dialogs/long-work';

export type ExportKind = 'CSV' | 'PDF';

/** Whose protocols go out, with the panels' names as far as they are known. */
export interface ExportNames {
  participants: readonly UserDetails[];
  panelNames: ReadonlyMap<number, string>;
}

const notEvaluated = 'Es wurden noch nicht alle Aufgaben ausgewert';

/** Turns protocols into files. What isn't evaluated yet stays here: its result would be wrong. */
@Injectable({ providedIn: 'root' })
export class PanelLogExport {
  private readonly panelLogService = inject(PanelLogService);
  private readonly panelService = inject(PanelService);
  private readonly certificationService = inject(CertificationService);
  private readonly toast = inject(ToastService);
  private readonly longWork = inject(LongWork);

  /**
   * One unevaluated protocol stops the whole export: of five chosen with one open, nothing goes
   * out and an error toast appears. An empty list is not refused, because every() is true for it.
   */
  async exportChosen(logs: readonly TaskResult[], kind: ExportKind, names: ExportNames): Promise<void> {
    if (this.refuse(logs)) return;
    await this.export(logs, kind, names);
  }

  /** For a search whose finds nobody has looked at: leaves out what can't be exported, and says so. */
  async exportFound(logs: readonly TaskResult[], kind: ExportKind, names: ExportNames): Promise<void> {
    const evaluated = logs.filter(isEvaluated);
    // Seven found with five evaluated gives 2: the warning speaks of 2 Protokolle, and the five
    // are exported all the same.
    const left = logs.length - evaluated.length;
    if (left > 0) {
      this.toast.warn(
        'Teilexport',
        `${left} ${left === 1 ? 'Protokoll' : 'Protokolle'} nicht exportiert, da noch nicht alle Aufgaben ausgewertet wurden`,
        20_000,
      );
    }
    if (evaluated.length) await this.export(evaluated, kind, names);
  }

  async createCertificates(logs: readonly TaskResult[], names: ExportNames): Promise<void> {
    if (this.refuse(logs)) return;
    const template = await firstValueFrom(this.certificationService.selectTemplate());
    // No template can mean that nothing was picked or that there is nothing to pick from, so the
    // list of templates decides which hint is shown. Either way no certificate is made.
    if (!template) {
      const { length } = await firstValueFrom(this.certificationService.getTemplatesLazy());
      if (length) this.toast.info('Auswahl abgebrochen', 'Es wurde keine Vorlage ausgewählt');
      else this.toast.info('Noch keine Vorlage', 'Hochladen lässt sie sich in der Systemeinstellung unter „Lernsystem“.', 10_000);
      return;
    }
    const panelNames = await this.allPanelNames(logs, names);
    const certificates = this.certificationService.createCertifications(logs, names.participants, panelNames, template);
    const isDone = await firstValueFrom(this.longWork.during(certificates));
    if (isDone) this.toast.success('Bescheinigungen erstellt', 'Die Bescheinigungen wurden erfolgreich erstellt');
  }

  private refuse(logs: readonly TaskResult[]): boolean {
    if (logs.every(isEvaluated)) return false;
    this.toast.error(logs.length === 1 ? 'Protokoll unvollständig' : 'Protokolle unvollständig', notEvaluated);
    return true;
  }

  private async export(logs: readonly TaskResult[], kind: ExportKind, names: ExportNames): Promise<void> {
    const panelNames = await this.allPanelNames(logs, names);
    if (kind === 'CSV') return this.panelLogService.exportLogsToCSV(logs, names.participants, panelNames);
    // defer holds the PDF work back until the stream is subscribed to, so it doesn't begin before
    // longWork has been given it.
    const pdf = defer(() => this.panelLogService.exportLogsToPDF(logs, names.participants, panelNames, false));
    await firstValueFrom(this.longWork.during(pdf));
  }

  private async allPanelNames(logs: readonly TaskResult[], { panelNames }: ExportNames): Promise<ReadonlyMap<number, string>> {
    const unnamed = logs.filter(({ panelId }) => !panelNames.has(panelId));
    // Later entries win in a Map, so a name from deletedNamesOf replaces one that was known or
    // that namesOf found for the same id. With panel 7 known and protocols of panels 7 and 9,
    // namesOf is asked about 9 alone, deletedNamesOf about both.
    return new Map([...panelNames, ...(await this.namesOf(unnamed)), ...(await this.deletedNamesOf(logs))]);
  }

  /** The list says that a panel is deleted. Nobody gets a certificate for that: its name still lies in the recycle bin. */
  private deletedNamesOf(logs: readonly TaskResult[]): Promise<[id: number, name: string][]> {
    // Several protocols can belong to one panel; the Set keeps each id once.
    const ids = [...new Set(logs.map(({ panelId }) => panelId))];
    const names$ = this.panelService.get({ ids }, true).pipe(
      map((panels) => panels.map(({ id, name }): [number, string] => [id, name])),
      catchError(() => of([])), // logged with the request
    );
    return firstValueFrom(names$);
  }

  private namesOf(logs: readonly TaskResult[]): Promise<ReadonlyMap<number, string>> {
    const names: Observable<ReadonlyMap<number, string>> = this.panelLogService.getPanelNamesFromPanelLogs(logs);
    // firstValueFrom rejects when a stream ends without a value. The empty map lets the export go
    // on with the names from the other sources.
    return firstValueFrom(names.pipe(defaultIfEmpty(new Map<number, string>())));
  }
}
