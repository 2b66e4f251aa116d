/*
 * Drives the editor dialog from its first step to saving and compares what it hands back. open()
 * builds the dialog with stubbed dialog access and image sets and returns the means to press
 * buttons, choose options and toggle speech; each waits until the page is stable. What a save
 * would close the dialog with is collected in results, in order.
 */
import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { provideRouter } from '@angular/router';
import { Select } from 'primeng/select';
import { of, throwError } from 'rxjs';
import { Dialogs, OPEN_DIALOG } from '../../../core/dialogs/dialogs';
import { dateTimeWidgetToRequest } from '../../../model/mappers/date-time-widget.mapper';
import type { DateTimeTypeSettings, DateTimeWidgetType } from '../../../model/widgets/date-time-settings';
import type { WidgetSettings } from '../../../model/widgets/widget-settings';
import { provideHttp } from '../../../testing/provide-http';
import { DaytimeImageSetService } from '../../image-sets/image-set.services';
import { WidgetEditorDialogs } from '../../shared/editor/widget-editor-dialogs';
import { createDefaultDateTimeTypeSettings } from '../date-time-options';
import { DateTimeEditorDialogComponent } from './date-time-editor-dialog.component';

/**
 * Passes through the mapper, so the dialog gets a widget in the form of a request. The zone is
 * fixed, and settings given here win over the template before them.
 */
const stored = (type: DateTimeWidgetType, settings: Partial<DateTimeTypeSettings> = {}) =>
  dateTimeWidgetToRequest({
    common: { timezone: 'Asia/Tokyo', type },
    typeSettings: { ...createDefaultDateTimeTypeSettings(), transcriptionTemplate: 'Es ist {hour} Uhr.', ...settings },
  });

/**
 * The outer data is what the dialog is opened with; a stored widget goes in as its data property.
 * It is spread last below, so it can override displayTts.
 */
function open(data: object = {}, sets = of([{ data: { name: 'Garten', documentGuid: 'garden' } }])) {
  const results: (WidgetSettings | undefined)[] = [];
  const imageSets = { defaultSets: [{ value: 'vandrelta.metacom' }], getAvailableSets: () => sets };
  TestBed.configureTestingModule({
    providers: [
      provideRouter([]),
      provideHttp(),
      { provide: DaytimeImageSetService, useValue: imageSets },
      {
        provide: OPEN_DIALOG,
        useValue: {
          data: { ttsFn: () => of(new Blob()), displayTts: true, ...data },
          // Only records the result: the dialog stays in place, which lets a test save twice.
          close: (result?: WidgetSettings) => results.push(result),
          protect: () => undefined,
        },
      },
    ],
  });
  const fixture = TestBed.createComponent(DateTimeEditorDialogComponent);
  fixture.autoDetectChanges();
  const element = fixture.nativeElement as HTMLElement;
  return {
    results,
    element,
    press: async (...names: string[]) => {
      for (const name of names) {
        // Looked up anew for each name, as a press may change the buttons on view. A name that
        // fits none presses nothing.
        const buttons = [...element.querySelectorAll('button')];
        buttons.find(({ textContent, ariaLabel }) => [textContent.trim(), ariaLabel].includes(name))?.click();
        await fixture.whenStable();
      }
    },
    choose: async (index: number, value: unknown) => {
      // Calls the handler directly, without opening the list. The index counts the select fields
      // on view.
      fixture.debugElement.queryAll(By.directive(Select))[index].triggerEventHandler('ngModelChange', value);
      await fixture.whenStable();
    },
    switchSpeech: async () => {
      element.querySelector<HTMLInputElement>('input[type=checkbox]')?.click();
      await fixture.whenStable();
    },
  };
}

const german = { sentencePause: 1000, speechSpeed: 1, voice: 'de-DE-ConradNeural' };

