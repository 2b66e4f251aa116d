/*
 * Presses the buttons of the rendered editor and checks the record that was handed in, and once
 * the showcase as well. The order of the presses matters, since each one starts from what the
 * former left.
 */
import { TestBed } from '@angular/core/testing';
import { DefaultBoxedContentStyle } from '../../model/options/default-boxed-content-style';
import { BoxedContentStyleEditorComponent } from './boxed-content-style-editor.component';

it('changes the frame it was given, and gives a transparent border its colour back', async () => {
  const fixture = TestBed.createComponent(BoxedContentStyleEditorComponent);
  // The editor writes into what it gets; without a copy, the shared default would carry these
  // colours into other tests.
  const frame = structuredClone(DefaultBoxedContentStyle);
  frame.normal.borderColor = '#123456';
  frame.active.borderColor = 'transparent';
  fixture.componentRef.setInput('style', frame);
  fixture.autoDetectChanges();
  await fixture.whenStable();
  const element: HTMLElement = fixture.nativeElement;
  const showcase = () => element.querySelector<HTMLElement>('.showcase')!;
  const press = async (name: string) => {
    // Takes the first match on the page: the same name reaches the normal look at the second press
    // and the active one at the third.
    element.querySelector<HTMLElement>(`button[aria-label^="${name}"]`)!.click();
    await fixture.whenStable();
  };
  await press('Umrandung transparent');
  expect([frame.normal.borderColor, showcase().style.borderColor]).toEqual(['transparent', 'transparent']);
  await press('Umrandung ist transparent');
  expect(frame.normal.borderColor).toBe('#123456');
  // Nobody knows what colour this one had.
  await press('Umrandung ist transparent');
  expect(frame.active.borderColor).toBe('#808080');
});
