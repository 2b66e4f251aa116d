/*
 * Checks the protocol by the texts a reader would find in it, not by its layout. textsOf builds a
 * document from defaults and the parts a test overrides, then flattens its nested content to a
 * list of strings. Duration and block height are also checked directly.
 */
import type { TaskResult } from '../../model/tasks/task-result';
import { blockHeight, durationText, protocolDocument } from './protocol-document';

/**
 * Months count from 0, so 2 is March. Both times are local, which keeps the expected date the same
 * in any time zone.
 */
const aLog: TaskResult = {
  id: 1,
  status: 'canceled',
  startedAt: new Date(2024, 2, 5, 14, 7),
  endedAt: new Date(2024, 2, 5, 15, 19, 5),
  participantId: 'erika',
  panelId: 7,
  result: 0,
  totalPoints: 0,
  gainedPoints: 0,
  multipleChoiceGuesses: [],
  orderingTaskGuesses: [],
  categoryAssignmentTaskGuesses: [],
  spotTheErrorsTaskGuesses: [],
  labelingTaskGuesses: [],
  h5pTaskGuesses: [],
  pageInteractions: [],
  openEndedQuestionTextAnswers: [],
};

/** All that can be read in the document's body, in order. */
function textsOf(parts: Partial<Parameters<typeof protocolDocument>[0]>): string[] {
  // The blank panel name is filtered out below, so "Taste" is followed directly by "Startdatum" in
  // the expected list.
  const names = { participantName: 'Muster_Erika', panelName: ' ' };
  const { content } = protocolDocument({ ...names, log: aLog, tasks: [], images: [], countLines: () => 1, ...parts });
  const read = (part: unknown): string[] =>
    typeof part === 'string' ? [part] : Array.isArray(part) ? part.flatMap(read) : part && typeof part === 'object' ? readParts(part) : [];
  // Pictures and drawn frames have none of these three, so they add nothing.
  const readParts = ({ text, stack, table }: { text?: string; stack?: unknown; table?: { body: unknown } }) =>
    read(text ?? stack ?? table?.body);
  return read(content).filter((text) => text.trim());
}

// The two blanks after "Std." are expected: one ends the hours, the other stands before the
// minutes.
it('a protocol without tasks says how the participant went through the pages', () => {
  expect(textsOf({})).toEqual([
    'Teilnehmerprotokoll',
    ...['Teilnehmer', 'Muster_Erika', 'Taste', 'Startdatum', '05.03.2024, 14:07', 'Status', 'Abgebrochen'],
    ...['Dauer', '1 Std.  12 Min. 5 Sek.', 'Ergebnis', '-', 'Punktzahl', 'Keine Punkte vergeben'],
  ]);
});

it('tasks are numbered, which names those without a question', () => {
  // The empty title must turn into "Aufgabe 2".
  const tasks = ['Wer bellt?', ''].map((title) => ({ title, kind: 'Freitext', figures: ['Punktzahl: 2/3'] }));
  const texts = textsOf({ tasks, images: ['data:'], log: { ...aLog, gainedPoints: 2, totalPoints: 3 } });
  expect(texts).toContain('67%');
  expect(texts.slice(texts.indexOf('Aufgaben:'))).toEqual([
    'Aufgaben:',
    ...['1.', 'Wer bellt?', 'Freitext', 'Punktzahl: 2/3'],
    ...['2.', 'Aufgabe 2', 'Freitext', 'Punktzahl: 2/3'],
    'Eingaben:',
  ]);
});

it('measures', () => {
  // Without hours a leading blank remains, hence the trim. Two further lines add 28 points, 14
  // each.
  expect([durationText(725_000).trim(), blockHeight(1), blockHeight(3)]).toEqual(['12 Min. 5 Sek.', 40, 68]);
});

// Values where floating point could show: 29 / 50 * 100 gives 57.99999999999999, and 0.1 + 0.2 is
// slightly more than 0.3.
it.each([
  [29, 50, '58%', '29/50'],
  [0.1 + 0.2, 2, '15%', '0,3/2'],
  [2, 3, '67%', '2/3'],
])('tells %f of %f points as they are', (gainedPoints, totalPoints, ...figures) => {
  expect(textsOf({ tasks: [], images: [], log: { ...aLog, gainedPoints, totalPoints } })).toEqual(expect.arrayContaining(figures));
});
