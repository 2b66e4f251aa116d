import { DOCUMENT, Injectable, inject } from '@angular/core';
import { ReloadMemory } from '../../core/platform/browser/reload-memory';
import type { PageRecords } from './page-records';

type AnyRecord = NonNullable<PageRecords[keyof PageRecords]>;

interface Visit {
  panelId: number;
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
]);

/** Has participants find their answers again when the pages that they are working on are loaded anew. */
@Injectable({ providedIn: 'root' })
export class KeptAnswers {
  private readonly memory = new ReloadMemory<Visit>('taskAnswers');
  private current?: { panelId: number; records: readonly PageRecords[] };

  constructor() {
    inject(DOCUMENT).defaultView?.addEventListener('pagehide', () => this.keep());
  }

  /** Pages are opened with these records, still empty. Gives what to call when they are left. */
  follow(panelId: number, records: readonly PageRecords[]): () => void {
    const visit = (this.current = { panelId, records });
    const kept = this.memory.take();
    if (kept?.panelId === panelId) for (const [key, record] of entriesOf(records)) restore(record, kept.answers[key]);
    return () => {
      if (this.current !== visit) return;
      this.current = undefined;
      this.memory.keep(undefined);
    };
  }

  private keep(): void {
    if (!this.current) return;
    const { panelId, records } = this.current;
    this.memory.keep({ panelId, answers: Object.fromEntries(entriesOf(records).map(([key, record]) => [key, answersOf(record)])) });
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
  const answers = Object.entries(record).filter(([name]) => !solutions.has(name));
  return Object.fromEntries(answers.map(([name, value]) => [name, value instanceof Map ? [...value] : value]));
}

function restore(record: AnyRecord, answers: Partial<AnyRecord> | undefined): void {
  // Touches that were judged one by one belong to the protocol of the visit before.
  if (!answers || ('isCorrectGuessMap' in record && record.isCorrectGuessMap)) return;
  Object.assign(record, answers);
  if ('guessedLabelTexts' in record) record.guessedLabelTexts = new Map(record.guessedLabelTexts);
}
