/*
 * Checks the order in which a frame is found, and that a computed signal follows the system's
 * frame from the built-in default to the answer and on to a frame set directly. A Subject takes
 * the place of the request, so the test decides when the answer arrives.
 */
import { computed } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { BoxedContentStyle } from '../../../model/boxed-contents/boxed-content-style';
import { DefaultBoxedContentStyle } from '../../../model/options/default-boxed-content-style';
import { SystemVariablesService } from '../system-variables/system-variables.service';
import { BoxedContentStyleResolver } from './boxed-content-style-resolver';

it('draws a box without any frame at once and again when the system has told its own', () => {
  const answer = new Subject<BoxedContentStyle>();
  const getDefaultBoxedContentStyle = vi.fn(() => answer);
  TestBed.configureTestingModule({
    providers: [{ provide: SystemVariablesService, useValue: { getDefaultBoxedContentStyle } }],
  });
  const resolver = TestBed.inject(BoxedContentStyleResolver);
  const { normal, active } = DefaultBoxedContentStyle;
  const [own, panels] = [new BoxedContentStyle(normal, active, 1), new BoxedContentStyle(normal, active, 2)];
  expect(resolver.resolve(own, panels)).toBe(own);
  expect(resolver.resolve(null, panels)).toBe(panels);
  expect(getDefaultBoxedContentStyle).not.toHaveBeenCalled();

  const radius = computed(() => resolver.resolve(null, undefined).borderRadius);
  expect(radius()).toBe(5);
  answer.next(new BoxedContentStyle(normal, active, 30));
  expect(radius()).toBe(30);
  resolver.updateSystemDefault(panels);
  expect(radius()).toBe(2);
  // The signal was worked out three times, but within the ten minutes before the next reload, so
  // one request serves them all.
  expect(getDefaultBoxedContentStyle).toHaveBeenCalledTimes(1);
});
