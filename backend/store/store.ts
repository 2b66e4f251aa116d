import { mkdirSync, readdirSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import Database from 'libsql';

export type Id = number | string;

/** Files have it at the end of their name until they are complete. */
export const unfinishedEnd = '.part';

/** What records are looked for by, where there may be thousands of a kind. */
const indexes = [
  { name: 'panels_by_grid', field: 'parentGridId' },
  { name: 'panels_by_board_behind', field: 'navigationGridId' },
  { name: 'panels_by_link', field: 'linkedPanelId' },
  { name: 'clicks_by_panel', field: 'panelId' },
  { name: 'answers_by_survey', field: 'surveyId' },
  { name: 'entries_by_list', field: 'listId' },
  { name: 'pieces_by_board', field: 'sourceGridId' },
  { name: 'paths_by_participant', field: 'studentGuid' },
  { name: 'starts_by_board', field: 'rootGridId' },
];

/** A record as it is stored. */
interface StoredText {
  kind: string;
  id: Id;
  data: string;
}

/** Everything the back end keeps: records as JSON in one SQLite file, and beside it a folder for uploaded files. */
export class Store {
  readonly filesFolder: string;
  private readonly database: Database.Database;
  private readonly statements = new Map<string, Database.Statement>();
  private readonly digests = new Map<string, Digest<{ id: Id }, { id: Id }>>();
  /** For each reading of all records that is under way: what was written since it began. */
  private readonly writtenMeanwhile = new Set<StoredText[]>();

  constructor(dataFolder: string) {
    this.filesFolder = join(dataFolder, 'files');
    mkdirSync(this.filesFolder, { recursive: true });
    // Left behind where the program was ended in the middle.
    for (const name of readdirSync(this.filesFolder)) if (name.endsWith(unfinishedEnd)) rmSync(join(this.filesFolder, name));
    this.database = new Database(join(dataFolder, 'dadez.db'));
    // What somebody was told is saved outlasts a power cut: each write waits for the disk, a millisecond or two.
    this.database.exec(`
      PRAGMA journal_mode = WAL;
      PRAGMA synchronous = FULL;
      CREATE TABLE IF NOT EXISTS records (kind TEXT NOT NULL, id NOT NULL, data TEXT NOT NULL, PRIMARY KEY (kind, id)) WITHOUT ROWID;
      CREATE TABLE IF NOT EXISTS numbers (kind TEXT PRIMARY KEY, last INTEGER NOT NULL);
      CREATE TRIGGER IF NOT EXISTS number_used AFTER INSERT ON records WHEN typeof(NEW.id) <> 'text' BEGIN
        INSERT INTO numbers (kind, last) VALUES (NEW.kind, NEW.id) ON CONFLICT (kind) DO UPDATE SET last = max(last, NEW.id);
      END;
      ${indexes.map(({ name, field }) => `CREATE INDEX IF NOT EXISTS ${name} ON records (kind, json_extract(data, '$.${field}'));`).join('\n')}
    `);
    // How many records there usually are, of one kind, and of one board. Not knowing that, the database would read all
    // panels to find those of a board.
    this.database.exec(`
      ANALYZE numbers;
      DELETE FROM sqlite_stat1;
      INSERT INTO sqlite_stat1 (tbl, idx, stat) VALUES ('records', 'records', '3000 100 1')
        ${indexes.map(({ name }) => `, ('records', '${name}', '3000 100 10')`).join('')};
      ANALYZE sqlite_schema;
    `);
  }

  records<T extends { id: Id } = { id: Id }>(kind: string): Records<T> {
    return new Records<T>(
      (sql) => this.prepared(sql),
      kind,
      () => this.digests.get(kind),
      (text) => this.writtenMeanwhile.forEach((written) => written.push(text)),
      (work) => this.transaction(work),
    );
  }

  /** One for each kind: who asks first says what it holds. */
  digest<T extends { id: Id }, Part extends { id: Id }>(kind: string, partOf: (record: T) => Part): Digest<T, Part> {
    let digest = this.digests.get(kind) as unknown as Digest<T, Part> | undefined;
    if (!digest) {
      digest = new Digest(this.records<T>(kind), partOf);
      this.digests.set(kind, digest as unknown as Digest<{ id: Id }, { id: Id }>);
    }
    return digest;
  }

  /**
   * Every record there is, as its JSON text, some at a time: for whoever looks for something in all of them. Others may write
   * between two steps; that comes last, so nothing is missing when it ends.
   */
  *texts(): Generator<StoredText[], void> {
    const next = this.prepared('SELECT kind, id, data FROM records WHERE (kind, id) > (?, ?) ORDER BY kind, id LIMIT 50');
    const written: StoredText[] = [];
    this.writtenMeanwhile.add(written);
    try {
      let found = next.all('', 0) as StoredText[];
      while (found.length) {
        yield found;
        const { kind, id } = found.at(-1)!;
        found = next.all(kind, id) as StoredText[];
      }
      while (written.length) yield written.splice(0);
    } finally {
      this.writtenMeanwhile.delete(written);
    }
  }

  /** Preparing a statement takes ten times as long as running it. */
  private prepared(sql: string): Database.Statement {
    let statement = this.statements.get(sql);
    if (!statement) this.statements.set(sql, (statement = this.database.prepare(sql)));
    return statement;
  }

  /**
   * All changes of the work are kept, or none when it throws. The work must not wait for anything. A transaction within another
   * one is a part of it.
   */
  transaction<T>(work: () => T): T {
    if (this.database.inTransaction) return work();
    const before = this.changeCount();
    try {
      return this.database.transaction(work)();
    } catch (error) {
      // Whoever was refused has changed nothing, as a rule; to read all anew takes a while.
      if (this.changeCount() > before) for (const digest of this.digests.values()) digest.forget();
      throw error;
    }
  }

  private changeCount(): number {
    return (this.prepared('SELECT total_changes() AS count').get() as { count: number }).count;
  }

  close(): void {
    this.database.close();
  }
}

/** All records of one kind. What it returns are copies: a change counts once it is put back. */
export class Records<T extends { id: Id }> {
  constructor(
    private readonly prepared: (sql: string) => Database.Statement,
    private readonly kind: string,
    private readonly digest: () => Pick<Digest<T, { id: Id }>, 'put' | 'remove'> | undefined,
    private readonly noteText: (text: StoredText) => void,
    /** As that of the store. */
    readonly transaction: (work: () => void) => void,
  ) {}

  get(id: Id): T | undefined {
    const row = this.prepared('SELECT data FROM records WHERE kind = ? AND id = ?').get(this.kind, id);
    return row ? parse<T>(row) : undefined;
  }

  all(): T[] {
    return this.prepared('SELECT data FROM records WHERE kind = ?')
      .all(this.kind)
      .map(parse<T>);
  }

  ids(): T['id'][] {
    return (this.prepared('SELECT id FROM records WHERE kind = ?').all(this.kind) as T[]).map(({ id }) => id);
  }

  where(field: keyof T & string, value: Id): T[] {
    return this.prepared(`SELECT data FROM records WHERE kind = ? AND json_extract(data, '$.${field}') = ?`)
      .all(this.kind, value)
      .map(parse<T>);
  }

  /** Those whose field holds a text somewhere in its JSON. */
  holding(field: keyof T & string, text: string): T[] {
    return this.prepared(`SELECT data FROM records WHERE kind = ? AND instr(json_extract(data, '$.${field}'), ?)`)
      .all(this.kind, text)
      .map(parse<T>);
  }

  put(record: T): T {
    const data = JSON.stringify(record);
    this.prepared('INSERT OR REPLACE INTO records (kind, id, data) VALUES (?, ?, ?)').run(this.kind, record.id, data);
    this.digest()?.put(record);
    this.noteText({ kind: this.kind, id: record.id, data });
    return record;
  }

  /** Changes some fields; nothing happens when there is no such record. */
  change(id: Id, changes: Partial<T>): T | undefined {
    const record = this.get(id);
    return record && this.put({ ...record, ...changes, id: record.id });
  }

  remove(id: Id): boolean {
    this.digest()?.remove(id);
    return this.prepared('DELETE FROM records WHERE kind = ? AND id = ?').run(this.kind, id).changes > 0;
  }

  /** A number that no record of this kind has or ever had. */
  nextId(): number {
    const row = this.prepared(
      'INSERT INTO numbers (kind, last) VALUES (?, 1) ON CONFLICT (kind) DO UPDATE SET last = last + 1 RETURNING last',
    ).get(this.kind);
    return (row as { last: number }).last;
  }
}

/** A small part of every record of a kind, kept in memory: reading thousands of them whole takes a second, for everybody. */
export class Digest<T extends { id: Id }, Part extends { id: Id }> {
  private parts?: Map<Id, Readonly<Part>>;

  constructor(
    private readonly records: Records<T>,
    private readonly partOf: (record: T) => Part,
  ) {}

  get(id: Id): Readonly<Part> | undefined {
    return this.known().get(id);
  }

  all(): Readonly<Part>[] {
    return [...this.known().values()];
  }

  /** To be read anew. */
  forget(): void {
    this.parts = undefined;
  }

  put(record: T): void {
    this.parts?.set(record.id, this.partOf(record));
  }

  remove(id: Id): void {
    this.parts?.delete(id);
  }

  private known(): Map<Id, Readonly<Part>> {
    return (this.parts ??= new Map(this.records.all().map((record) => [record.id, this.partOf(record)])));
  }
}

function parse<T>(row: unknown): T {
  return JSON.parse((row as { data: string }).data) as T;
}
