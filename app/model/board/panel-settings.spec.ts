/*
 * Checks that a cloned `PanelSettings` is independent of its source at every level, and that
 * switching random page order off also clears the single random page while other settings stay.
 */
import { DefaultBoxedContentStyle } from '../options/default-boxed-content-style';
import { PanelColor } from './panel-color';
import { clonePanelSettings, createPanelSettings, withRandomPageOrder } from './panel-settings';

describe('panel settings', () => {
  it('are copied with all they hold, down to frame and colours', () => {
    const settings = {
      ...createPanelSettings(),
      backgroundAudio: 7,
      newPanelMarkingTime: 0,
      boxedContentStyle: structuredClone(DefaultBoxedContentStyle),
      backgroundColor: new PanelColor('#ff0000ff', '#00ff00ff', '#0000ffff'),
    };
    // `structuredClone` makes a plain object of the `PanelColor`, so the final check clones
    // `settings` again to compare like with like.
    const original = structuredClone(settings);
    const copy = clonePanelSettings(settings);
    expect(copy).toEqual(settings);
    copy.boxedContentStyle!.active.borderColor = 'blue';
    copy.backgroundColor!.normal = '#123456ff';
    expect(structuredClone(settings)).toEqual(original);
  });

  it('lose only what goes with pages at random when the order is fixed again', () => {
    const atRandom = { ...createPanelSettings(), randomPageOrder: true, showSingleRandomPage: true, logActivity: true };
    expect(withRandomPageOrder(atRandom, false)).toEqual({ ...atRandom, randomPageOrder: false, showSingleRandomPage: false });
    // Turning random order on leaves `showSingleRandomPage` as it was, here false.
    const inOrder = { ...createPanelSettings(), logActivity: true };
    expect(withRandomPageOrder(inOrder, true)).toEqual({ ...inOrder, randomPageOrder: true });
  });
});
