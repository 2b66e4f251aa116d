/*
 * Drives the media pool through its HTTP routes as a logged-in person and checks naming, deleting,
 * restoring, moving, copying, searching and thumbnails. Folders are made below Lena's personal
 * root and read back as records, whose names are then compared. The tests share one backend and
 * leave their entries in it, so each needs folder names of its own: a repeated one would be
 * refused with 409.
 */
import sharp from 'sharp';
import { expect, it } from 'vitest';
import type { MediaPoolDirectoryRecord, MediaPoolFileRecord } from '../../app/model/mappers/records/media-pool.record';
import { logIn } from '../testing/person';
import { startTestBackend } from '../testing/test-backend';
import { addFile } from './files';

const backend = await startTestBackend();
const lena = await logIn(backend, 'Lena Vogt');

type Folder = MediaPoolDirectoryRecord;
const ask = async <T>(method: string, path: string, body?: unknown, person = lena) =>
  (await person.ask(method, `core/media-pool/${path}`, body)) as { status: number; body: T };
const read = async (path: string, person = lena) => (await ask<Folder>('GET', path, undefined, person)).body;
const makeFolder = async (parent: Folder, name: string) =>
  (await ask<Folder>('POST', `directories/${parent.id}/directories`, { name, directories: [], files: [] })).body;
/**
 * Puts the bytes straight into the store, then makes the entry over HTTP. The name in the answer
 * may differ from the one sent, because the pool numbers duplicates.
 */
const addEntry = async (folder: Folder, fileName: string) => {
  const { id: fileGuid } = addFile(backend.store, 'documents', fileName, Buffer.from('x'));
  const body = { fileGuid, fileName, fileType: 'document', fileSize: 1 };
  return (await ask<MediaPoolFileRecord>('POST', `directories/${folder.id}/files`, body)).body;
};
/**
 * Direct children, folders before files; what lies deeper isn't listed.
 */
const namesIn = ({ directories, files }: Folder) => [...directories.map(({ name }) => name), ...files.map(({ fileName }) => fileName)];

it('keeps both of two files with one name, and refuses a folder that would hide another', async () => {
  const folder = await makeFolder(await read('personal'), 'Zweimal');
  expect((await addEntry(folder, 'Brief.txt')).fileName).toBe('Brief.txt');
  const second = await addEntry(folder, 'Brief.txt');
  // freeName() splits off ".txt" and counts from 2, so the number lands before the extension.
  expect(second.fileName).toBe('Brief (2).txt');
  // Renaming is refused where adding would number, and a difference in case doesn't make the name
  // free.
  expect((await ask('PUT', `files/${second.id}/name`, { name: 'brief.txt' })).status).toBe(409);
  expect((await ask('POST', `directories/${(await read('personal')).id}/directories`, { name: 'Zweimal' })).status).toBe(409);
});

it('brings deleted things back to where they were, or as near as there still is a folder', async () => {
  const root = await read('personal');
  const outer = await makeFolder(root, 'Außen');
  const inner = await makeFolder(outer, 'Innen');
  const file = await addEntry(inner, 'Notiz.txt');
  // The file goes first, so that it has its own mark and stands beside its folder in the bin
  // instead of inside it.
  await ask('DELETE', `files/${file.id}`);
  await ask('DELETE', `directories/${inner.id}`);
  const bin = await read('recycle-bin');
  expect(namesIn(bin)).toEqual(expect.arrayContaining(['Innen', 'Notiz.txt']));
  expect([...bin.directories, ...bin.files].every(({ isDeleted }) => isDeleted)).toBe(true);

  // What was deleted on its own isn't lost with its folder.
  await ask('DELETE', `directories/${inner.id}/permanent`);
  // remove() has handed the file to the parent of "Innen", so the path to it is now root, "Außen",
  // file. None of the folders above is deleted, and restore() leaves it in "Außen".
  expect((await ask('PUT', `files/${file.id}/restore`)).status).toBe(200);
  expect(namesIn(await read(`directories/${outer.id}`))).toEqual(['Notiz.txt']);
});

it('refuses to move a folder into itself, and what lies in the recycle bin', async () => {
  const root = await read('personal');
  const outer = await makeFolder(root, 'Eins');
  const inner = await makeFolder(outer, 'Zwei');
  const file = await addEntry(inner, 'Drei.txt');
  const move = (path: string, destinationDirectoryId: unknown) => ask('PUT', `${path}/move`, { destinationDirectoryId });
  // The path to "Zwei" runs through "Eins", which is how move() recognises the circle.
  expect((await move(`directories/${outer.id}`, inner.id)).status).toBe(409);
  await ask('DELETE', `directories/${inner.id}`);
  // The file has no mark of its own; isInBin() finds the one on "Zwei" above it.
  expect((await move(`files/${file.id}`, root.id)).status).toBe(409);
  expect((await move(`directories/${outer.id}`, inner.id)).status).toBe(409);
});

it('copies a folder into the one it lies in', async () => {
  const folder = await makeFolder(await read('personal'), 'Vorlage');
  await addEntry(folder, 'Blatt.txt');
  const root = await read('personal');
  // Uses fetch directly because the address of the copy's status comes in the location header.
  const response = await fetch(`${backend.address}/core/media-pool/directories/${folder.id}/copies`, {
    method: 'POST',
    headers: { authorization: `Bearer ${lena.tokens.access_token}`, 'content-type': 'application/json' },
    body: JSON.stringify({ destinationDirectoryId: root.id }),
  });
  // Drops the leading slash, as the paths given to ask() have none.
  const status = await lena.ask('GET', response.headers.get('location')?.slice(1) ?? '');
  expect(status.body).toMatchObject({ progression: 'finished', result: { directory: { name: 'Vorlage (2)' } } });
  const copy = (await read('personal')).directories.find(({ name }) => name === 'Vorlage (2)');
  expect(copy && namesIn(copy)).toEqual(['Blatt.txt']);
});

it('shows own files to nobody else, and finds by kind and name', async () => {
  const root = await read('personal');
  // Somebody else's folder is answered like one that doesn't exist, so its id reveals nothing.
  expect((await ask('GET', `directories/${root.id}`, undefined, await logIn(backend, 'Anna Berg'))).status).toBe(404);
  // A repeated fileTypes adds a kind to the filter, and "PA" has to match "Pa" in both names.
  const found = await read(`directories/${(await read('public')).id}/search?fileTypes=pdf&fileTypes=audio&searchTerm=PA`);
  expect(namesIn(found)).toEqual(['Packliste.pdf', 'Pause ist vorbei.mp3']);
});

it('draws small versions of large pictures', async () => {
  const photo = await sharp({ create: { width: 2000, height: 1000, channels: 3, background: 'red' } })
    .jpeg()
    .toBuffer();
  const { id } = addFile(backend.store, 'pictures', 'Foto.jpg', photo);
  const response = await fetch(`${backend.address}/core/files/pictures/${id}?thumbnail=true`, {
    headers: { authorization: `Bearer ${lena.tokens.access_token}` },
  });
  // Reads format and size from the delivered bytes: 2000 × 1000 divided by 6.25 is 320 × 160, so
  // the proportions are kept.
  expect(await sharp(await response.arrayBuffer()).metadata()).toMatchObject({ format: 'webp', width: 320, height: 160 });
});
