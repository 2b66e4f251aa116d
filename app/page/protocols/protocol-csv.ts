/*
 * Turns protocols into the text of a CSV table, with the header first and one row per protocol in
 * the order given; without protocols only the header is left.
 */
import dayjs from 'dayjs';
import type { TaskResult } from '../../model/tasks/task-result';
import { type ProtocolNames, panelOf, participantOf, statusText } from './protocol-texts';

const header = ['Tastenname', 'Gestartet', 'Beendet', 'Status', 'Teilnehmer', 'Ergebnis'];

export function toCsv(logs: readonly TaskResult[], names: ProtocolNames, separator: string): string {
  const rows = logs.map((log) => [
    panelOf(log, names),
    toTime(log.startedAt),
    log.endedAt ? toTime(log.endedAt) : 'Nicht beendet',
    statusText(log.status) ?? '',
    participantOf(log, names),
    log.totalPoints ? `${Math.round(log.result)}%` : 'Keine Aufgabe',
  ]);
  return [header, ...rows].map((fields) => fields.map((text) => toField(text, separator)).join(separator)).join('\n');
}

function toTime(date: Date): string {
  return dayjs(date).format('DD.MM.YYYY HH:mm:ss');
}

/** Spreadsheets would run a name that begins like a formula. */
function toField(text: string, separator: string): string {
  // Comes before the quoting, so that the apostrophe ends up inside the quotes: =A1 becomes '=A1.
  const safe = /^[=+\-@\t\r]/.test(text) ? `'${text}` : text;
  // With ; as separator, a;"b" becomes "a;""b""".
  return [separator, '"', '\n', '\r'].some((sign) => safe.includes(sign)) ? `"${safe.replaceAll('"', '""')}"` : safe;
}
