import { createHash } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { type NewsVariant, newsPage } from '../../app/audio/news-page';
import { addFile, type StoredFile } from '../files';
import type { Store } from '../store';

/** Ids of example files stay the same on every machine: they are made of a name. */
export function exampleFileId(name: string): string {
  return createHash('sha1').update(name).digest('hex').slice(0, 24);
}

interface IconSet {
  icons: Record<string, { body: string }>;
  width: number;
  height: number;
}

const { icons } = createRequire(import.meta.url)('@iconify-json/fluent-emoji-flat/icons.json') as IconSet;

/** Stores an example picture, named as in the set "Fluent Emoji Flat"; gives its file id. */
export function picture(store: Store, name: string): string {
  const id = exampleFileId(`picture ${name}`);
  if (store.records<StoredFile>('files').get(id)) return id;
  const body = icons[name]?.body;
  if (!body) throw new Error(`There is no example picture "${name}"`);
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="512" height="512" viewBox="0 0 32 32">${body}</svg>`;
  return addFile(store, 'pictures', `${name}.svg`, Buffer.from(svg), id).id;
}

/** Stores a sound that speaks a text; it is made when somebody first listens. */
export function speech(store: Store, text: string, voice = 'de-DE-ConradNeural'): string {
  const id = exampleFileId(`speech ${voice} ${text}`);
  store.records<StoredFile>('files').put({
    id,
    kind: 'audios',
    name: text.slice(0, 40),
    extension: 'mp3',
    mediaType: 'audio/mpeg',
    size: 0,
    uploadedAt: new Date().toISOString(),
    speech: { text, voice, speed: 1 },
  });
  return id;
}

/** Stores the example video; gives the name that pages know it by. */
export function video(store: Store): string {
  const id = exampleFileId('video sunrise');
  const bytes = readFileSync(new URL('../sites/sunrise.mp4', import.meta.url));
  return `m${addFile(store, 'videos', 'Sonnenaufgang.mp4', bytes, id).id}`;
}

/** Stores an HTML document with the news player. */
export function news(store: Store, variant: NewsVariant): string {
  return addFile(store, 'htmls', 'Nachrichten.html', Buffer.from(newsPage(variant)), exampleFileId(variant)).id;
}
