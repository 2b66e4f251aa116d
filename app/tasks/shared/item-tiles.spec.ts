/*
 * Renders the displays of items through TestBed and checks what reaches the DOM: the grid areas of
 * caption and picture, the loudspeaker, the way from the answer field to `text`, and the button of
 * a spoken question. `setup` creates one of the two panel displays, sets its inputs and runs
 * change detection before it returns, so that the tests can query at once. The last test builds
 * its own fixture, as it needs another component and an AudioService.
 */
import { TestBed } from '@angular/core/testing';
import { AudioService } from '../../core/media/sound/audio.service';
import type { ContentStyle } from '../../model/contents/content-style';
import { createTextQuestionContent } from '../../model/contents/question-content';
import { ScalingMode } from '../../model/options/scaling-mode';
import { fakeServices } from '../../testing/core-service';
import type { ItemContent } from './item-placement';
import { SimpleCommonContentPanelDisplayComponent } from './simple-common-content-panel-display.component';
import { TaskTextComponent } from './task-text.component';
import { TextInputPanelDisplayComponent } from './text-input-panel-display.component';

const { textContent } = createTextQuestionContent('Wie heißt du?');
const pictureContent = { filePath: '', style: { scaleType: ScalingMode.ScaleToFit, size: 100 } };
const audioContent = { file: 'a1', startsAt: 0, volume: 1 };
const at = (mainContentPosition: string, textContentPosition: string): ContentStyle => ({
  mainContentPosition,
  textContentPosition,
});

function setup(component: typeof SimpleCommonContentPanelDisplayComponent | typeof TextInputPanelDisplayComponent, content: ItemContent) {
  // Comes before the component is created, as TestBed takes no more providers once it has created
  // something.
  fakeServices();
  const fixture = TestBed.createComponent<unknown>(component);
  fixture.componentRef.setInput('content', content);
  // Set for the text field alone, because Angular reports an error for an input that a component
  // doesn't have.
  if (component === TextInputPanelDisplayComponent) fixture.componentRef.setInput('text', 'Anna');
  fixture.detectChanges();
  const element: HTMLElement = fixture.nativeElement;
  // Undefined where the selector finds nothing: by this the table below says that a part isn't
  // drawn.
  const area = (selector: string) => element.querySelector<HTMLElement>(selector)?.style.gridArea;
  return { fixture, element, area };
}

it.each([
  {
    case: 'without positions the caption stands below the picture',
    content: { pictureContent, textContent },
    text: '3 / 1 / 4 / 4',
    picture: '1 / 1 / 3 / 4',
  },
  {
    case: 'a caption beside the picture',
    content: { pictureContent, textContent, style: at('center', 'middle-left') },
    text: '1 / 1 / 4 / 2',
    picture: '1 / 2 / 4 / 4',
  },
  {
    case: 'a caption alone keeps its height',
    content: { textContent, style: at('center', 'top-left') },
    text: '1 / 1 / 2 / 4',
    picture: undefined,
  },
  {
    case: 'a picture alone has all the room',
    content: { pictureContent, style: at('top-left', 'bottom-middle') },
    text: undefined,
    picture: '1 / 1 / 4 / 4',
  },
])('shares the room: $case', ({ content, text, picture }) => {
  const { area } = setup(SimpleCommonContentPanelDisplayComponent, content);
  expect(area('dadez-ui-text-content-display')).toBe(text);
  expect(area('dadez-ui-picture-content-display')).toBe(picture);
});

// The order of the keys counts: a later one replaces the same key from before, so in the third row
// `audioContent` holds whatever the spread brings. The text of that row is a single blank, which
// is trimmed away and isn't anything to see.
it.each([
  { item: { audioContent }, shown: true },
  { item: { audioContent, ...createTextQuestionContent('') }, shown: false },
  { item: { ...createTextQuestionContent(' '), audioContent }, shown: true },
  { item: { audioContent, textContent }, shown: false },
  { item: { audioContent, pictureContent }, shown: false },
])('shows a loudspeaker where there is only something to hear ($#)', ({ item, shown }) => {
  const { element } = setup(SimpleCommonContentPanelDisplayComponent, item);
  expect(!!element.querySelector('img[src*="volume_up"]')).toBe(shown);
});

it('hands on every letter of an answer, and takes none while it is locked', () => {
  const { fixture, element, area } = setup(TextInputPanelDisplayComponent, { textContent });
  const field = element.querySelector('textarea')!;
  expect([area('dadez-ui-text-content-display'), area('textarea')]).toEqual(['1 / 1 / 2 / 4', '2 / 1 / 4 / 4']);
  expect(field.value).toBe('Anna');

  // The blank at the end shows that nothing is trimmed on the way.
  field.value = 'Anna ';
  // Setting `value` from a script fires no event, so the component would hear nothing without this
  // one.
  field.dispatchEvent(new Event('input'));
  expect((fixture.componentInstance as TextInputPanelDisplayComponent).text()).toBe('Anna ');

  fixture.componentRef.setInput('disabled', true);
  fixture.detectChanges();
  expect(field.disabled).toBe(true);
});

it('a question that is only spoken can be heard', () => {
  fakeServices([{ provide: AudioService, useValue: {} }]);
  const fixture = TestBed.createComponent(TaskTextComponent);
  // Renders first and then looks the button up again, so what it returns already reflects the
  // input set just before.
  const button = () => {
    fixture.detectChanges();
    return (fixture.nativeElement as HTMLElement).querySelector('button')!;
  };
  fixture.componentRef.setInput('content', undefined);
  expect(button().ariaDisabled).toBe('true');
  fixture.componentRef.setInput('audioContent', audioContent);
  // Null means that the attribute is gone, not that it says `false`.
  expect(button().ariaDisabled).toBeNull();
  expect(button().textContent.trim()).toBe('Aufgabe anhören');
});
