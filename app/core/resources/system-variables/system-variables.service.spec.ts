/*
 * Runs the settings service against faked HTTP. The tests set up the fakes, subscribe to a service
 * call and only then look up the pending request by its address, since there is nothing to find
 * before a subscription. Where the result matters, they answer that request by hand and compare
 * what the service made of it.
 */
import '../../../testing/readable-blobs';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { fakeServices } from '../../../testing/core-service';
import { SystemVariablesService } from './system-variables.service';

const base = 'http://core/systemvariables/';

it.each([
  [new Blob(['<p>Größe</p>']), '<p>Größe</p>'],
  [null, 'Es wurde noch kein Impressum hinterlegt'],
  [undefined, 'Es wurde noch kein Impressum hinterlegt'], // some services say that there is none
])('reads the imprint', async (body, text) => {
  const requests = fakeServices();
  const imprint = firstValueFrom(TestBed.inject(SystemVariablesService).getImprint());
  // An undefined body stands for a 404 and null for a successful answer without content; both have
  // to end in the default text.
  requests.expectOne(`${base}imprint`).flush(body ?? null, body === undefined ? { status: 404, statusText: 'Not Found' } : {});
  expect(await imprint).toBe(text);
});

it('reads text styles that were never stored', async () => {
  const requests = fakeServices();
  const style = firstValueFrom(TestBed.inject(SystemVariablesService).getDefaultFontStyle('page'));
  // All three requests are pending before the first is answered. Each 404 has to become a value,
  // as one error would fail the joined result.
  for (const name of ['color', 'font-family', 'font-scale'])
    requests.expectOne(`${base}page-text-style/${name}`).flush(null, { status: 404, statusText: 'Not Found' });
  expect(await style).toEqual({ color: '', family: '', scale: undefined });
});

it('stores a text as a file', async () => {
  const requests = fakeServices();
  TestBed.inject(SystemVariablesService).updatePrivacy('<p>Ü</p>').subscribe();
  const file = (requests.expectOne({ method: 'PUT', url: `${base}privacy` }).request.body as FormData).get('file') as File;
  expect([file.name, await file.text()]).toEqual(['privacy.quill', '<p>Ü</p>']);
});

// In floating point 1.15 * 100 is 114.99999999999999, so cutting off would send 114. 1.255 * 100
// is 125.49999999999999 and therefore rounds down to 125.
it.each([
  [1.15, 115],
  [1.255, 125],
])('sends the text size %d as %i percent', (scale, percent) => {
  const requests = fakeServices();
  TestBed.inject(SystemVariablesService).updateDefaultFontScale(scale, 'panel').subscribe();
  expect(requests.expectOne(`${base}panel-text-style/font-scale`).request.body).toBe(percent);
});

it('reads a text style in one go, and 0 as "no size"', async () => {
  const requests = fakeServices();
  const style = firstValueFrom(TestBed.inject(SystemVariablesService).getDefaultFontStyle('page'));
  requests.expectOne(`${base}page-text-style/color`).flush('#000');
  requests.expectOne(`${base}page-text-style/font-family`).flush('Lexend');
  requests.expectOne(`${base}page-text-style/font-scale`).flush(0);
  expect(await style).toEqual({ color: '#000', family: 'Lexend', scale: undefined });
});

it('uploads a new answer sound first and then stores its id', () => {
  const requests = fakeServices();
  const sound = { file: 'old', volume: 1, startsAt: 0 };
  const done = vi.fn();
  TestBed.inject(SystemVariablesService).putAudioForTestAnswer('Correct', sound, new File([], 'bravo.mp3')).subscribe(done);
  // The sound must not be stored before the upload has told its id.
  requests.expectNone(`${base}testaudio/Correct`);
  requests.expectOne('http://core/files/audios').flush(null, { headers: { location: 'http://core/files/audios/new' } });
  const put = requests.expectOne(`${base}testaudio/Correct`);
  // The id is the last part of the location header; volume and start stay as they were.
  expect(put.request.body).toEqual({ file: 'new', volume: 1, startsAt: 0 });
  put.flush(null);
  expect(done).toHaveBeenCalledOnce();
});
