import type { OrderingEntryRequest } from '../../../model/mappers/records/task.record';
import { hasContent } from '../../../tasks/shared/item-content';

/** As participants have to put them. Their list keeps the order in which they were made. */
export function inRightOrder<Entry extends OrderingEntryRequest>(entries: readonly Entry[]): Entry[] {
  return [...entries].sort((a, b) => a.orderNumber - b.orderNumber);
}

/** Gives every entry its number again, from 0 without gaps. */
export function renumber(shown: readonly OrderingEntryRequest[]): void {
  shown.forEach((entry, orderNumber) => (entry.orderNumber = orderNumber));
}

/** Participants get the answers as they were made, and so in the right order already. */
export function startsSolved({ entriesToOrder }: { entriesToOrder: readonly OrderingEntryRequest[] }): boolean {
  const shown = entriesToOrder.filter(hasContent);
  return shown.length > 1 && inRightOrder(shown).every((entry, index) => entry === shown[index]);
}

export function orderingProblem({ entriesToOrder }: { entriesToOrder: readonly OrderingEntryRequest[] }): string | undefined {
  return entriesToOrder.filter(hasContent).length < 2 ? 'Es müssen mindestens 2 Antworten vorhanden sein.' : undefined;
}
