/*
 * Loads the history of a panel, puts each entry into words and a colour, and undoes an entry on
 * request. Title, colour and reversibility all rest on the same lookup of the sub-menu change, so
 * they agree about what an entry means. Restoring goes through the server and then drops the
 * cached panel.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, map, tap } from 'rxjs';
import { EditHistoryChange, EditHistoryEntry } from '../../model/board/edit-history-entry';
import type { Panel } from '../../model/board/panel';
import { PersonName } from '../../model/board/person-name';
import { readMoment } from '../../model/mappers/reading';
import { ActionReversibility } from '../../model/options/action-reversibility';
import { mapToVoid } from '../platform/cache/map-to-void';
import { CoreHttpService } from '../platform/http/core-http.service';
import { NavigationService } from '../navigation/navigation.service';
import { PanelService } from './panel.service';

/**
 * An entry as the server sends it, with the time still as text; toEntry turns it into the model.
 */
interface HistoryRecord {
  id: number;
  timestamp: string;
  user: { firstName: string; lastName: string };
  panelId: number;
  httpMethod: string;
  action: string;
  changes: { id: number; field: string; oldValue: string | null; newValue: string | null }[];
}

/**
 * The spec compares these colours as exact strings, so even a changed space makes it fail.
 */
const CREATED = 'rgba(0,255,0,0.5)';
const CHANGED = 'rgba(255,255,0, 0.5)';
const DELETED = 'rgba(255,0,0,0.5)';

/** What was done to a panel, by whom and when. */
@Injectable({ providedIn: 'root' })
export class EditingHistoryService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly navigationService = inject(NavigationService);
  private readonly panelService = inject(PanelService);

  openEditingHistory(panelId: number): Promise<boolean> {
    return this.navigationService.navigateToEditingHistory(panelId);
  }

  /**
   * Entries keep the order in which the server lists them.
   */
  getPanelHistory(panelId: number): Observable<EditHistoryEntry[]> {
    return this.coreHttpService.getBasic<HistoryRecord[]>(`history/panel/${panelId}`).pipe(map((answer) => answer.map(toEntry)));
  }

  createTitle(entry: EditHistoryEntry): string {
    return describe(entry).title;
  }

  calculateColor(entry: EditHistoryEntry): string {
    return describe(entry).color;
  }

  /** Only a deleted sub-menu can be brought back, and only while the panel has no other. */
  canRestore(entry: EditHistoryEntry, panel: Panel): ActionReversibility {
    const change = subMenuChange(entry);
    // An entry from 4 to 5 fails here because a new value is present; one from 4 to nothing
    // passes, and then the panel decides.
    if (!change?.oldValue || change.newValue) return ActionReversibility.Irreversable;
    return panel.navigationGridId ? ActionReversibility.DisabledInCurrentState : ActionReversibility.Reversable;
  }

  /**
   * The entry's id alone tells the server what to undo. The cache is cleared only once an answer
   * arrives, so a failed request leaves the cached panel as it was.
   */
  restoreChange(entry: EditHistoryEntry, panelId: number): Observable<void> {
    return this.coreHttpService.postWithBasicResponse(`history/${entry.id}`).pipe(
      tap(() => this.panelService.invalidateCacheForPanel(panelId)),
      mapToVoid(),
    );
  }
}

/**
 * The order of the checks matters. With 4 and 5 both set, the entry is a change; if the single
 * values were tested first, it would count as created. For sub-menus the values decide and the
 * HTTP method plays no part.
 */
function describe(entry: EditHistoryEntry): { title: string; color: string } {
  const { action, httpMethod } = entry;
  // The empty object lets entries without a sub-menu change pass through with both values
  // undefined, on to the checks of action and method.
  const { oldValue, newValue } = subMenuChange(entry) ?? {};
  if (oldValue && newValue) return { title: 'Untermenü geändert', color: CHANGED };
  if (newValue) return { title: 'Untermenü erstellt', color: CREATED };
  if (oldValue) return { title: 'Untermenü gelöscht', color: DELETED };
  if (action === 'panels' && httpMethod === 'POST') return { title: 'Taste erstellt', color: CREATED };
  // Unlike its neighbours, this action counts with any method.
  if (action === 'settings') return { title: 'Tasteneinstellungen angepasst', color: CHANGED };
  if (action === 'name' && httpMethod === 'PUT') return { title: 'Tastenname geändert', color: CHANGED };
  if (action === 'parentgrid' && httpMethod === 'PUT') return { title: 'Taste in andere Ebene verschoben', color: CHANGED };
  if (action === 'position' && httpMethod === 'PUT') return { title: 'Taste verschoben', color: CHANGED };
  // Whatever has no wording of its own shows its raw method and action, such as "DELETE: panels".
  return { title: `${httpMethod}: ${action}`, color: 'transparent' };
}

/**
 * Both conditions are needed: the action must be 'navigationgrid' and a change must name the
 * field. If several do, the first one counts.
 */
function subMenuChange({ action, changes }: EditHistoryEntry): EditHistoryChange | undefined {
  return action === 'navigationgrid' ? changes.find(({ field }) => field === 'NavigationGridId') : undefined;
}

function toEntry(record: HistoryRecord): EditHistoryEntry {
  return new EditHistoryEntry(
    record.id,
    readMoment(record.timestamp),
    new PersonName(record.user.firstName, record.user.lastName),
    record.panelId,
    record.httpMethod,
    record.action,
    record.changes.map(({ id, field, oldValue, newValue }) => new EditHistoryChange(id, field, oldValue, newValue)),
  );
}
