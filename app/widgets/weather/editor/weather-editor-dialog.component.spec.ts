/*
 * Runs the whole weather dialog, from finding a place through choosing pictures to the saved
 * settings, against a fake HTTP backend. The open helper creates the component with a dialog that
 * records its results, and returns functions that answer requests, press buttons and fill fields.
 * They wait for the fixture to become stable, because the next step relies on the updated view.
 * Requests have to be answered in the order in which the steps make them: the place first, the
 * image sets after moving on.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { of } from 'rxjs';
import { Dialogs, OPEN_DIALOG } from '../../../core/dialogs/dialogs';
import { ToastService } from '../../../core/dialogs/toast/toast.service';
import type { WeatherWidgetRequest } from '../../../model/mappers/records/widget.record';
import type { WidgetSettings } from '../../../model/widgets/widget-settings';
import { provideHttp } from '../../../testing/provide-http';
import type { Address } from './address.service';
import { WeatherEditorDialogComponent } from './weather-editor-dialog.component';

/**
 * What a widget gets for its speech when the dialog is opened without any data.
 */
const german = { sentencePause: 1000, speechSpeed: 1, voice: 'de-DE-ConradNeural' };
const passau = { city: 'Passau', latitude: 48.5, longitude: 13.4, formatted: 'Passau, Bayern' };
const leer = { lat: 53.233215, lng: 7.4567556, location: 'Leer (Ostfriesland)', locationPrefix: { description: 'in', value: 'in' } };
const ownSet = { data: { id: 1, name: 'Garten', documentGuid: 'garden' } };
/**
 * A widget in its stored form, which differs from the settings that come out: view type 1 becomes
 * overview, and the bare prefix becomes an option with a description.
 */
const stored = (forecastDays: number, imageSet: string): WeatherWidgetRequest => ({
  forecast: { viewType: 1, forecastDays, imageSet },
  location: { latitude: 51, longitude: 13.7, location: 'Elbe', locationPrefix: 'at the' },
});

function open(data: object = {}) {
  const results: (WidgetSettings | undefined)[] = [];
  // Answers false until the component registers its own check through protect; the returned
  // function reads this variable late, so it uses the registered one.
  let hasChanges = () => false;
  const dialog = {
    data: { ttsFn: () => of(new Blob()), displayTts: false, ...data },
    close: (result?: WidgetSettings) => results.push(result),
    protect: (check: () => boolean) => (hasChanges = check),
  };
  // Picks the second address, so that a test can tell a real choice from simply taking the first
  // result.
  const choose = (_load: unknown, { data }: { data: { addresses: Address[] } }) => of({ address: data.addresses[1] });
  TestBed.configureTestingModule({
    providers: [
      provideRouter([]),
      provideHttp(),
      { provide: OPEN_DIALOG, useValue: dialog },
      { provide: Dialogs, useValue: { open: choose } },
    ],
  });
  const http = TestBed.inject(HttpTestingController);
  const messages: string[] = [];
  // Subscribed before the component is created, so that messages from its start are caught too.
  TestBed.inject(ToastService).toast$.subscribe((toast) => messages.push(toast?.summary ?? ''));
  const fixture = TestBed.createComponent(WeatherEditorDialogComponent);
  fixture.autoDetectChanges();
  const element = fixture.nativeElement as HTMLElement;
  const answer = async (url: string, body: object | number) => {
    // Fails unless exactly one such request is open, so each answer also proves that the request
    // was made, and made once.
    const request = http.expectOne(`/core/${url}`);
    // A number stands for a failure with that status, an object for the body of a successful
    // answer.
    if (typeof body === 'number') request.flush('', { status: body, statusText: 'Failed' });
    else request.flush(body);
    await fixture.whenStable();
  };
  const press = async (...names: string[]) => {
    for (const name of names) {
      // Looked up anew for each name, because the press before may have brought other buttons. A
      // button is found by its trimmed text or its label; a name that matches none is skipped.
      const buttons = [...element.querySelectorAll('button')];
      buttons.find(({ textContent, ariaLabel }) => [textContent.trim(), ariaLabel].includes(name))?.click();
      await fixture.whenStable();
    }
  };
  const write = async (name: string, text: string) => {
    await fixture.whenStable();
    const field = element.querySelector<HTMLInputElement>(`input[aria-label="${name}"]`)!;
    field.value = text;
    // Setting the value by code fires no event, and the form would not notice the new text.
    field.dispatchEvent(new Event('input'));
    await fixture.whenStable();
  };
  return { results, messages, element, answer, press, write, hasChanges: () => hasChanges() };
}

