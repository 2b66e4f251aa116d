/*
 * Sends made-up touch events to a tile under fake timers and checks whether a context menu event
 * comes back from the listeners that `LongPress` puts on the document.
 */
import { TestBed } from '@angular/core/testing';
import { LongPress } from './long-press';

describe('a finger on a tile', () => {
  const tile = document.createElement('div');
  const menuAsked = vi.fn((event: MouseEvent) => [event.clientX, event.clientY]);
  const touch = (type: string, clientX = 3) =>
    tile.dispatchEvent(Object.assign(new Event(type, { bubbles: true, cancelable: true }), { touches: [{ clientX, clientY: 4 }] }));

  beforeEach(() => {
    tile.className = 'touchable';
    tile.addEventListener('contextmenu', menuAsked);
    document.body.append(tile);
    vi.useFakeTimers();
    menuAsked.mockClear();
    TestBed.inject(LongPress);
  });

  it('asks for the menu when it rests', () => {
    touch('touchstart');
    touch('touchmove', 5); // no finger is quite still
    vi.advanceTimersByTime(499);
    expect(menuAsked).not.toHaveBeenCalled();
    vi.advanceTimersByTime(1);
    // The menu opens where the finger came down, not at the 5 it drifted to: 2 pixels are within
    // the tolerance of 10.
    expect(menuAsked).toHaveReturnedWith([3, 4]);
  });

  it.each(['touchmove', 'touchend'])('does not when it is short: %s', (type) => {
    touch('touchstart');
    vi.advanceTimersByTime(400);
    // 30 lies 27 pixels from the start, so the move cancels; `touchend` cancels whatever its
    // position.
    touch(type, 30);
    vi.advanceTimersByTime(1000);
    expect(menuAsked).not.toHaveBeenCalled();
  });
});
