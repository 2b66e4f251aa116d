/*
 * Renders the page component with faked services and checks it from outside, through its DOM, its
 * public methods and the record it is given. Each test gets its own fixture from `setup`, which
 * fills the page before the first rendering and hands back `set` for later changes. Because the
 * fixture detects changes by itself, a test that changes an input waits for `whenStable` and then
 * reads the DOM. The pages are tile faces by default, so the component never loads its playback
 * here.
 */
import { TestBed } from '@angular/core/testing';
import { BoxLocation } from '../model/contents/box-location';
import { CheckboxContent } from '../model/contents/checkbox-content';
import type { CompositionContent } from '../model/contents/composition-content';
import { InputboxContent } from '../model/contents/inputbox-content';
import { Direction } from '../model/options/direction';
import { ScalingMode } from '../model/options/scaling-mode';
import { aPage, aPictureWithBoxes, aText } from '../testing/a-page';
import { fakeServices } from '../testing/core-service';
import { ContentDisplayComponent } from './content-display.component';

const picture = { filePath: 'http://core/files/pictures/1', style: { scaleType: ScalingMode.ScaleToFit, size: 100 } };

/**
 * `inputs` is spread last, so a test can override the defaults.
 */
function setup(contents: Partial<CompositionContent>[], inputs: Record<string, unknown> = {}) {
  const requests = fakeServices();
  const fixture = TestBed.createComponent(ContentDisplayComponent);
  // `setInput` marks the component as changed and leads to `ngOnChanges`, which writing to a field
  // would not do.
  const set = (changes: Record<string, unknown>) => {
    for (const [name, value] of Object.entries(changes)) fixture.componentRef.setInput(name, value);
  };
  set({ isPanelContent: true, contentDescriptor: aPage(contents), ...inputs });
  fixture.autoDetectChanges();
  return { requests, fixture, set, display: fixture.componentInstance, element: fixture.nativeElement as HTMLElement };
}

it('is the face of a tile, which asks for nothing but its picture', async () => {
  const { fixture, element, requests } = setup([{ pictureContents: [picture], textContents: [aText('Bus', 'Bottom'), aText('')] }], {
    disablePointerEvents: true,
  });
  await fixture.whenStable();
  expect(element.textContent?.trim()).toBe('Bus');
  expect(element.inert).toBe(true);
  // Exactly one request for the picture must be open; `verify` then fails on any other that is
  // left.
  requests.expectOne(picture.filePath);
  requests.verify();
});

// A lone text at the top floats, but a picture in the same cell takes that away. In the centre it
// floats even with a picture.
it.each([
  { position: 'Top', beside: {}, floats: true },
  { position: 'Top', beside: { pictureContents: [picture] }, floats: false },
  {
    position: 'Bottom',
    beside: { openEndedQuestion: { points: 1, questions: [], _openEndedQuestionTaskContentMarker: undefined } },
    floats: false,
  },
  { position: 'Center', beside: { pictureContents: [picture] }, floats: true },
])('lays a text over its cell: $position, beside $beside: $floats', ({ position, beside, floats }) => {
  const { element } = setup([{ textContents: [aText('Bus', position)], ...beside }]);
  expect(element.querySelector('.text')?.classList.contains('floating')).toBe(floats);
});

