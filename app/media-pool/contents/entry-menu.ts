/*
 * Builds the context menu for the selected entries and names key presses the way its items do, so
 * that one list can serve both mouse and keyboard. The items keep hold of the entries they were
 * made for and leave the work to the pool actions.
 */
import type { MenuItem } from 'primeng/api';
import type { MediaPoolEntry } from '../../model/media-pool/media-pool-entry';
import { nounFor } from './entry-texts';
import type { PoolActions } from './pool-actions';

/** `shortcut`: the keys that do the same, as `shortcutOf` writes them. */
export type EntryMenuItem = MenuItem & { command: () => void; shortcut?: string };

/** What can be done with the selected entries; nothing with deleted and other ones together. */
export function menuFor(entries: readonly MediaPoolEntry[], actions: PoolActions): EntryMenuItem[] {
  const [first, ...others] = entries;
  // With nothing selected there is no first entry, and the menu is empty, too.
  if (!first || others.some(({ isDeleted }) => isDeleted !== first.isDeleted)) return [];
  const noun = nounFor(entries);
  const icon = 'custom-icon-delete';
  if (first.isDeleted) {
    return [
      { label: `${noun} wiederherstellen`, icon: 'custom-icon-restore-from-trash', command: () => actions.restoreItems(entries) },
      { label: `${noun} permanent löschen`, icon, shortcut: 'Delete', command: () => actions.deleteItems(entries, true) },
    ];
  }
  const copy = () => actions.putIntoClipboard(entries, 'copy');
  const cut = () => actions.putIntoClipboard(entries, 'move');
  const rename = { label: 'Umbenennen', icon: 'custom-icon-edit', shortcut: 'F2', command: () => actions.rename(first) };
  // Renaming takes one entry, so with several its item drops out, and F2 with it.
  return [
    { label: 'Kopieren', icon: 'custom-icon-copy', shortcut: 'Control+c', command: copy },
    { label: 'Ausschneiden', icon: 'custom-icon-content-cut', shortcut: 'Control+x', command: cut },
    ...(others.length ? [] : [rename]),
    { label: `${noun} löschen`, icon, shortcut: 'Delete', command: () => actions.deleteItems(entries) },
  ];
}

/**
 * Command counts as Control, and Shift makes no difference beside them: Command+Shift+C gives
 * "Control+c". Without them the key stays as it is, as in "Delete" and "F2".
 */
export function shortcutOf({ key, ctrlKey, metaKey }: KeyboardEvent): string {
  return ctrlKey || metaKey ? `Control+${key.toLowerCase()}` : key;
}
