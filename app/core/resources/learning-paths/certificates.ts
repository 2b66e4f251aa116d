/*
 * Turns task protocols into the texts that fill a certificate template. The protocols are grouped
 * by participant, and each group gives the name, the period and the list of courses. Nothing is
 * requested or stored here, but the result depends on the current day and on dayjs's global
 * locale.
 */
import dayjs from 'dayjs';
import type { TaskResult } from '../../../model/tasks/task-result';
import type { UserDetails } from '../../../model/users/user-details';

/** What a template's places are filled with for one participant. */
export interface Certificate {
  /**
   * In `fromD` and `toD` stands the day with two digits, in `fromMf` and `toMf` the month's name;
   * `year` is that of the end.
   */
  replacements: Record<
    'fullName' | 'firstName' | 'lastName' | 'from' | 'fromD' | 'fromMf' | 'to' | 'toD' | 'toMf' | 'year' | 'currentDate',
    string
  >;
  /** Paragraphs with these places appear once for each text. */
  replicas: { protocol: string[] };
}

const dayFormat = 'DD.MM.YYYY';

/** One for each participant, in the order of the protocols. Nobody gets a certificate without a name. */
export function certificatesFor(
  logs: readonly TaskResult[],
  participants: readonly UserDetails[],
  panelNames: ReadonlyMap<number, string>,
): Certificate[] {
  // A Set keeps the order of first appearance. The empty list returned for an unknown participant
  // vanishes in `flatMap`.
  return [...new Set(logs.map(({ participantId }) => participantId))].flatMap((id) => {
    const participant = participants.find((known) => known.id === id);
    if (!participant) return [];
    // `filter` has made a new array, so sorting it leaves the caller's protocols as they were.
    const own = logs.filter(({ participantId }) => participantId === id).sort((a, b) => a.startedAt.getTime() - b.startedAt.getTime());
    const courses = own.map(({ panelId }) => panelNames.get(panelId) ?? 'Unbekannte Taste');
    return {
      replacements: { ...nameTexts(participant), ...periodTexts(own) },
      replicas: { protocol: [...new Set(courses)] },
    };
  });
}

function nameTexts({ firstName, lastName }: UserDetails) {
  return { fullName: `${firstName} ${lastName}`, firstName, lastName };
}

function periodTexts(logs: readonly TaskResult[]) {
  // There is at least one protocol here, since the id was taken from them; `Math.min` of nothing
  // would be Infinity and no date.
  const start = dayjs(Math.min(...logs.map(({ startedAt }) => startedAt.getTime())));
  const ends = logs.flatMap(({ endedAt }) => endedAt?.getTime() ?? []);
  // Runs without an end count only when none has ended: one that ended on 10 March and one still
  // open give 10 March, two open ones give today.
  const end = ends.length ? dayjs(Math.max(...ends)) : dayjs();
  return {
    from: start.format(dayFormat),
    fromD: start.format('DD'),
    fromMf: start.format('MMMM'),
    to: end.format(dayFormat),
    toD: end.format('DD'),
    toMf: end.format('MMMM'),
    year: end.format('YYYY'),
    currentDate: dayjs().format(dayFormat),
  };
}
