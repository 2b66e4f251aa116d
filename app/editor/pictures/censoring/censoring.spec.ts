/*
 * Checks the censoring in three parts: settings that survive in localStorage, effects that are
 * strong enough for the size of a face, and outlines that stay in place when a rectangle becomes
 * an ellipse. The first part builds the service anew for each stored state, the others call plain
 * functions.
 */
import { TestBed } from '@angular/core/testing';
import Konva from 'konva';
import { fakeCanvas } from '../../../testing/fake-canvas';
import { CensorSettingsService, censorShapes, censorTypes } from './censor-settings.service';
import { blockSize, blurRadius } from './effect-strength';
import { ellipseIn, outlineOf } from './shape-outline';

describe('Censoring', () => {
  it('begins with what was chosen last, as far as that can be used', () => {
    // Has to come before the service is built, so that its pause runs on the fake clock.
    vi.useFakeTimers();
    const keys = ['ImageEditor_FilterStrength', 'ImageEditor_FilterShape', 'ImageEditor_CensorType'];
    const settings = (...stored: string[]) => {
      stored.forEach((text, index) => localStorage.setItem(keys[index], text));
      // The service reads localStorage just once, when it is built. Without the reset the old
      // instance would come back.
      TestBed.resetTestingModule();
      const { strength$, shape$, censorType$ } = TestBed.inject(CensorSettingsService);
      return [strength$.value, shape$.value.value, censorType$.value.value];
    };
    expect(settings()).toEqual([10, 'ellipse', 'blur']);
    expect(settings('7', 'rect', 'pixelize')).toEqual([7, 'rect', 'pixelize']);
    expect(settings('abc', 'star', '')).toEqual([10, 'ellipse', 'blur']);

    const { strength$, shape$, censorType$ } = TestBed.inject(CensorSettingsService);
    strength$.next(3);
    strength$.next(4);
    shape$.next(censorShapes[0]);
    censorType$.next(censorTypes[0]);
    // Both strengths fall into one pause of 50 ms, so the 4 alone is stored.
    vi.advanceTimersByTime(50);
    expect(keys.map((key) => localStorage.getItem(key))).toEqual(['4', 'rect', 'black_box']);
  });

  it('hides a large face also by the weakest effect, and more by a stronger one', () => {
    const picture = { width: 900, height: 400 };
    const face = { width: 150, height: 200 };
    // Nothing is covered, so the setting decides: 900 / (1000 / 10) = 9 for the blur.
    expect([blockSize(10, []), blurRadius(10, picture, [])]).toEqual([10, 9]);
    // 100 / (1000 / 2) is 0.2, which is rounded down to 0 and then raised to the least radius, 1.
    expect(blurRadius(2, { width: 100, height: 100 }, [])).toBe(1);
    // The blur is given a tiny area besides the face: the largest one has to count.
    for (const amount of [blockSize, (strength: number) => blurRadius(strength, picture, [{ width: 5, height: 5 }, face])]) {
      const [weak, strong] = [2, 20].map((strength) => amount(strength, [face]));
      // For strength 2 it is 150 / 6 * 1.1, rounded up to 28, against a limit of about 21.4.
      // Strength 20 gives 50.
      expect(weak).toBeGreaterThan(face.width / 7);
      expect(strong).toBeGreaterThan(weak);
    }
  });

  it('keeps the place of a shape that was turned and resized when it gets another form', () => {
    fakeCanvas();
    const rectangle = new Konva.Rect({ x: 30, y: 40, width: 50, height: 20, scaleX: 2, scaleY: 3, rotation: 35 });
    const outline = outlineOf(rectangle);
    // The scale has gone into the size: 50 * 2 and 20 * 3.
    expect(outline).toEqual({ x: 30, y: 40, width: 100, height: 60, rotation: 35 });
    const back = outlineOf(new Konva.Ellipse(ellipseIn(outline)));
    // Konva places an ellipse by its centre, so the corner is computed by way of the rotation and
    // may be off by a rounding error.
    expect(back.x).toBeCloseTo(30);
    expect(back.y).toBeCloseTo(40);
    expect(back).toMatchObject({ width: 100, height: 60, rotation: 35 });
  });
});
