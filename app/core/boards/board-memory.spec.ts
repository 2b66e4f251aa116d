/*
 * Checks two memories that expire: the cache of parent boards, driven by fake timers, and the
 * clipboard for panels, read through newly created services and a mocked clock.
 */
import { TestBed } from '@angular/core/testing';
import { UserService } from '../session/current-user/user.service';
import type { Grid } from '../../model/board/grid';
import { PanelClipboardService } from './panel-clipboard.service';
import { ParentGridCache } from './parent-grid-cache';

describe('what is remembered between boards', () => {
  it('is the parent board, for a quarter of an hour', () => {
    vi.useFakeTimers();
    const cache = new ParentGridCache();
    const parent = { id: 1 } as Grid;
    cache.addParentGrid(parent, 5);
    // One millisecond before 900,000 the entry is still there, and at 900,000 it is gone. The text
    // '5' finds what was stored under the number 5.
    vi.advanceTimersByTime(15 * 60_000 - 1);
    expect(cache.getParentGrid('5')?.grid).toBe(parent);
    vi.advanceTimersByTime(1);
    expect(cache.getParentGrid(5)).toBeUndefined();
    vi.useRealTimers();
  });

  it('is the panel cut or copied last, until it is pasted, in whatever tab of the same person', () => {
    // Resetting the module gives a new service instance, so what a later tab finds must lie
    // outside the instance.
    const tabOf = (person: string) => {
      TestBed.resetTestingModule().configureTestingModule({ providers: [{ provide: UserService, useValue: { person: () => person } }] });
      return TestBed.inject(PanelClipboardService);
    };
    const clipboard = tabOf('lena');
    clipboard.copyPanelId(5);
    clipboard.cutPanelId(7);
    expect(tabOf('karim').popPanelId()).toBeUndefined();
    clipboard.cutPanelId(7);
    expect(tabOf('lena').popPanelId()).toEqual({ id: 7, isCut: true });
    expect(tabOf('lena').popPanelId()).toBeUndefined();

    clipboard.copyPanelId(5);
    // One millisecond more than an hour.
    const anHourLater = Date.now() + 3_600_001;
    vi.spyOn(Date, 'now').mockReturnValue(anHourLater);
    expect(tabOf('lena').popPanelId()).toBeUndefined();
  });
});
