import { compareNames } from '../../model/texts/comparing';

/** Gives a sorted copy. Missing values come first, texts are compared as people do. `field` may lead into a row: "created.at". */
export function sortRows<T>(rows: readonly T[], field: string, direction: 'asc' | 'desc'): readonly T[] {
  if (!field) return rows;
  const way = direction === 'asc' ? 1 : -1;
  const path = field.split('.');
  return rows
    .map((row) => ({ row, value: valueAt(row, path) }))
    .sort((a, b) => way * compare(a.value, b.value))
    .map(({ row }) => row);
}

function valueAt(row: unknown, path: readonly string[]): unknown {
  return path.reduce((value, name) => (value as Record<string, unknown> | null | undefined)?.[name], row);
}

function compare(a: unknown, b: unknown): number {
  if (a == null || b == null) return Number(a != null) - Number(b != null);
  if (typeof a === 'string' && typeof b === 'string') return compareNames(a, b);
  return a < b ? -1 : Number(a > b);
}
