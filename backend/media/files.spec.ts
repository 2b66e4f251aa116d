import { readdirSync } from 'node:fs';
import { expect, it, vi } from 'vitest';
import { FileExtensionLists } from '../../app/model/options/file-extension-lists';
import { logIn } from '../testing/person';
import { startTestBackend } from '../testing/test-backend';

const backend = await startTestBackend({ largestFile: 1000 });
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
  for (const [kind, list] of [
    ['pictures', FileExtensionLists.picture],
    ['audios', FileExtensionLists.audio],
    ['videos', FileExtensionLists.video],
  ] as const)
    for (const end of list.filter((each) => /^\w+$/.test(each) && each !== 'quicktime'))
      if ((await upload(kind, new File(['x'], `Datei.${end}`))).status !== 201) refused.push(end);
  expect(refused).toEqual([]);
});

it('keeps nothing of an upload that fails', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const files = () => readdirSync(backend.store.filesFolder).filter((name) => !name.endsWith('.stream'));
  const known = files();
  expect((await upload('documents', new File(['x'.repeat(2000)], 'Buch.txt'))).status).toBe(413);

  const abort = new AbortController();
  const body = new ReadableStream({
    start(controller) {
      const head = '--x\r\ncontent-disposition: form-data; name="file"; filename="a.txt"\r\n\r\nHalb';
      controller.enqueue(new TextEncoder().encode(head));
    },
  });
  const headers = { authorization: authorization(), 'content-type': 'multipart/form-data; boundary=x' };
  const request = { method: 'POST', body, headers, signal: abort.signal, duplex: 'half' } as RequestInit;
  const aborted = fetch(`${backend.address}/core/files/documents`, request).catch(() => undefined);
  await vi.waitFor(() => expect(files().length).toBeGreaterThan(known.length));
  abort.abort();
  await aborted;
  await vi.waitFor(() => expect(files()).toEqual(known));
});
