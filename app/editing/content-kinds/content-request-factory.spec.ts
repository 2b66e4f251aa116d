/*
 * Checks that new texts take their style from the system's settings once these arrive, and keep
 * the last known one when a later request fails. A second test checks how the widths of a picture
 * and a window become a percentage.
 */
import { TestBed } from '@angular/core/testing';
import { NEVER, Subject, throwError } from 'rxjs';
import { SystemVariablesService } from '../../core/resources/system-variables/system-variables.service';
import { pictureSize } from './picture/picture-size';
import { ContentRequestFactory } from './content-request-factory';

it('gives new texts the style that the system has for tiles and pages, once it is known', () => {
  // Subjects emit nothing until told to, so the first expectations see the factory before any
  // answer.
  const styles = { panel: new Subject(), page: new Subject() };
  const getDefaultFontStyle = vi.fn((target: 'panel' | 'page') => styles[target]);
  // `NEVER` keeps the subscription in the factory's constructor quiet, so styles are fetched only
  // where the test asks for it.
  TestBed.configureTestingModule({
    providers: [{ provide: SystemVariablesService, useValue: { getDefaultFontStyle, textStyleChange$: NEVER } }],
  });
  const factory = TestBed.inject(ContentRequestFactory);
  factory.fetchFontStyle();
  const usual = { fontFamily: 'Arial, sans-serif', scale: 1, color: 'black' };
  expect(factory.createTextContentRequest()).toMatchObject({ text: 'Neuer Text', position: 'Bottom', style: usual });
  // Checkboxes have a fallback of their own, without the generic family.
  expect(factory.createCheckboxContentRequest().caption?.style.fontFamily).toBe('Arial');

  styles.page.next({ family: 'Lexend', scale: 2, color: '#123' });
  // An empty family and a missing scale count as not set, so only the colour differs from the
  // usual style.
  styles.panel.next({ family: '', scale: undefined, color: 'red' });
  expect(factory.createTextContentStyleRequest('page')).toMatchObject({ fontFamily: 'Lexend', scale: 2, color: '#123' });
  expect(factory.createTextContentStyleRequest('panel')).toMatchObject({ ...usual, color: 'red' });
  expect(factory.createTextContentStyleRequest('none')).toMatchObject(usual);
  expect(factory.createCheckboxContentRequest().caption?.style.fontFamily).toBe('Lexend');

  // From here on each fetch fails. Only an answer overwrites a stored style, so 'Lexend' must
  // survive.
  getDefaultFontStyle.mockReturnValue(throwError(() => new Error('offline')) as never);
  factory.fetchFontStyle();
  expect(factory.createTextContentStyleRequest('page').fontFamily).toBe('Lexend');
});

// 500 of 1920 pixels are about 26 percent and give 30, while 480 are exactly 25 and stay so, which
// fits rounding up in steps of five. Pictures wider than the window stop at 100.
it.each([
  [500, 1920, 30],
  [480, 1920, 25],
  [1920, 1920, 100],
  [4000, 1920, 100],
])('shows a picture of %i pixels in a window of %i at %i percent', (picture, window, size) => {
  expect(pictureSize(picture, window)).toBe(size);
});