describe('the dialog of a date-time widget', () => {
  it('makes an analog clock that tells the time', async () => {
    const { results, press } = open();
    await press('Weiter', 'Weiter', 'Speichern');
    // A new widget takes the zone of the machine, so the expected one has to be read here too.
    const { timeZone: timezone } = Intl.DateTimeFormat().resolvedOptions();
    const typeSettings = { ...createDefaultDateTimeTypeSettings(), transcriptionTemplate: 'Es ist {hour} Uhr {minute}.' };
    expect(results).toEqual([{ tts: german, dateTimeSettings: { common: { timezone, type: 'clockAnalog' }, typeSettings } }]);
  });

  it('asks nothing about speech where there is none', async () => {
    const { results, press } = open({ displayTts: false });
    // One step fewer than with speech, and the voice settings are saved all the same.
    await press('Weiter', 'Speichern');
    expect(results[0]).toMatchObject({ tts: german, dateTimeSettings: { typeSettings: { transcriptionTemplate: '?' } } });
  });

  it('keeps a chosen voice on the way back and forth, and forgets what a widget of another type said', async () => {
    const tts = { pauseBetweenSentences: 200, speed: 1.3, voice: 'en-US-JennyNeural' };
    const { results, press, choose, element } = open({ tts, data: stored('dateMonth') });
    await press('Weiter', 'Weiter');
    // The handler gets the whole option here, while the type below is a bare value.
    await choose(1, { description: 'Guy', value: 'en-US-GuyNeural' });
    await press('Zurück', 'Zurück');
    await choose(0, 'dateDay');
    await press('Weiter', 'Weiter');
    // The type went from dateMonth to dateDay, so the old text is gone and its field is disabled,
    // yet the chosen voice stays.
    expect(element.querySelector('textarea')).toMatchObject({ value: '', disabled: true });
    await press('Speichern');
    expect(results).toMatchObject([
      {
        tts: { sentencePause: 200, speechSpeed: 1.3, voice: 'en-US-GuyNeural' },
        dateTimeSettings: { common: { timezone: 'Asia/Tokyo', type: 'dateDay' }, typeSettings: { transcriptionTemplate: '' } },
      },
    ]);
  });

  it('gives back the text when speech is switched off and on again', async () => {
    const { results, press, switchSpeech } = open({ data: stored('dateDay') });
    await press('Weiter', 'Weiter');
    await switchSpeech();
    await press('Speichern');
    await switchSpeech();
    await press('Speichern');
    expect(results.map((result) => result?.dateTimeSettings?.typeSettings.transcriptionTemplate)).toEqual(['', 'Es ist {hour} Uhr.']);
  });

  it.each([
    ['garden', 'garden', undefined],
    ['deleted', 'vandrelta.metacom', undefined],
    ['deleted', 'deleted', throwError(() => new Error('offline'))],
  ])('assigns hours to parts of the day; the image set %s becomes %s', async (imageSet, kept, sets) => {
    // An undefined third value lets the default list apply, which has just garden. A set missing
    // from a loaded list gives way to the first default set, but it stays if the list can't be
    // loaded.
    const { results, press } = open({ data: stored('daytime', { imageSet, daytimeHours: '666661112222x44444555566' }) }, sets);
    // Hour 11 goes from code 2 to 3, and hour 12, whose x matches no part of the day, gets 3 as
    // well; the other 22 keep theirs.
    await press('Weiter', '11 Uhr: Vormittag', 'Mittag', '11 Uhr: Vormittag', '12 Uhr: Keine Tageszeit', 'Weiter', 'Speichern');
    expect(results[0]?.dateTimeSettings?.typeSettings).toMatchObject({
      imageSet: kept,
      daytimeHours: '666661112223344444555566',
      transcriptionTemplate: 'Es ist {hour} Uhr.',
    });
  });
});

it('opens no dialog for a widget that shows nothing', () => {
  // An empty object will do, since edit() throws before it needs any dialog.
  const dialogs = new WidgetEditorDialogs({} as Dialogs, () => of(new Blob()));
  const textToSpeech = { pauseBetweenSentences: 0, speed: 1, voice: '' };
  expect(() => dialogs.edit(true, { textToSpeech })).toThrow('Type data for one of the widget types must be set');
});
