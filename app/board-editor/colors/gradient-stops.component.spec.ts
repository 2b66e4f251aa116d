/*
 * Checks how a gradient's stops follow the pointer and the arrow keys, and when stops can be
 * removed or added. A helper renders the component, feeds every list it emits back into its input
 * as a parent would, and returns functions that send events to a knob and read the stops. The
 * tests await each event, because the next one has to meet the page as the last one left it.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { UserService } from '../../core/session/current-user/user.service';
import type { GradientColor } from '../../model/board/grid-background';
import { fakeServices } from '../../testing/core-service';
import { replaceMembers } from '../../testing/replace-members';
import { GradientStopsComponent } from './gradient-stops.component';

/** A bar of 200 pixels, so that a percent is 2 pixels. */
async function show(...percentages: number[]) {
  fakeServices([provideRouter([]), { provide: UserService, useValue: {} }]);
  // The events sent below are mouse events without a pointer id, so the real method would have no
  // pointer to capture.
  replaceMembers(Element.prototype, { setPointerCapture: () => undefined });
  const fixture = TestBed.createComponent(GradientStopsComponent);
  // The last digit of a colour is the stop's first index and tells the stops apart after sorting;
  // this works for up to ten.
  let stops: GradientColor[] = percentages.map((percentage, index) => ({ color: `#00000${index}`, percentage }));
  fixture.componentInstance.stopsChange.subscribe((changed) => fixture.componentRef.setInput('stops', (stops = changed)));
  fixture.componentRef.setInput('stops', stops);
  fixture.autoDetectChanges();
  await fixture.whenStable();
  const page = fixture.nativeElement as HTMLElement;
  page.querySelector('.bar')!.getBoundingClientRect = () => ({ left: 0, width: 200 }) as DOMRect;
  const knob = (index: number) => page.querySelectorAll('.knob')[index];
  // Looks the knob up anew for each event, since sorting can put another stop at that index.
  const send = async (index: number, event: Event) => {
    knob(index).dispatchEvent(event);
    await fixture.whenStable();
  };
  return {
    page,
    point: (index: number, type: string, clientX = 0) => send(index, new MouseEvent(type, { clientX })),
    press: (index: number, key: string) => send(index, new KeyboardEvent('keydown', { key })),
    stops: () => stops.map(({ color, percentage }) => `${color.at(-1)} ${percentage}`),
  };
}

describe('the stops of a gradient', () => {
  it('may pass each other while one is dragged, and change places when it is let go', async () => {
    const { point, stops } = await show(10, 50);
    await point(0, 'pointerdown', 30);
    expect(stops()).toEqual(['0 15', '1 50']);
    // 141 of 200 pixels are 70.5 percent, rounded to 71. The stop has passed its neighbour but is
    // still the first in the list.
    await point(0, 'pointermove', 141);
    expect(stops()).toEqual(['0 71', '1 50']);
    // Far beyond the bar's end, so it is cut to 100.
    await point(0, 'pointermove', 900);
    await point(0, 'pointerup');
    expect(stops()).toEqual(['1 50', '0 100']);
    await point(0, 'pointermove', 20); // nothing is pressed any more
    expect(stops()).toEqual(['1 50', '0 100']);
  });

  it('move by keys as far as the next one', async () => {
    const { press, stops } = await show(10, 11);
    await press(0, 'ArrowRight');
    // This would lead to 12, but the next stop at 11 holds it back.
    await press(0, 'ArrowRight');
    expect(stops()).toEqual(['0 11', '1 11']);
    await press(0, 'ArrowLeft');
    expect(stops()).toEqual(['0 10', '1 11']);
  });

  it.each([
    [1, true, true],
    [2, true, true],
    [3, false, true],
    [10, false, false],
  ])('of which there are %i: none can go %s, one can be added %s', async (count, isFixed, canAdd) => {
    const { page } = await show(...Array.from({ length: count }, (_, index) => index));
    expect(page.querySelector<HTMLButtonElement>('.stop p-button button')?.disabled).toBe(isFixed);
    expect(!!page.querySelector('.add')).toBe(canAdd);
  });
});
