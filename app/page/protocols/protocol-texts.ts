/*
 * Turns the raw values of a task result into what people read: ids become names by lookup in
 * `ProtocolNames`, a status becomes a word and a percentage a colour. An id that isn't found gives
 * a fallback text instead of an error.
 */
import type { TaskResult } from '../../model/tasks/task-result';

/** The participants and panels that protocols name by their ids. */
export interface ProtocolNames {
  participants: readonly Participant[];
  /** By panel id. */
  panelNames: ReadonlyMap<number, string>;
}

export interface Participant {
  id: string;
  firstName: string;
  lastName: string;
}

/** From red (0 percent) over yellow to green. */
export function colorForResult(result: number): string {
  // 25 gives [255, 127.5] and 75 gives [127.5, 255]; both branches meet at 50 in [255, 255].
  const [red, green] = result <= 50 ? [255, (result / 50) * 255] : [255 - ((result - 50) / 50) * 255, 255];
  return `rgba(${red}, ${green}, 0, 0.8)`;
}

export function statusText(status: string): string | undefined {
  // An unlisted status gives undefined, which `protocolRows` turns into an empty cell.
  return { started: 'Gestartet', ended: 'Beendet', canceled: 'Abgebrochen' }[status];
}

export function nameOf({ firstName, lastName }: Omit<Participant, 'id'>): string {
  return `${lastName}_${firstName}`;
}

export function participantOf({ participantId }: TaskResult, { participants }: ProtocolNames): string {
  const participant = participants.find(({ id }) => id === participantId);
  return participant ? nameOf(participant) : 'Unbekannter Teilnehmer';
}

export function panelOf({ panelId }: TaskResult, { panelNames }: ProtocolNames): string {
  return panelNames.get(panelId) ?? 'Unbekannte Taste';
}
