import type { FastifyInstance } from 'fastify';
import type { Asker } from '../people/access';
import { type ListRules, pagedList } from './paged-list';
import { found, Refusal } from './refusal';
import { fields, type FieldTypes, type Numbered, numbered } from './schema';
import type { Records } from './store';

interface RecordRules<T> {
  /** What is answered of a record; absent: all of it. */
  answer?: (record: T, asker: Asker) => unknown;
  /** To anybody else there is no such record. Roles are checked before: see `access.ts`. */
  mayRead?: (record: T, asker: Asker) => boolean;
  /** Absent: whoever may read it. */
  mayChange?: (record: T, asker: Asker) => boolean;
}

/** What a request changes; `known` is the record as it was, none for a new one. */
type Maker<T, Body> = (body: Body, asker: Asker, known?: T) => Partial<T>;

type Method = 'PUT' | 'PATCH' | 'POST';
type Change = Method | `${Method} /${string}`;

/**
 * The usual requests for one kind of record, a line each:
 *
 *     recordRoutes(core, '/favorites', favorites, { mayRead: isOwn })
 *       .list()
 *       .create({ name: 'string', gridId: 'integer' }, (body: NewFavorite, asker) => ({ ...body, owner: asker.id }))
 *       .change('PATCH', { name: 'string' })
 *       .remove();
 *
 * Without a function of their own, `create` and `change` store the fields that they name, and nothing else that was sent.
 */
export function recordRoutes<T extends { id: number }>(scope: FastifyInstance, path: string, records: Records<T>, rules?: RecordRules<T>) {
  return new RecordRoutes(scope, path, records, rules);
}

class RecordRoutes<T extends { id: number }> {
  private readonly answer;
  private readonly mayRead;
  private readonly mayChange;

  constructor(
    private readonly scope: FastifyInstance,
    private readonly path: string,
    private readonly records: Records<T>,
    { answer = (record) => record, mayRead = () => true, mayChange = mayRead }: RecordRules<T> = {},
  ) {
    this.answer = answer;
    this.mayRead = mayRead;
    this.mayChange = mayChange;
  }

  /** @param rules make it a list that is answered page by page */
  list(rules?: ListRules<T>): this {
    const all = (asker: Asker) => this.records.all().filter((record) => this.mayRead(record, asker));
    if (rules) pagedList(this.scope, this.path, all, this.answer, rules);
    else this.scope.get(this.path, async ({ asker }) => all(asker).map((record) => this.answer(record, asker)));
    return this;
  }

  read(): this {
    this.scope.get<Numbered>(`${this.path}/:id`, { schema: numbered }, async ({ params, asker }) =>
      this.answer(this.readable(params.id, asker), asker),
    );
    return this;
  }

  create<Body>(types: FieldTypes, make: Maker<T, Body> = named(types)): this {
    this.scope.post<{ Body: Body }>(this.path, { schema: bodyOf(types) }, async ({ body, asker }) => {
      const values = make(body as Body, asker);
      return this.answer(this.records.put({ ...values, id: this.records.nextId() } as T), asker);
    });
    return this;
  }

  /** @param request such as `PUT`, or `PUT /name` for an address below the record's */
  change<Body>(request: Change, types: FieldTypes, make: Maker<T, Body> = request.startsWith('PATCH') ? given(types) : named(types)): this {
    const [method = '', below = ''] = request.split(' ');
    this.scope.route<Numbered & { Body: Body }>({
      method,
      url: `${this.path}/:id${below}`,
      schema: { ...numbered, ...bodyOf(types) },
      handler: async ({ params, body, asker }) => {
        const known = this.changeable(params.id, asker);
        return this.answer(this.records.put({ ...known, ...make(body as Body, asker, known), id: known.id }), asker);
      },
    });
    return this;
  }

  /** @param before refuses, or removes what belongs to the record */
  remove(before?: (record: T, asker: Asker) => void): this {
    this.scope.delete<Numbered>(`${this.path}/:id`, { schema: numbered }, async ({ params, asker }) => {
      const record = this.changeable(params.id, asker);
      this.records.transaction(() => {
        before?.(record, asker);
        this.records.remove(record.id);
      });
    });
    return this;
  }

  private readable(id: number, asker: Asker): T {
    const record = this.records.get(id);
    return found(record && this.mayRead(record, asker) ? record : undefined);
  }

  /** For requests of other kinds. */
  changeable(id: number, asker: Asker): T {
    const record = this.readable(id, asker);
    if (!this.mayChange(record, asker)) throw new Refusal(403, 'Das gehört jemand anderem.');
    return record;
  }
}

function bodyOf(types: FieldTypes) {
  return Object.keys(types).length ? { body: fields(types) } : {};
}

/** All that the types name; what was left out is null. */
function named<T, Body>(types: FieldTypes): Maker<T, Body> {
  return (body) => Object.fromEntries(Object.keys(types).map((name) => [name, body[name as keyof Body] ?? null])) as Partial<T>;
}

/** What the types name and the request holds. */
function given<T, Body>(types: FieldTypes): Maker<T, Body> {
  return (body) => Object.fromEntries(Object.entries(body as object).filter(([name]) => name in types)) as Partial<T>;
}
