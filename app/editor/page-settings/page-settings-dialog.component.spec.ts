import { TestBed } from '@angular/core/testing';
import { NEVER } from 'rxjs';
import { OPEN_DIALOG } from '../../core/dialogs/dialogs';
import { type PanelSettings, createPanelSettings } from '../../model/board/panel-settings';
import { type ContentPage, createEditorPage } from '../../model/editor/content-page';
import { IconFiles } from '../../shell/icon/icon-files';
import { PageSettingsDialogComponent } from './page-settings-dialog.component';

async function open(page: Partial<ContentPage>, settings: Partial<PanelSettings> = {}) {
  // Spread copies keys whose value is undefined too, so a test can pass `undefined` to override a
  // default explicitly.
  const contentPage = { ...createEditorPage(), ...page };
  const close = vi.fn();
  // The dialog data holds `contentPage` itself, not a copy, so tests see what the component writes
  // on confirming.
  const dialog = { data: { contentPage, settings: { ...createPanelSettings(), ...settings } }, close, protect: () => undefined };
  TestBed.configureTestingModule({
    providers: [
      { provide: OPEN_DIALOG, useValue: dialog },
      { provide: IconFiles, useValue: { load: () => NEVER } },
    ],
  });
  const fixture = TestBed.createComponent(PageSettingsDialogComponent);
  fixture.autoDetectChanges();
  await fixture.whenStable();
  const element: HTMLElement = fixture.nativeElement;
  // Finds a control by its exact trimmed text or its aria label. Labels count as well as buttons.
  // An unknown text fails the test at the click, and waiting for stability lets the view settle
  // before the next press.
  const press = async (label: string) => {
    const buttons = [...element.querySelectorAll<HTMLElement>('button, label')];
    buttons.find((button) => [button.textContent.trim(), button.ariaLabel].includes(label))!.click();
    await fixture.whenStable();
  };
  return { contentPage, close, press, dialog };
}

const autoplay = 'Interaktive Boxen automatisch abspielen';
const zoom = 'Zoomen von Bildern in Aufgaben aktivieren';

// With the panel at true, one press stores false as a departure; a second returns to the panel's
// value, so undefined is stored. An own true that nobody touches stays, even though it equals the
// panel's.
describe('the settings of a page', () => {
  it.each([
    { panel: true, own: undefined, presses: 1, expected: false },
    { panel: true, own: undefined, presses: 2, expected: undefined },
    { panel: false, own: undefined, presses: 1, expected: true },
    { panel: true, own: true, presses: 0, expected: true },
  ])('say whether boxes play by themselves only where the panel says otherwise: %o', async ({ panel, own, presses, expected }) => {
    const { contentPage, press } = await open({ boxedContentAutoplay: own }, { boxedContentAutoplay: panel });
    for (let count = 0; count < presses; count++) await press(autoplay);
    await press('Übernehmen');
    expect(contentPage.boxedContentAutoplay).toBe(expected);
  });

  it('reach the page only when they are confirmed', async () => {
    const { contentPage, press, close, dialog } = await open({ displayTimeString: 'AFTER:2025-03-05' });
    // A copy is needed because confirming writes into `contentPage` itself; a mere reference would
    // equal itself whatever happened. The layout is left out on both sides of the comparison.
    const before = structuredClone({ ...contentPage, layout: undefined });
    // Zoom is pressed twice and so ends where it began, yet the page is expected to get a value of
    // its own: unlike autoplay, zoom isn't reset to undefined when it matches the panel.
    for (const label of [autoplay, zoom, zoom, 'Tastenfarbe überschreiben']) await press(label);
    expect({ ...contentPage, layout: undefined }).toEqual(before);
    await press('Übernehmen');
    expect(close).toHaveBeenCalledWith(dialog.data);
    expect(contentPage).toMatchObject({
      boxedContentAutoplay: true,
      enableTaskPictureZoom: false,
      displayTimeString: 'AFTER:2025-03-05',
      overridePanelcolor: { normal: '#ffffffff' },
    });
  });

  it('switch off enlarged pictures also where the panel has never said anything about them', async () => {
    const { contentPage, press } = await open({}, { enableTaskPictureZoom: undefined });
    await press(zoom);
    await press('Übernehmen');
    expect(contentPage.enableTaskPictureZoom).toBe(false);
  });

  it('can be those of the panel again', async () => {
    const { contentPage, press } = await open({ enableTaskPictureZoom: true });
    await press('Aus Tasteneinstellungen übernehmen');
    await press('Übernehmen');
    expect(contentPage.enableTaskPictureZoom).toBeUndefined();
  });
});
