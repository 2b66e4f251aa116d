/*
 * Plays a store of panels with a set of ids and checks the same links again after the set has
 * changed.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { PanelService } from '../../core/boards/panel.service';
import { BrokenLinks } from './broken-links';

it('finds the links of a board that lead nowhere, and needs one question when there are none', async () => {
  const existing = new Set([1, 2, 3, 4, 5]);
  const getCount = vi.fn(({ ids }: { ids: number[] }) => of(ids.filter((id) => existing.has(id)).length));
  TestBed.configureTestingModule({ providers: [{ provide: PanelService, useValue: { getCount } }] });
  const links = TestBed.inject(BrokenLinks);
  const check = async () => {
    for (const id of [1, 2, 3, 3, 4, 5]) links.check(id);
    // The request waits in a microtask queued by the first check; this later one resumes after it.
    await Promise.resolve();
    return [1, 2, 3, 4, 5].filter((id) => links.has(id));
  };
  expect(await check()).toEqual([]);
  expect(getCount).toHaveBeenCalledOnce();

  existing.delete(2);
  existing.delete(5);
  // 3 of 5 exist, so the ids are halved into 1, 2, 3 and 4, 5 and asked again.
  expect(await check()).toEqual([2, 5]);

  existing.add(2);
  expect(await check()).toEqual([5]);
});
