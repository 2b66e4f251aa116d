import type { ContentPage } from '../../model/editor/content-page';
import type { EditorContent } from '../../model/editor/editor-content';

const orderedTypes = ['BoxedAudioContent', 'BoxedPictureContent', 'BoxedVideoContent', 'BoxedWebVideoContent'] as const;

/** A box that is played in its turn. */
export type OrderedBox = EditorContent<(typeof orderedTypes)[number]>;

export function isOrderedBox(content: EditorContent): content is OrderedBox {
  return (orderedTypes as readonly string[]).includes(content.type);
}

/** The boxes of a page in the order in which they are played, whatever area they lie in. */
export function boxesInOrder({ layout }: ContentPage): OrderedBox[] {
  const boxes = layout.cells.flatMap(({ contents }) => contents.filter(isOrderedBox));
  return boxes.sort((a, b) => a.content.order - b.content.order);
}

/** Of a new box, which is played after all others. */
export function nextOrder(page: ContentPage, cellIndex: number): number {
  const onPicture = page.layout.cells[cellIndex].mainPicture?.childrenContents.length ?? 0;
  return Math.max(onPicture, ...boxesInOrder(page).map(({ content }) => content.order)) + 1;
}

/** Counts the boxes anew, from 0: after one was added, taken away or moved. */
export function numberBoxes(boxes: readonly OrderedBox[]): void {
  boxes.forEach(({ content }, index) => (content.order = index));
}
