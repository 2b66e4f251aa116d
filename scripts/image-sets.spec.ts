/*
 * Compares each default set's folder with its type's slots. Both lists are sorted and must be
 * equal, so a surplus file fails as well as a missing one.
 */
import { readdirSync } from 'node:fs';
import { expect, it } from 'vitest';
import { imageSetTypes } from '../app/widgets/image-sets/image-set-types';

it('has a picture for every slot of every default image set', () => {
  for (const { slots, folder, defaultSets } of Object.values(imageSetTypes)) {
    for (const { value: set } of defaultSets) {
      const files = readdirSync(new URL(`../assets/imagesets/${folder}/${set}`, import.meta.url));
      expect(files.sort()).toEqual(slots.map(({ value }) => `${value}.png`).sort());
    }
  }
});
