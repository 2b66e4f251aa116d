interface Card {
  id: number;
  orderNumber?: number;
  pictureContent?: object | null;
  videoContent?: object | null;
  textContent?: { text: string } | null;
}

/** Nobody can tell two cards with the same word apart, as both "M" of "MAMA": they may change places. */
export function rightOrder<Entry extends Card>(entries: readonly Entry[], guessed: readonly (number | '')[]): Entry[] {
  const order = [...entries].sort((first, second) => (first.orderNumber ?? 0) - (second.orderNumber ?? 0));
  guessed.forEach((id, place) => {
    const known = order.findIndex((entry) => entry.id === id);
    const [own, right] = [order[known], order[place]];
    if (!own || !right || !wordOf(own) || wordOf(own) !== wordOf(right)) return;
    [order[known], order[place]] = [right, own];
  });
  return order;
}

function wordOf({ pictureContent, videoContent, textContent }: Card): string {
  return pictureContent || videoContent ? '' : (textContent?.text.trim() ?? '');
}
