import { readdirSync, rmSync, statSync } from 'node:fs';
import { join } from 'node:path';
import type { CalendarViewRecord } from '../../app/model/mappers/records/calendar.record';
import { newPanelSettings, type StoredPanel } from '../boards/boards';
import type { StoredClicks } from '../boards/clicks';
import { localOffset } from '../calendars/recurrence';
import type { StoredProgress } from '../learning/learning-progress';
import { forgetAssignments } from '../people/people';
import { terminalViewer } from '../people/terminal';
import { hoursLater } from '../routes/lists';
import type { Store } from './store';

/**
 * What turns the records of older data folders into those that the code expects today, the oldest first. A folder takes
 * what it lacks when it is next opened. Whoever changes the shape of stored records adds a function at the end; the
 * others stay as they are.
 */
export const upgrades: ((store: Store) => void)[] = [
  removeEmptyFiles,
  renameHistoryField,
  completePanels,
  countViewedPercent,
  forgetAssignments,
  noteWhereTouchesLed,
  nameTerminals,
  keepListTimesLocally,
  separateCalendarViews,
];

/** A full disk left them behind. Speech and small pictures are made anew when their file is missing. */
function removeEmptyFiles({ filesFolder }: Store): void {
  for (const name of readdirSync(filesFolder)) {
    const path = join(filesFolder, name);
    if (statSync(path).size === 0) rmSync(path, { force: true, recursive: true });
  }
}

function renameHistoryField(store: Store): void {
  const entries = store.records<{ id: number; panelid?: number; panelId?: number }>('panel history');
  for (const { panelid, ...entry } of entries.all()) if (panelid) entries.put({ ...entry, panelId: panelid });
}

/** Broken packages were taken as they came, and lists of panels failed because of them. */
function completePanels(store: Store): void {
  const panels = store.records<StoredPanel>('panels');
  const complete = { name: '', panelContentDescriptors: [], settings: newPanelSettings, hasPageContent: false };
  for (const panel of panels.all()) if (typeof panel.name !== 'string') panels.put({ ...complete, ...panel, name: '' });
}

/** What somebody had seen was worked out anew from the number of pages. */
function countViewedPercent(store: Store): void {
  const progresses = store.records<StoredProgress & { pageCount?: number }>('learning progress');
  for (const { pageCount, ...progress } of progresses.all())
    if (pageCount !== undefined)
      progresses.put({ ...progress, viewedPercent: pageCount && Math.min(100, Math.round((100 * progress.pages.length) / pageCount)) });
}

/** As far as anybody knows, they have always led where the panel links to now. */
function noteWhereTouchesLed(store: Store): void {
  const panels = store.records<StoredPanel>('panels');
  const clicks = store.records<StoredClicks>('clicks');
  for (const each of clicks.all()) {
    const linkedPanelId = panels.get(each.panelId)?.linkedPanelId;
    if (linkedPanelId) clicks.put({ ...each, linkedPanelId });
  }
}

/** Answers from terminals were told as those of viewers. */
function nameTerminals(store: Store): void {
  const answers = store.records<{ id: number; personId: string; role: string }>('survey answers');
  for (const answer of answers.where('personId', terminalViewer.id)) answers.put({ ...answer, role: 'Terminal' });
}

/** Their times were stored as universal time, and are meant as they were shown. */
function keepListTimesLocally(store: Store): void {
  // Folders from then on have them right.
  const { filledAt = '' } = store.records<{ id: string; filledAt?: string }>('facts').get('world') ?? {};
  if (filledAt > '2027-01-01T20:13') return;
  const lists = store.records<{ id: number; cronExpression?: string }>('lists');
  for (const list of lists.all())
    if (list.cronExpression) lists.put({ ...list, cronExpression: hoursLater(list.cronExpression, localOffset(Date.now())) });
}

/** Copied panels shared that of the original: whoever removed or changed it did so for both. */
function separateCalendarViews(store: Store): void {
  const views = store.records<CalendarViewRecord>('calendar views');
  const taken = new Set<number>();
  for (const panels of [store.records<StoredPanel>('panels'), store.records<StoredPanel>('deleted panels')])
    for (const panel of panels.all()) {
      const view = panel.calendarViewId ? views.get(panel.calendarViewId) : undefined;
      if (view && taken.has(view.id)) panels.put({ ...panel, calendarViewId: views.put({ ...view, id: views.nextId() }).id });
      else if (view) taken.add(view.id);
    }
}