it('remembers what was ticked and written on a page', async () => {
  // Loads the lazy chunk beforehand, so that the component's own import of it resolves quickly.
  await import('./cell-contents.component');
  const location = new BoxLocation(0, 0, 10, 10);
  const caption = { text: 'Gegossen', position: Direction.East, style: { fontFamily: 'Arial', color: 'black', scale: 1 } };
  const boxes = aPictureWithBoxes({
    pictureContent: picture,
    checkboxContents: [new CheckboxContent(7, location, null, caption)],
    inputboxContents: [new InputboxContent(8, location, null, 'Name')],
  });
  // The displays write into this very object, so it outlives the page and can be compared at the
  // end.
  const record = { contentId: 1, checkboxInteractions: [], inputboxInteractions: [] };
  const { fixture, element, set } = setup([{ pictureWithSubContents: [boxes] }], { pageInteractionData: record });
  // Looked up anew on each call, since turning the page replaces the element.
  const checkbox = () => element.querySelector<HTMLElement>('[role=checkbox]')!;
  // Leaves for an empty page without a record and comes back with the same one. Waiting in between
  // makes sure that the boxes are really removed and built again from the record.
  const turnPage = async () => {
    set({ contentDescriptor: aPage([{}]), pageInteractionData: undefined });
    await fixture.whenStable();
    set({ contentDescriptor: aPage([{ pictureWithSubContents: [boxes] }]), pageInteractionData: record });
    await fixture.whenStable();
  };

  await vi.waitFor(() => expect(checkbox()).not.toBeNull());
  checkbox().click();
  const textbox = element.querySelector('textarea')!;
  textbox.value = 'Ada';
  // Setting `value` from a script fires no event, so the component would not notice the text
  // without this one.
  textbox.dispatchEvent(new Event('input'));
  await turnPage();
  expect(checkbox().ariaChecked).toBe('true');
  expect(element.querySelector('textarea')!.value).toBe('Ada');

  // The second click unticks the box: its entry stays with `checked: false`, and no second entry
  // for box 7 appears.
  checkbox().click();
  expect(record).toEqual({
    contentId: 1,
    checkboxInteractions: [{ checkboxId: 7, checked: false }],
    inputboxInteractions: [{ inputboxId: 8, text: 'Ada' }],
  });
});

it('is light again when the page with the full-screen video has gone', async () => {
  const { display, element, fixture, set } = setup([{}]);
  const isDark = async () => {
    await fixture.whenStable();
    return !!element.querySelector('.shade');
  };
  display.showFullscreen(display.cells()[0].content, true);
  expect(await isDark()).toBe(true);
  // Nobody calls `showFullscreen` with `false`: the new page alone resets the content that covers
  // it.
  set({ contentDescriptor: aPage([{}]) });
  expect(await isDark()).toBe(false);
});

it('offers a step to its surveys before the page itself takes it', () => {
  const { display } = setup([{}, {}]);
  const taken: string[] = [];
  // Stands in for a survey and notes its name for each step it takes. With 2 questions `next`
  // moves from 0 to 1 and then refuses. `index--` yields the old value, so the step from 1 to 0
  // still counts as taken.
  const survey = (name: string, questions: number) => {
    const step = (isLeft: boolean) => (isLeft ? !!taken.push(name) : false);
    let index = 0;
    return {
      next: () => step(index < questions - 1 && !!++index),
      previous: () => step(index > 0 && !!index--),
      get hasPrevious() {
        return index > 0;
      },
      shouldBlockNext: false,
      get currentIndex() {
        return index;
      },
    };
  };
  // Without any survey no step is taken and the index falls back to 0.
  expect([display.next(), display.hasPrevious, display.currentIndex]).toEqual([false, false, 0]);

  // Displays are matched to cells by the identity of `content`, so the objects must come from the
  // component's own cells.
  const [first, second] = display.cells().map(({ content }) => content);
  const show = (content: CompositionContent, steps: ReturnType<typeof survey>) => ({ content, display: { steps } as never });
  // In the order in which they have loaded.
  display.displays.set([show(second, survey('second', 2)), show(first, survey('first', 2))]);
  // The first survey takes one step, then refuses and lets the second have the next; the third
  // call finds both at their end.
  expect([display.next(), display.next(), display.next()]).toEqual([true, true, false]);
  expect([display.hasPrevious, display.currentIndex]).toEqual([true, 1]);
  // Backwards the second survey is asked first, although it also comes first in `displays`: cell
  // order decides, not loading order.
  expect([display.previous(), display.previous(), display.previous()]).toEqual([true, true, false]);
  expect(taken).toEqual(['first', 'second', 'second', 'first']);
});
