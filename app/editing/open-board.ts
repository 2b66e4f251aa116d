import { addresses } from '../core/navigation/addresses';

/** Shows the board of a person or a terminal in a tab of its own; without a board the start of the application. */
export function openBoard(document: Document, gridId: number | null | undefined): void {
  const { origin } = document.location;
  document.defaultView?.open(gridId && gridId > 0 ? origin + addresses.grid(gridId, []) : origin, '_blank');
}
