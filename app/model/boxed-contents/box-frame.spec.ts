/*
 * Pins down how frame values become CSS and canvas numbers, mostly with input that is missing, out
 * of range or unknown. The tests need a DOM, since one writes the result onto a real element. The
 * last test covers the area palette and how its colours repeat.
 */
import { DefaultBoxedContentStyle } from '../options/default-boxed-content-style';
import { areaColorWithOpacity, areaColorWithoutWhite } from './area-palette';
import {
  audioIconOffset,
  audioIconPlacement,
  backgroundFill,
  borderCss,
  borderRadiusPixels,
  borderRadiusRem,
  boxCss,
  normalizeFrame,
} from './box-frame';
import { BoxedContentStateStyle, BoxedContentStyle } from './boxed-content-style';

describe('frame of a box', () => {
  // Each row holds the radius, its rem text and its pixels; 5 is half a rem, which makes 8 pixels
  // at a root font size of 16.
  it.each([
    [80, '5rem', 80],
    [-3, '0rem', 0],
    [undefined, '0rem', 0],
    [NaN, '0rem', 0],
    [5, '0.5rem', 8],
  ])('limits the corner radius %s to %s', (borderRadius, rem, pixels) => {
    expect(borderRadiusRem({ borderRadius })).toBe(rem);
    expect(borderRadiusPixels({ borderRadius })).toBe(pixels);
  });

  // The opacity replaces an alpha that the colour brings along, as with "cc" and 0.9. An opacity
  // of 7 is limited to 1, and a colour name stays as it is.
  it.each([
    ['#ff0000', 0, 'transparent'],
    ['#abc', 0.5, 'rgba(170, 187, 204, 0.5)'],
    ['#ff8000cc', 7, 'rgba(255, 128, 0, 1)'],
    ['rgba(1, 2, 3, 0.9)', 0.25, 'rgba(1, 2, 3, 0.25)'],
    ['rgb(1,2,3)', 1, 'rgba(1, 2, 3, 1)'],
    ['lightblue', 0.5, 'lightblue'],
    [undefined, 1, 'rgba(255, 255, 255, 1)'],
  ])('fills with %s at opacity %s', (backgroundColor, backgroundOpacity, fill) => {
    expect(backgroundFill({ backgroundColor, backgroundOpacity })).toBe(fill);
  });

  it('places the loudspeaker by its position, at the lower right for any other text', () => {
    const place = (audioIconPosition: string) => audioIconPlacement({ audioIconPosition });
    expect(place('center')).toEqual({ left: '50%', top: '50%', transform: 'translateY(-50%) translateX(-50%)' });
    expect(place('top-center')).toEqual({ left: '50%', top: '4px', transform: 'translateX(-50%)' });
    expect(place('somewhere')).toEqual({ right: '4px', bottom: '4px', transform: '' });
    // x is 100 - 20 - 4 = 76 at the right edge; y is (50 - 20) / 2 = 15 in the middle.
    expect(audioIconOffset('center-right', 100, 50, 20, 4)).toEqual({ x: 76, y: 15 });
    expect(audioIconOffset('center', 100, 50, 20, 4)).toEqual({ x: 40, y: 15 });
  });

  it('writes the look of a state onto an element', () => {
    const element = document.createElement('div');
    Object.assign(element.style, boxCss(DefaultBoxedContentStyle.normal, 10));
    // Read back from the element, so the colour appears in the form that the DOM gives it.
    expect(element.style.border).toBe('3px solid rgb(128, 128, 128)');
    expect(element.style.borderRadius).toBe('1rem');
    expect(element.style.boxShadow).toContain('5px 5px 5px -2px');
    expect(borderCss({ borderSize: -1, borderStyle: 'dotted', borderColor: 'red' })).toBe('0px dotted red');
  });

  // The cast is needed because both states lack the background and loudspeaker fields that the
  // type demands.
  it('fills a half-empty frame in place', () => {
    const state = { borderColor: 'red', borderSize: 1, borderStyle: 'solid', hasShadow: false };
    const frame = { normal: { ...state }, active: { ...state, backgroundOpacity: 3 }, borderRadius: 99 };
    const filled = normalizeFrame(frame as unknown as BoxedContentStyle);
    // `toBe` demands the very same object, since callers may go on using the frame they passed in.
    expect(filled).toBe(frame);
    expect(filled.normal).toEqual(new BoxedContentStateStyle('red', 1, 'solid', false, '#ffffff', 0, false, 'bottom-right'));
    expect(filled.active.backgroundOpacity).toBe(1);
    expect(filled.borderRadius).toBe(50);
  });
});

// Index 12 is 12 % 12 + 1 = 1, red; index 13 is place 1 of the list without white, green.
it('goes round the palette of areas without its white', () => {
  expect(areaColorWithoutWhite(12)).toBe('rgba(255, 0, 0, 0.3)');
  expect(areaColorWithOpacity(13, 1)).toBe('rgba(0, 255, 0, 1)');
});
