/*
 * Describes games to the editor: they take a whole page, show an icon on its card and lie in a
 * list of the request.
 */
import type { MainKind } from '../content-kind';

export const gameKind: MainKind<'GameContent'> = {
  name: 'Spiel',
  icon: 'stadia_controller',
  needsWholePage: true,
  previewIcon: () => 'stadia_controller',
  read: (request) => request.gameContents,
  write: (request, { content }) => request.gameContents.push(content),
};
