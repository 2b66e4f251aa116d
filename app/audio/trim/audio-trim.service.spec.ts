/*
 * Takes one cut through the service with faked HTTP: the form that goes out is read field by
 * field, then a blob is flushed and the resulting file is checked.
 */
import { TestBed } from '@angular/core/testing';
import { fakeServices } from '../../testing/core-service';
import { AudioTrimService } from './audio-trim.service';

it('has a sound cut in whole milliseconds', () => {
  const services = fakeServices();
  const cut: File[] = [];
  // The start of 1234.6 has to go out as "1235", as the form takes no fractions.
  const selection = { startMs: 1234.6, endMs: 2000, durationMs: 3000, hasChanges: true };
  TestBed.inject(AudioTrimService)
    .trim(new Blob(['sound']), 'Gruß.webm', selection)
    .subscribe((file) => cut.push(file));
  const sent = services.expectOne('http://core/convert/from/audio/to/trimmed');
  const fields = [...(sent.request.body as FormData)].map(([name, value]) => [name, value instanceof File ? value.name : value]);
  expect(fields).toEqual([
    ['audio', 'Gruß.webm'],
    ['StartMs', '1235'],
    ['EndMs', '2000'],
  ]);
  sent.flush(new Blob(['cut']));
  expect(cut).toMatchObject([{ name: 'Gruß.mp3', type: 'audio/mpeg' }]);
});
