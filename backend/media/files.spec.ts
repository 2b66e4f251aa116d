/*
 * Sends uploads over HTTP to one running backend and checks which extensions it takes, whether
 * interrupted conversions are resumed, and what refused or aborted uploads leave behind. The tests
 * share this backend, its store and one login, so files and films of earlier tests are still there
 * in later ones. What happens after an answer is awaited by polling.
 */
import { readdirSync } from 'node:fs';
import { connect } from 'node:net';
import { expect, it, vi } from 'vitest';
import { FileExtensionLists } from '../../app/model/options/file-extension-lists';
import { logIn } from '../testing/person';
import { startTestBackend } from '../testing/test-backend';
import { resumeConversions } from './video';

const backend = await startTestBackend({ largestFile: 1_000_000 });
const lena = await logIn(backend, 'Lena Vogt');

const authorization = () => `Bearer ${lena.tokens.access_token}`;
const upload = (kind: string, file: File) => {
  const body = new FormData();
  body.append('file', file);
  return fetch(`${backend.address}/core/files/${kind}`, { method: 'POST', body, headers: { authorization: authorization() } });
};

it('takes every kind of file that the application offers', async () => {
  vi.spyOn(console, 'error').mockReturnValue(); // these are no films
  const refused: string[] = [];
  // Entries that aren't plain words can't serve as endings, and quicktime is no key in the types
  // of videos, so describe() would answer 415. Collecting the refused endings shows them together.
  for (const [kind, list] of [
    ['pictures', FileExtensionLists.picture],
    ['audios', FileExtensionLists.audio],
    ['videos', FileExtensionLists.video],
  ] as const)
    for (const end of list.filter((each) => /^\w+$/.test(each) && each !== 'quicktime'))
      if ((await upload(kind, new File(['x'], `Datei.${end}`))).status !== 201) refused.push(end);
  expect(refused).toEqual([]);
});

it('goes on with films whose conversion ended with the program', async () => {
  vi.spyOn(console, 'error').mockReturnValue(); // this is no film, either
  await upload('videos', new File(['x'], 'Film.mp4'));
  const videos = backend.store.records<{ id: string; progression: number }>('videos');
  const haveEnded = () => vi.waitFor(() => expect(videos.all().every(({ progression }) => progression === 4)).toBe(true));
  await haveEnded();
  // With one film back at 1, the second wait can't succeed until its conversion has been run to
  // its end again.
  videos.change(videos.all()[0]!.id, { progression: 1 });
  resumeConversions(backend.store);
  await haveEnded();
});

it('keeps nothing of an upload that fails', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const files = () => readdirSync(backend.store.filesFolder).filter((name) => !name.endsWith('.stream'));
  const known = files();
  // One byte above the limit. receiveFile learns of it after writing, so it has to remove the
  // unfinished file.
  expect((await upload('documents', new File(['x'.repeat(1_000_001)], 'Buch.txt'))).status).toBe(413);

  const abort = new AbortController();
  // Is never closed, so the upload hangs after "Halb" until it is aborted.
  const body = new ReadableStream({
    start(controller) {
      const head = '--x\r\ncontent-disposition: form-data; name="file"; filename="a.txt"\r\n\r\nHalb';
      controller.enqueue(new TextEncoder().encode(head));
    },
  });
  const headers = { authorization: authorization(), 'content-type': 'multipart/form-data; boundary=x' };
  const request = { method: 'POST', body, headers, signal: abort.signal, duplex: 'half' } as RequestInit;
  const aborted = fetch(`${backend.address}/core/files/documents`, request).catch(() => undefined);
  // Aborting before something lies on the disk would prove nothing about its removal.
  await vi.waitFor(() => expect(files().length).toBeGreaterThan(known.length));
  abort.abort();
  await aborted;
  await vi.waitFor(() => expect(files()).toEqual(known));
});

it('answers the next request after a refused upload, also on the same connection', async () => {
  const head = (start: string, length: number) =>
    `${start} HTTP/1.1\r\nhost: localhost\r\nauthorization: ${authorization()}\r\ncontent-type: multipart/form-data; boundary=x\r\ncontent-length: ${length}\r\n\r\n`;
  const form = `--x\r\ncontent-disposition: form-data; name="file"; filename="a.exe"\r\n\r\n${'x'.repeat(3_000_000)}\r\n--x--`;
  const connection = connect(Number(new URL(backend.address).port), 'localhost');
  let answers = '';
  connection.setEncoding('utf8').on('data', (text: string) => (answers += text));
  // The first 90 characters are the 70 of the part's head and 20 of its content: enough for
  // describe() to refuse .exe while nearly 3 MB are still to come.
  connection.write(head('POST /core/files/pictures', form.length) + form.slice(0, 90));
  await vi.waitFor(() => expect(answers).toMatch('HTTP/1.1 415'));
  // The rest of the refused form has to be read off the connection, or its bytes would be taken
  // for the next request.
  connection.write(form.slice(90) + head('GET /core/user/me/rules', 0));
  await vi.waitFor(() => expect(answers).toMatch('HTTP/1.1 200'), 5000);
  connection.destroy();
});
