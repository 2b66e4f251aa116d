import type { FastifyInstance } from 'fastify';
import type { Asker } from '../people/access';
import { compareNames } from '../../app/model/texts/comparing';

/** How requests may narrow and order a list; the names are those of the query. */
export interface ListRules<T> {
  /** Asked only when the query has the name; a name that is repeated has several values. */
  filters?: Record<string, (record: T, values: string[]) => boolean>;
  /** What `orderBy` may say; unordered lists stand as they are stored. */
  orders?: Record<string, (record: T) => string | number>;
}

type Query = Record<string, string | string[] | undefined>;

/**
 * A list that is answered page by page, and below its address how long it is.
 * @param all may use the query to look for fewer; `filters` are applied all the same
 */
export function pagedList<T>(
  scope: FastifyInstance,
  path: string,
  all: (asker: Asker, query: Query) => T[],
  answer: (record: T, asker: Asker) => unknown = (record) => record,
  { filters = {}, orders = {} }: ListRules<T> = {},
): void {
  const matching = (query: Query, asker: Asker) => {
    const asked = Object.entries(filters).flatMap(([name, fits]) => {
      const value = query[name];
      return value === undefined ? [] : [(record: T) => fits(record, [value].flat())];
    });
    return all(asker, query).filter((record) => asked.every((fits) => fits(record)));
  };
  scope.get<{ Querystring: Query }>(path, async ({ query, asker }) =>
    pageOf(ordered(matching(query, asker), query, orders), query).map((record) => answer(record, asker)),
  );
  scope.get<{ Querystring: Query }>(`${path}/count`, async ({ query, asker }) => matching(query, asker).length);
}

function ordered<T>(records: T[], { orderBy, orderDirection }: Query, orders: NonNullable<ListRules<T>['orders']>): T[] {
  const key = orders[String(orderBy)];
  // Keys may have to be looked up: once for each record.
  const sorted = key
    ? records
        .map((record) => ({ record, key: key(record) }))
        .sort((a, b) => compare(a.key, b.key))
        .map(({ record }) => record)
    : records;
  return orderDirection === 'desc' ? sorted.reverse() : sorted;
}

function compare(a: string | number, b: string | number): number {
  return typeof a === 'number' && typeof b === 'number' ? a - b : compareNames(String(a), String(b));
}

/** All of it without a size. Pages count from 1. */
function pageOf<T>(records: T[], { page, pageSize }: Query): T[] {
  const size = Number(pageSize) || records.length;
  const start = size * (Math.max(Number(page) || 1, 1) - 1);
  return records.slice(start, start + size);
}
