/*
 * Drives `ZoomService` with made-up touch events on an element outside the page, and reads the
 * outcome from its transform and from the scales it reports. Recording begins right after
 * `initZoom`, and the current scale is replayed to a new subscriber, so each list of scales begins
 * with 1.
 */
import { TestBed } from '@angular/core/testing';
import { ZoomService } from './zoom.service';

describe('pinch zoom', () => {
  const setup = () => {
    const service = TestBed.inject(ZoomService);
    const element = document.createElement('div');
    const scales: number[] = [];
    service.initZoom(element, 4, 0.5);
    service.getCurrentScale$(element).subscribe((scale) => scales.push(scale));
    const touch = (type: string, ...fingers: [number, number][]) => {
      const touches = fingers.map(([clientX, clientY]) => ({ clientX, clientY }));
      // Without `cancelable`, `defaultPrevented` would stay false even after `preventDefault`.
      const event = Object.assign(new Event(type, { cancelable: true }), { touches });
      element.dispatchEvent(event);
      return event;
    };
    return { service, element, scales, touch };
  };

  it('scales with the distance of the fingers and moves with their middle', () => {
    const { element, touch } = setup();
    // The middle starts at 0, 0.
    touch('touchstart', [-50, 0], [50, 0]);
    // The distance grows from 100 to 200, hence scale 2, and the middle moves from 0, 0 to 10, 10.
    const event = touch('touchmove', [-90, 10], [110, 10]);
    expect(element.style.transform).toBe('scale(2) translate(10px, 10px)');
    expect(event.defaultPrevented).toBe(true);
  });

  it('keeps to its limits', () => {
    const { scales, touch } = setup();
    touch('touchstart', [0, 0], [100, 0]);
    // 1 * 900 / 100 is cut to 4; the next move gives 4 * 9 / 900 = 0.04, raised to 0.5.
    touch('touchmove', [0, 0], [900, 0]);
    touch('touchmove', [0, 0], [9, 0]);
    expect(scales).toEqual([1, 4, 0.5]);
  });

  it('waits while there are not exactly two fingers, and starts afresh afterwards', () => {
    const { scales, touch } = setup();
    touch('touchstart', [0, 0], [100, 0]);
    touch('touchmove', [0, 0], [300, 0], [5, 5]);
    // Two fingers stay, so they are measured anew: the next move counts 300 / 200 = 1.5, not 300 /
    // 100 = 3.
    touch('touchend', [0, 0], [200, 0]);
    touch('touchmove', [0, 0], [300, 0]);
    expect(scales).toEqual([1, 1.5]);
    touch('touchend', [0, 0]);
    touch('touchmove', [0, 0], [600, 0]);
    expect(scales).toEqual([1, 1.5]);
  });

  it('can be switched off, reset and removed', () => {
    const { service, element, scales, touch } = setup();
    service.disableZoom(element);
    // No pinch begins while zoom is off, so the move after `enableZoom` has nothing to compare
    // with. The second 1 comes from `resetZoom`.
    touch('touchstart', [0, 0], [100, 0]);
    service.enableZoom(element);
    touch('touchmove', [0, 0], [200, 0]);
    service.resetZoom(element);
    expect(scales).toEqual([1, 1]);
    expect(() => service.initZoom(element)).toThrow('Zoom is already initialized for this element');
    service.removeZoom(element);
    touch('touchstart', [0, 0], [100, 0]);
    touch('touchmove', [0, 0], [200, 0]);
    expect(scales).toEqual([1, 1]);
    expect(() => service.resetZoom(element)).toThrow('Zoom is not initialized for this element');
  });
});
