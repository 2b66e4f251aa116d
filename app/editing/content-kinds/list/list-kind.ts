/*
 * Describes lists to the editor, which take a whole page and show an icon on its card.
 */
import type { MainKind } from '../content-kind';

export const listKind: MainKind<'ListContent'> = {
  name: 'Liste',
  icon: 'list_check',
  needsWholePage: true,
  previewIcon: () => 'list_check',
  read: (request) => request.listContents ?? [],
  // The request may come without this array, so the first list creates it.
  write: (request, { content }) => (request.listContents ??= []).push(content),
};