describe('the dialog of a weather widget', () => {
  it.each([
    { status: 429, message: 'Zu viele Anfragen' },
    { status: 500, message: 'Fehler bei Ortssuche' },
  ])('makes a widget even where no service answers ($status)', async ({ status, message }) => {
    const { results, messages, answer, press, hasChanges } = open();
    await answer('address/location', status);
    expect(messages).toEqual([message]);
    await press('Weiter');
    await answer('image-sets/weather', 500);
    // Falling back to defaults is not a change that somebody made, so the dialog has nothing to
    // protect yet.
    expect(hasChanges()).toBe(false);
    await press('Speichern');
    // With neither a stored widget nor an answer, the first view, the first length and the default
    // pictures are saved.
    const forecastSettings = { viewType: 'detail', forecastDays: 1, imageSet: 'vandrelta.icons' };
    expect(results).toEqual([{ tts: german, weatherSettings: { forecastSettings, locationSettings: leer } }]);
  });

  it('finds a place, lets it be chosen among several, and moves the pin without renaming it', async () => {
    const { results, messages, element, answer, press, write, hasChanges } = open({ data: stored(3, 'vandrelta.icons') });
    await write('Addresssuche', 'Neu & Alt');
    await press('Suchen');
    // The ampersand has to arrive as %26; unescaped it would end the text parameter after the
    // first word.
    await answer('address/geocoding?text=Neu%20%26%20Alt', []);
    expect(messages).toEqual(['Keine Ergebnisse gefunden']);
    expect(hasChanges()).toBe(false);
    await press('Suchen');
    // Two results open the dialog, whose fake takes the second. The first has the shape of saved
    // settings, which doesn't matter as it isn't chosen.
    await answer('address/geocoding?text=Neu%20%26%20Alt', [leer, passau]);
    expect(element.querySelector<HTMLInputElement>('input[aria-label="Ort"]')?.value).toBe('Passau');
    element.querySelector('widget-place-map')?.dispatchEvent(new MouseEvent('click', { clientX: 50, clientY: 50 }));
    await press('Weiter');
    await answer('image-sets/weather', []);
    await press('Speichern');
    const { lat, lng, ...name } = results[0]!.weatherSettings!.locationSettings;
    expect(name).toEqual({ location: 'Passau', locationPrefix: { description: 'an der', value: 'at the' } });
    // The click lies below and to the right of the pin: further south, so the latitude is smaller,
    // and further east, so the longitude is larger. The name must still be that of the search.
    expect([lat < passau.latitude, lng > passau.longitude]).toEqual([true, true]);
  });

  it('keeps the name that somebody has given a place before it was found, and waits for a search', async () => {
    const { results, answer, press, write } = open();
    // Typed while the location request is still open: the answer may then bring the coordinates,
    // but not its own city name.
    await write('Ort', 'Zuhause');
    await answer('address/location', passau);
    await write('Addresssuche', 'Passau');
    // The second press comes while the search is running and must not lead on, which is why the
    // test presses it again after the answer.
    await press('Suchen', 'Weiter');
    await answer('address/geocoding?text=Passau', []);
    await press('Weiter');
    await answer('image-sets/weather', []);
    await press('Speichern');
    expect(results[0]?.weatherSettings?.locationSettings).toMatchObject({ location: 'Zuhause', lat: passau.latitude });
  });

  it.each([
    { imageSet: 'garden', answered: [ownSet], kept: 'garden' },
    { imageSet: 'deleted', answered: [ownSet], kept: 'vandrelta.icons' },
    { imageSet: 'garden', answered: 500, kept: 'garden' },
  ])('keeps the pictures of a widget ($imageSet) if they can be had', async ({ imageSet, answered, kept }) => {
    // Five days is not among the offered lengths 1, 3 and 7, so the first one is expected at the
    // end.
    const { results, answer, press } = open({ data: stored(5, imageSet) });
    await press('Weiter');
    // A set that a successful answer doesn't list gives way to the default. After a failure the
    // stored one is kept, since nothing says that it is gone.
    await answer('image-sets/weather', answered);
    // Going back and on again must not lose the set that was settled on.
    await press('Zurück', 'Weiter', 'Speichern');
    expect(results[0]?.weatherSettings?.forecastSettings).toEqual({ viewType: 'overview', forecastDays: 1, imageSet: kept });
  });
});
