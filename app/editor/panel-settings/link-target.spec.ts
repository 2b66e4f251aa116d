/*
 * Checks findLinkTarget on a small table of links: 1 leads over 2 to 3, 4 and 5 lead to each
 * other, and 6 leads to 9, the panel being linked.
 */
import { type Observable, of, throwError } from 'rxjs';
import type { Panel } from '../../model/board/panel';
import { aPanel } from '../../testing/a-panel';
import { findLinkTarget } from './link-target';

describe('the target of a link', () => {
  const links: Record<number, number | undefined> = { 1: 2, 2: 3, 3: undefined, 4: 5, 5: 4, 6: 9 };
  // "in" tells panel 3, listed without a link, from panel 7, which is not listed and fails.
  const getById = (id: number): Observable<Panel> =>
    id in links ? of(aPanel({ id, linkedPanelId: links[id] })) : throwError(() => new Error('not found'));

  it('lies behind all links', async () => {
    expect((await findLinkTarget(9, 1, getById)).id).toBe(3);
  });

  it.each([
    ['a ring', 4, 'lead back'],
    ['the panel itself', 6, 'lead back'],
    ['a panel that is gone', 7, 'not found'],
  ])('is missing where links lead to %s', async (_, id, message) => {
    await expect(findLinkTarget(9, id, getById)).rejects.toThrow(message);
  });
});
