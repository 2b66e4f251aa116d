import { readdirSync, rmSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { newPanelSettings, type StoredPanel } from '../boards/boards';
import type { StoredClicks } from '../boards/clicks';
import type { StoredProgress } from '../learning/learning-progress';
import { forgetAssignments } from '../people/people';
import { terminalViewer } from '../people/terminal';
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
