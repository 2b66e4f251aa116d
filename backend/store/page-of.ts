/** The part of a list that a query asks for, all of it without a size. Pages count from 1. */
export function pageOf<T>(all: T[], { page, pageSize }: { page?: string; pageSize?: string }): T[] {
  const size = Number(pageSize) || all.length;
  const start = size * (Math.max(Number(page) || 1, 1) - 1);
  return all.slice(start, start + size);
}
