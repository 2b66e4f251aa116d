/*
 * Checks on disk that the file name behind each icon key has an SVG in assets/icons, and reports
 * the names without one.
 */
import { existsSync } from 'node:fs';
import { expect, it } from 'vitest';
import { iconFilesByKey } from '../app/shell/icon/icon-classes';

it('has a drawing for every icon class', () => {
  const files = iconFilesByKey();
  expect(Object.keys(files).length).toBeGreaterThan(200);
  const missing = Object.values(files).filter((file) => !existsSync(new URL(`../assets/icons/${file}.svg`, import.meta.url)));
  expect(missing).toEqual([]);
});
