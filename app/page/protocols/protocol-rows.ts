/*
 * Turns task results into the text cells of a table, a fixed heading first and then one row for
 * each result in the order given.
 */
import dayjs from 'dayjs';
import type { TaskResult } from '../../model/tasks/task-result';
import { type ProtocolNames, panelOf, participantOf, statusText } from './protocol-texts';

const header = ['Tastenname', 'Gestartet', 'Beendet', 'Status', 'Teilnehmer', 'Ergebnis'];

/** The overview of protocols, as rows of a spreadsheet. */
export function protocolRows(logs: readonly TaskResult[], names: ProtocolNames): string[][] {
  // Cells follow the order of `header`, so a column has to change in both places.
  const rows = logs.map((log) => [
    panelOf(log, names),
    toTime(log.startedAt),
    log.endedAt ? toTime(log.endedAt) : 'Nicht beendet',
    statusText(log.status) ?? '',
    participantOf(log, names),
    log.totalPoints ? `${Math.round(log.result)}%` : 'Keine Aufgabe',
  ]);
  return [header, ...rows];
}

function toTime(date: Date): string {
  return dayjs(date).format('DD.MM.YYYY HH:mm:ss');
}
