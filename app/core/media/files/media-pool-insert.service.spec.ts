/*
 * Checks what `MediaPoolInsertService` hands on after its dialog closes. The dialog is faked and
 * answers at once, so the results can be compared without waiting; stored files are fetched from a
 * fake server.
 */
import { TestBed } from '@angular/core/testing';
import { EMPTY, of } from 'rxjs';
import { fakeServices } from '../../../testing/core-service';
import { Dialogs } from '../../dialogs/dialogs';
import { MEDIA_POOL_INSERT_DIALOG } from './media-pool-insert-dialog';
import { MediaPoolInsertService, type PickedFiles } from './media-pool-insert.service';

const local = new File(['neu'], 'Neu.png', { type: 'image/png' });
const stored = { fileId: 'p1', filename: 'Haus.png', type: 'picture' } as const;

/** @param picked what the dialog is closed with; nothing: it was cancelled */
function setup(picked?: PickedFiles) {
  // `EMPTY` completes without a value, as a cancelled dialog does here.
  const open = vi.fn(() => (picked ? of(picked) : EMPTY));
  const server = fakeServices([
    { provide: Dialogs, useValue: { open } },
    { provide: MEDIA_POOL_INSERT_DIALOG, useValue: undefined },
  ]);
  const seen: unknown[] = [];
  // "end" records the completion, so `seen` shows both the values and that nothing more will come.
  const follow = { next: (value: unknown) => seen.push(value), complete: () => seen.push('end') };
  return { service: TestBed.inject(MediaPoolInsertService), server, seen, follow, open };
}

it.each([
  ['a stored file', { mediaPoolFiles: [stored] }, { mediaPoolFile: stored }],
  [
    'a file from the computer',
    { localFiles: [{ file: local, type: 'picture' as const }] },
    { localFile: { file: local, type: 'picture' } },
  ],
  ['nothing', undefined, { localFile: undefined }],
])('gives the one file that was chosen: %s', (_case, picked, expected) => {
  const { service, seen, follow, open } = setup(picked);
  service.getFile('picture').subscribe(follow);
  // `toEqual` treats a property that is undefined like a missing one, so the last case also
  // accepts an empty object.
  expect(seen).toEqual([expected, 'end']);
  expect(open.mock.calls[0]).toMatchObject([undefined, { data: { types: ['picture'], selectionMode: 'single' } }]);
});

it('fetches the bytes of a stored file, and needs no answer when nothing was chosen', () => {
  const { service, server, seen, follow } = setup({ mediaPoolFiles: [stored] });
  service.getContent('picture').subscribe(follow);
  // The four bytes of "haus" explain the size below; the name comes from the stored entry, not
  // from this answer.
  server.expectOne('http://core/files/pictures/p1').flush(new Blob(['haus'], { type: 'image/png' }));
  expect(seen).toMatchObject([{ name: 'Haus.png', size: 4 }, 'end']);
  // A test bed that has already given out services can't be configured again, so it is reset
  // before the second setup.
  TestBed.resetTestingModule();
  const cancelled = setup();
  cancelled.service.getContent('picture').subscribe(cancelled.follow);
  // Completion without any value: callers must not count on receiving a file.
  expect(cancelled.seen).toEqual(['end']);
});
