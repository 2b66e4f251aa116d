/** How a page was clicked. */
export type ClickMode = 'none' | 'ctrl' | 'shift';

/** Several pages that were chosen together. */
export interface PageChoice<Page> {
  /** In the order in which they were chosen. Empty: only the current page counts. */
  readonly pages: readonly Page[];
  /** From which a range begins. */
  readonly anchor?: Page;
}

export const noChoice = { pages: [] };

/** What is chosen after one more click. The current page stays what it is, unless the click was a plain one. */
export function choosePage<Page>(
  mode: ClickMode,
  clicked: Page,
  { pages, anchor }: PageChoice<Page>,
  all: readonly Page[],
  current: Page | undefined,
): PageChoice<Page> {
  switch (mode) {
    case 'none':
      return noChoice;
    case 'shift': {
      const start = all.indexOf((anchor ?? current) as Page);
      const end = all.indexOf(clicked);
      if (start < 0 || end < 0 || start === end) return { pages, anchor };
      return { pages: all.slice(Math.min(start, end), Math.max(start, end) + 1), anchor };
    }
    case 'ctrl': {
      const before = pages.length || !current ? pages : [current];
      const after = before.includes(clicked) ? before.filter((page) => page !== clicked) : [...before, clicked];
      const isOnlyCurrent = after.length === 1 && after[0] === current;
      return { pages: isOnlyCurrent ? [] : after, anchor: clicked };
    }
  }
}
