/*
 * Words the German questions asked before entries are deleted or restored, and the line about
 * selection and clipboard. Caption and sentence of a question both hang on one noun, chosen from
 * the number and kind of the entries.
 */
import type { Question } from '../../core/dialogs/dialogs';
import { MediaPoolDirectory, type MediaPoolEntry, MediaPoolFile, nameOf } from '../../model/media-pool/media-pool-entry';
import type { ClipboardMode } from '../selection/media-pool-clipboard.service';

/** "Ordner", "Datei", or "Elemente" for several. */
export function nounFor([entry, ...others]: readonly MediaPoolEntry[]): string {
  if (others.length) return 'Elemente';
  return entry instanceof MediaPoolDirectory ? 'Ordner' : 'Datei';
}

/**
 * Needs at least one entry: the first gives the name, which goes unused when there are several.
 */
export function questionFor(action: 'delete' | 'deleteForGood' | 'restore', entries: readonly MediaPoolEntry[]): Question {
  const noun = nounFor(entries);
  const name = nameOf(entries[0]);
  // The noun picks the object of the sentence with its article, so these keys must match what
  // `nounFor` returns.
  const subject = { Elemente: 'die ausgewählten Elemente', Ordner: `den Ordner "${name}"`, Datei: `die Datei "${name}"` }[noun];
  if (action === 'restore') {
    return { caption: `${noun} wiederherstellen`, description: `Möchten Sie ${subject} wirklich wiederherstellen?` };
  }
  const caption = `${noun} löschen`;
  if (action === 'delete') return { caption, description: `Möchten Sie ${subject} wirklich löschen?` };
  // The noun is "Ordner" for a single folder; several entries get no word about contents.
  const contents = noun === 'Ordner' ? ' inklusive dessen Inhalte' : '';
  const description = `Möchten Sie ${subject}${contents} wirklich permanent löschen?\nDer Vorgang kann nicht rückgängig gemacht werden.`;
  return { caption, description };
}

/** What is selected, and what waits on the clipboard. */
export function infoText(
  selected: readonly MediaPoolEntry[],
  waiting: readonly MediaPoolEntry[],
  mode: ClipboardMode,
  formatBytes: (bytes: number) => string,
): string {
  const selection = selectionInfoText(selected, formatBytes);
  if (!waiting.length) return selection;
  return `${selection} (${waiting.length} Elemente in der Zwischenablage [${mode === 'copy' ? 'Kopieren' : 'Verschieben'}])`;
}

function selectionInfoText(selected: readonly MediaPoolEntry[], formatBytes: (bytes: number) => string): string {
  if (!selected.length) return '';
  const count = `${selected.length} ${selected.length === 1 ? 'Element' : 'Elemente'} ausgewählt`;
  const files = selected.filter((entry) => entry instanceof MediaPoolFile);
  // A size is given when files alone are selected, as folders add none here: files of 1000 and 24
  // bytes pass 1024 to `formatBytes`.
  return files.length < selected.length ? count : `${count} (${formatBytes(files.reduce((sum, { fileSize }) => sum + fileSize, 0))})`;
}
