import type { PanelSettings } from '../../model/board/panel-settings';

export interface PageOrder<Page> {
  pages: Page[];
  /** The page to start with. */
  index: number;
}

/**
 * The pages in the order in which they are shown, for panels that shuffle them.
 *
 * @param previewIndex the page that the editor wants to see; absent outside of previews. A preview of the first page
 * shows all in their stored order.
 * @param random like `Math.random`
 */
export function orderPages<Page>(
  pages: readonly Page[],
  index: number,
  { randomPageOrder, showSingleRandomPage }: Pick<PanelSettings, 'randomPageOrder' | 'showSingleRandomPage'>,
  previewIndex: number | undefined,
  random = Math.random,
): PageOrder<Page> {
  if (!randomPageOrder || previewIndex === 0 || pages.length === 0) return { pages: [...pages], index };
  const isPreview = previewIndex !== undefined;
  if (showSingleRandomPage) {
    const only = isPreview ? index : Math.floor(random() * pages.length);
    return { pages: [pages[only]], index: 0 };
  }
  const shuffled = shuffle(pages, random);
  if (isPreview) {
    // The page under preview keeps its place.
    const strayed = shuffled.indexOf(pages[index]);
    [shuffled[index], shuffled[strayed]] = [shuffled[strayed], shuffled[index]];
  }
  return { pages: shuffled, index };
}

function shuffle<T>(items: readonly T[], random: () => number): T[] {
  const shuffled = [...items];
  for (let last = shuffled.length - 1; last > 0; last--) {
    const other = Math.floor(random() * (last + 1));
    [shuffled[last], shuffled[other]] = [shuffled[other], shuffled[last]];
  }
  return shuffled;
}
