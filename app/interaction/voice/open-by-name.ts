import type { InteractionService } from '../interaction.service';
import { findNamed } from './spoken-text';

/** As if somebody had touched it. Without a name it is, in a scan, what is being read. Tells whether there is such a thing. */
export function openByName(interactionService: InteractionService, text: string): boolean {
  const { tiles, selectedTile } = interactionService;
  const named = findNamed(text, tiles, (tile) => tile.panel().name);
  const tile = named ?? (interactionService.getIsScanning() ? selectedTile : undefined);
  if (tile) interactionService.choose(() => tile.onMagicClick(), tile).catch((error: unknown) => console.error(error));
  return !!tile;
}
