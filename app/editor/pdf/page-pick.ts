/** The pages picked so far, in the order in which they were picked, and the last one that was touched. */
export interface PagePick {
  picked: readonly number[];
  lastIndex?: number;
}

/** After a click on a page. With the shift key all pages from the last one to this one go the way of this one. */
export function clickPage({ picked, lastIndex }: PagePick, index: number, isShift: boolean): PagePick {
  const start = isShift ? (lastIndex ?? index) : index;
  const [from, to] = [Math.min(start, index), Math.max(start, index)];
  if (picked.includes(index)) return { picked: picked.filter((other) => other < from || other > to), lastIndex: index };
  const added = indices(to - from + 1).map((offset) => from + offset);
  return { picked: [...picked, ...added.filter((other) => !picked.includes(other))], lastIndex: index };
}

export function indices(count: number): number[] {
  return Array.from({ length: count }, (_, index) => index);
}
