import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { OPEN_DIALOG } from '../../core/dialogs/dialogs';
import { BoxedContentStyleResolver } from '../../core/resources/boxed-contents/boxed-content-style-resolver';
import { createPanelSettings } from '../../model/board/panel-settings';
import { fromBoxedContentStyleDto } from '../../model/mappers/boxed-content.mapper';
import { DefaultBoxedContentStyle } from '../../model/options/default-boxed-content-style';
import { BoxedContentStyleEditorComponent } from '../../staff-kit/box-frame/boxed-content-style-editor.component';
import type { PdfVoiceOverData, PdfVoiceOverSettings } from './pdf-dialogs';
import { PdfVoiceOverDialogComponent } from './pdf-voice-over-dialog.component';

/**
 * The panel settings matter here: without them the dialog never reports a change of automatic
 * playing.
 */
const ofPictures: PdfVoiceOverData = {
  onlyFullText: false,
  showAiContentDetection: true,
  showAdditionalOptions: true,
  panelSettings: createPanelSettings(),
};

async function open(data: PdfVoiceOverData) {
  const close = vi.fn<(answer?: PdfVoiceOverSettings) => void>();
  const resolve = () => fromBoxedContentStyleDto(DefaultBoxedContentStyle);
  TestBed.configureTestingModule({
    providers: [
      { provide: OPEN_DIALOG, useValue: { data, close } },
      { provide: BoxedContentStyleResolver, useValue: { resolve } },
    ],
  });
  const fixture = TestBed.createComponent(PdfVoiceOverDialogComponent);
  fixture.autoDetectChanges();
  await fixture.whenStable();
  const element: HTMLElement = fixture.nativeElement;
  // Goes from the exact label text to the input through the label's htmlFor. A label that is not
  // there yields the selector "#undefined" and so null, which the first test relies on in spite of
  // the exclamation mark.
  const box = (label: string) => {
    const text = [...element.querySelectorAll('label')].find(({ textContent }) => textContent === label);
    return element.querySelector<HTMLInputElement>(`#${text?.htmlFor}`)!;
  };
  return {
    box,
    // Waits after each click, so that boxes which appear or change through one tick are rendered
    // before the next label is looked up. A second tick of the same label takes it back.
    tick: async (...labels: string[]) => {
      for (const label of labels) {
        box(label).click();
        await fixture.whenStable();
      }
    },
    // Hands out the very object that the frame's editor works on, so a test can change it in place
    // as the editor does.
    frame: () => fixture.debugElement.query(By.directive(BoxedContentStyleEditorComponent)).componentInstance.style(),
    confirmButton: () => [...element.querySelectorAll('button')].at(-1)!,
    // Takes the last button for the confirming one. A disabled button ignores the click, so close
    // is not called and the answer is undefined.
    answer: () => {
      [...element.querySelectorAll('button')].at(-1)!.click();
      return close.mock.lastCall?.[0];
    },
  };
}

// A voice stored by one test would otherwise decide whether the next one can confirm.
beforeEach(() => localStorage.clear());

describe('the question how a PDF document is spoken', () => {
  it('is about nothing but the voice where there is no picture for boxes', async () => {
    const { answer, box, confirmButton } = await open({ onlyFullText: true });
    expect(box('Audioboxen erstellen')).toBeNull();
    expect(confirmButton().textContent.trim()).toBe('Versprachlichen');
    expect(answer()).toMatchObject({ enableFullText: true, enableTextBoxes: false, boxedContentStyle: undefined });
  });

  it('waits for a voice', async () => {
    // A stored voice that is not on offer leaves the dialog without settings, and these are needed
    // to confirm even though the full text is already chosen.
    localStorage.setItem('ttsVoice', 'gone');
    const { answer, confirmButton } = await open({ onlyFullText: true });
    expect(confirmButton().disabled).toBe(true);
    expect(answer()).toBeUndefined();
  });

  it.each([
    [['Gesamter Text als Audio'], 'Versprachlichen'],
    [['Checkboxen erstellen'], 'Boxen erstellen'],
    [['Audioboxen erstellen', 'Eingabefelder erstellen'], 'Versprachlichen & Boxen erstellen'],
  ])('names on its button what %s bring', async (labels, name) => {
    const { tick, confirmButton } = await open(ofPictures);
    expect(confirmButton().disabled).toBe(true);
    await tick(...labels);
    expect(confirmButton().textContent.trim()).toBe(name);
    expect(confirmButton().disabled).toBe(false);
  });

  it('sends the document to the AI only for boxes that are wanted, and remembers what was chosen without it', async () => {
    const { tick, box, answer } = await open(ofPictures);
    await tick('Audioboxen erstellen', 'Erweiterte KI Unterstützung');
    // The AI brings the assignment of pictures with it, so that box shows as ticked and locked,
    // while the additional options in the answer stay empty.
    expect(box('Bilder zuweisen')).toMatchObject({ checked: true, disabled: true });
    expect(answer()).toMatchObject({ enableAiContentDetection: true, additionalOptions: {} });
    // The first label is unticked here, which switches the AI off although its own box was never
    // touched. The checkboxes are ticked so that there is still something to confirm.
    await tick('Audioboxen erstellen', 'Checkboxen erstellen');
    expect(answer()).toMatchObject({ enableAiContentDetection: false, enableCheckboxBoxes: true });
  });

  it('answers with the frame and with automatic playing only when they were changed', async () => {
    const { tick, frame, answer } = await open(ofPictures);
    await tick('Audioboxen erstellen');
    const { borderSize } = frame().normal;
    frame().normal.borderSize = 9;
    await tick('Interaktive Boxen automatisch abspielen');
    expect(answer()).toMatchObject({ boxedContentAutoplay: true, boxedContentStyle: { normal: { borderSize: 9 } } });
    // Back to the starting values in both places: the dialog compares with what it began with and
    // does not count the clicks.
    frame().normal.borderSize = borderSize;
    await tick('Interaktive Boxen automatisch abspielen');
    const unchanged = answer();
    expect(unchanged?.boxedContentStyle).toBeUndefined();
    expect(unchanged).not.toHaveProperty('boxedContentAutoplay');
  });
});
