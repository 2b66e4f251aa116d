import { DOCUMENT, Injectable, inject } from '@angular/core';
import { ReloadMemory } from '../../core/platform/browser/reload-memory';
import type { SpotTheErrorsGuessData } from '../../core/resources/tasks/guess-data';
import { UnsentAnswers } from '../../core/resources/unsent-answers';
import type { PageRecords } from './page-records';

type AnyRecord = NonNullable<PageRecords[keyof PageRecords]>;

/** The protocol of a visit. */
export interface VisitLog {
  id: number;
  totalPoints: number;
  /** Everything had been done before the reload. */
  hasEnded: boolean;
}

interface Visit {
  panelId: number;
  log?: VisitLog;
  sessionKey?: string;
  /** By the record's name and its content, since pages may come in another order. */
  answers: Record<string, Partial<AnyRecord>>;
}

/** Fields of the records that the service fills in: it does so again. */
const solutions = new Set([
  'correctAnswers',
  'correctOrder',
  'correctAssignments',
  'correctLabelTexts',
  'errorBoxes',
  'isCorrectGuessMap',
  'wasLocationGuessedMap',
  'finished',
  'answered',
  'score',
  'maxScore',
  'hits',
  'found',
]);

/** Has participants find their answers again when the pages that they are working on are loaded anew. */
@Injectable({ providedIn: 'root' })
export class KeptAnswers {
  private readonly memory = new ReloadMemory<Visit>('taskAnswers');
  private readonly unsentAnswers = inject(UnsentAnswers);
  private current?: { panelId: number; records: readonly PageRecords[] };
  /** Of the visit that goes on after a reload. */
  log?: VisitLog;
  /** What there is to keep of the present one. */
  describeLog?: () => VisitLog;
  /** Of the visit's learning session, as long as that is open. */
  sessionKey?: string;

  constructor() {
    const document = inject(DOCUMENT);
    document.defaultView?.addEventListener('pagehide', () => this.keep());
    // Pages that end in the background hear nothing else.
    document.addEventListener('visibilitychange', () => document.hidden && this.keep());
  }

  /** Pages are opened with these records, still empty. Gives what to call when they are left. */
  follow(panelId: number, records: readonly PageRecords[]): () => void {
    const kept = this.memory.take();
    const known = kept?.panelId === panelId ? kept : undefined;
    const visit = (this.current = { panelId, records });
    const entries = entriesOf(records);
    // Staff may have changed the pages, or chance shows another one: what is answered there would count beside the former answers.
    const goesOn = entries.every(([key]) => known?.answers[key]);
    this.log = goesOn ? known?.log : undefined;
    this.sessionKey = goesOn ? known?.sessionKey : undefined;
    this.describeLog = undefined;
    for (const [key, record] of entries) restore(record, known?.answers[key]);
    return () => {
      if (this.current !== visit) return;
      this.current = this.describeLog = this.sessionKey = undefined;
      this.memory.keep(undefined);
    };
  }

  private keep(): void {
    if (!this.current) return;
    const { panelId, records } = this.current;
    const log = this.describeLog?.();
    // Whoever had passed the last page needn't go through all of them again.
    if (log && !log.hasEnded) this.unsentAnswers.leaveToPages(log.id);
    this.memory.keep({
      panelId,
      log,
      sessionKey: this.sessionKey,
      answers: Object.fromEntries(entriesOf(records).map(([key, record]) => [key, answersOf(record)])),
    });
  }
}

function entriesOf(records: readonly PageRecords[]): [key: string, record: AnyRecord][] {
  return records.flatMap((page) =>
    Object.entries(page as Record<string, AnyRecord | undefined>).flatMap(([name, record]): [string, AnyRecord][] =>
      record ? [[`${name} ${record.contentId}`, record]] : [],
    ),
  );
}

function answersOf(record: AnyRecord): Partial<AnyRecord> {
  if (isJudgedByTouch(record)) return withResults(record);
  const answers = Object.entries(withoutSolutions(record));
  return Object.fromEntries(answers.map(([name, value]) => [name, value instanceof Map ? [...value] : value]));
}

/** The service judges them again. */
function withoutSolutions(record: Partial<AnyRecord>): Partial<AnyRecord> {
  return Object.fromEntries(Object.entries(record).filter(([name]) => !solutions.has(name)));
}

function restore(record: AnyRecord, answers: Partial<AnyRecord> | undefined): void {
  if (!answers) return;
  if (isJudgedByTouch(record)) {
    // Touches that were to be judged together are no results.
    if ('hits' in answers) restoreResults(record, answers as JudgedTouches);
    return;
  }
  Object.assign(record, withoutSolutions(answers));
  if ('guessedLabelTexts' in record) record.guessedLabelTexts = new Map(record.guessedLabelTexts);
}

type JudgedRecord = SpotTheErrorsGuessData & Required<Pick<SpotTheErrorsGuessData, 'isCorrectGuessMap' | 'wasLocationGuessedMap'>>;
/** What maps say of points and errors, in their order. */
interface JudgedTouches extends Pick<SpotTheErrorsGuessData, 'contentId' | 'guessedPositions' | 'errorBoxes' | 'finished'> {
  hits: (boolean | undefined)[];
  found: (boolean | undefined)[];
}

/** Each touch was judged at once: the service won't do so again. */
function isJudgedByTouch(record: AnyRecord): record is JudgedRecord {
  return 'isCorrectGuessMap' in record && !!record.isCorrectGuessMap;
}

function withResults(record: JudgedRecord): JudgedTouches {
  const { contentId, errorBoxes, finished, isCorrectGuessMap, wasLocationGuessedMap } = record;
  // Nobody answers the others any more: their marks would wait for ever. Without them people can touch there again.
  const guessedPositions = record.guessedPositions.filter((point) => isCorrectGuessMap.has(point));
  const hits = guessedPositions.map((point) => isCorrectGuessMap.get(point));
  return { contentId, guessedPositions, errorBoxes, finished, hits, found: errorBoxes.map((box) => wasLocationGuessedMap.get(box)) };
}

function restoreResults(record: JudgedRecord, { hits, found, ...answers }: JudgedTouches): void {
  Object.assign(record, answers);
  const known = <Key>(keys: readonly Key[], values: readonly (boolean | null | undefined)[]) =>
    new Map(keys.flatMap((key, place): [Key, boolean][] => (typeof values[place] === 'boolean' ? [[key, values[place]]] : [])));
  record.isCorrectGuessMap = known(answers.guessedPositions, hits);
  record.wasLocationGuessedMap = known(answers.errorBoxes, found);
}
