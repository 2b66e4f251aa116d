/*
 * Drives the panel editor through its real buttons and text box, with fake services behind it.
 * What the panel asks of its holder is collected as a list of strings, so that a test can compare
 * kind and order at once. The text tests supply by hand what jsdom lacks.
 */
import { TestBed } from '@angular/core/testing';
import { type QuestionContent, createTextQuestionContent } from '../../model/contents/question-content';
import { fakeServices } from '../../testing/core-service';
import { SimpleCommonContentPanelEditorComponent } from './simple-common-content-panel-editor.component';

function setup(content: QuestionContent, inputs: Record<string, unknown> = {}) {
  fakeServices();
  const fixture = TestBed.createComponent(SimpleCommonContentPanelEditorComponent);
  // The test's own inputs come last and so win over the usual ones. The required inputs must be
  // set before the first detectChanges, or reading them throws.
  for (const [name, value] of Object.entries({ content, imageBasePath: 'http://core/files/pictures', isPlaying: false, ...inputs })) {
    fixture.componentRef.setInput(name, value);
  }
  const { instance } = fixture.componentRef;
  const requests: string[] = [];
  instance.requestPictureChange.subscribe((request) => requests.push(`picture: ${request}`));
  instance.requestAudioChange.subscribe((request) => requests.push(`audio: ${request}`));
  instance.requestTextAdd.subscribe(() => requests.push('text'));
  instance.requestRemoval.subscribe(() => requests.push('removal'));
  // Only an element that is in the document can take the focus, which the touch test relies on.
  document.body.append(fixture.nativeElement);
  fixture.detectChanges();
  const buttons = () => [...fixture.nativeElement.querySelectorAll('button')] as HTMLButtonElement[];
  return { fixture, instance, requests, buttons };
}

it('asks its holder for everything that an empty panel can be given', () => {
  const { requests, buttons } = setup({});
  // Clicks in document order, so the expected list also fixes the order of the buttons.
  for (const button of buttons()) button.click();
  expect(requests).toEqual(['text', 'picture: file', 'picture: photo', 'audio: file', 'audio: transcribe', 'audio: record', 'removal']);
});

it('offers no new sound where there is one, and no removal where the panel must stay', () => {
  const { buttons } = setup(
    { ...createTextQuestionContent('Hallo'), audioContent: { file: 'a', startsAt: 0, volume: 1 } },
    { deletable: false },
  );
  // The first label is the tool's name and not its tooltip, which the audio upload shares.
  expect(buttons().map((button) => button.ariaLabel)).toEqual(['Bilddatei hochladen', 'Foto machen', 'Audio bearbeiten']);
});

it('takes over a text without its outer blanks when it has been left, and only if it is another', () => {
  const { instance, fixture } = setup(createTextQuestionContent('Hallo'));
  const changes: (string | undefined)[] = [];
  instance.content.subscribe(({ textContent }) => changes.push(textContent?.text));
  const text: HTMLElement = fixture.nativeElement.querySelector('[role=textbox]');
  // The first one equals the old text once it is trimmed and must cause no change; the second
  // arrives as "Guten Tag".
  for (const written of [' Hallo ', '  Guten Tag ']) {
    text.innerText = written; // jsdom knows no layout, and so no text of its own here
    text.dispatchEvent(new Event('blur'));
  }
  expect(changes).toEqual(['Guten Tag']);
});

it('selects a text that is touched for the first time, unless somebody is already writing', async () => {
  const { fixture } = setup(createTextQuestionContent('Hallo'));
  const text: HTMLElement = fixture.nativeElement.querySelector('[role=textbox]');
  Object.assign(text, { tabIndex: 0, textContent: 'Hallo', innerText: 'Hallo' }); // jsdom does nothing of this by itself
  const touch = () => {
    text.blur();
    text.focus();
    getSelection()!.collapse(text, 0); // as the browser does
    text.click();
  };
  const selected = async () => {
    // Lets a timer pass, so that a selection made after the click handler has returned is seen
    // too.
    await new Promise((resolve) => setTimeout(resolve));
    return getSelection()!.toString();
  };
  touch();
  expect(await selected()).toBe('Hallo');
  touch();
  // Sent before any timer can run: the key must keep the text from being selected, or the next
  // letter would replace it.
  text.dispatchEvent(new KeyboardEvent('keydown', { key: 'W' }));
  expect(await selected()).toBe('');
});
