import { createHash } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { type NewsVariant, newsPage } from '../../app/audio/news-page';
import { addFile, type StoredFile } from '../media/files';
import { addSoundToMake } from '../media/packed-files';
import type { Store } from '../store/store';

/** Ids of example files stay the same on every machine: they are made of a name. */
export function exampleFileId(name: string): string {
  return createHash('sha1').update(name).digest('hex').slice(0, 24);
}

interface IconSet {
  icons: Record<string, { body: string }>;
  width: number;
  height: number;
}

let iconSet: IconSet | undefined;

/** The set is large, and read only while an example world is made. */
function icon(name: string): string {
  iconSet ??= createRequire(import.meta.url)('@iconify-json/fluent-emoji-flat/icons.json') as IconSet;
  const body = iconSet.icons[name]?.body;
  if (!body) throw new Error(`There is no example picture "${name}"`);
  return body;
}

/** An SVG document. */
export function emoji(name: string): string {
  return `<svg xmlns="http://www.w3.org/2000/svg" width="512" height="512" viewBox="0 0 32 32">${icon(name)}</svg>`;
}

/** Named as in the set "Fluent Emoji Flat", or drawn here. */
export type Picture = string | Drawing;

export interface Drawing {
  name: string;
  /** Gives an SVG document. */
  draw(): string;
}

/** Stores an example picture; gives its file id. */
export function picture(store: Store, wanted: Picture): string {
  const name = typeof wanted === 'string' ? wanted : wanted.name;
  const id = exampleFileId(`picture ${name}`);
  if (store.records<StoredFile>('files').get(id)) return id;
  const svg = typeof wanted === 'string' ? emoji(name) : wanted.draw();
  return addFile(store, 'pictures', `${name}.svg`, Buffer.from(svg), id).id;
}

/**
 * Several pictures on a common ground.
 * @param ground SVG shapes
 * @param things each with its centre and its size
 */
export function scene(
  name: string,
  ground: string,
  things: [picture: string, x: number, y: number, size: number][],
  [width, height] = [1600, 900],
): Drawing {
  const placed = () =>
    things.map(
      ([thing, x, y, size]) =>
        `<svg x="${x - size / 2}" y="${y - size / 2}" width="${size}" height="${size}" viewBox="0 0 32 32">${icon(thing)}</svg>`,
    );
  const head = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">`;
  return { name, draw: () => `${head}${ground}${placed().join('')}</svg>` };
}

/** Stores a sound that speaks a text; it is made when somebody first listens. */
export function speech(store: Store, text: string, voice = 'de-DE-ConradNeural'): string {
  return addSoundToMake(store, exampleFileId(`speech ${voice} ${text}`), text.slice(0, 40).replace(/[.!?]+$/, ''), {
    speech: { text, voice, speed: 1 },
  });
}

/** The same for a tune; its notes are written as `playTune` reads them. */
export function tune(store: Store, name: string, notes: string): string {
  return addSoundToMake(store, exampleFileId(`tune ${name}`), name, { tune: notes });
}

/** Stores a document that lies beside this file, to be shown on a page or to be attached to a panel. */
export function pdf(store: Store, name: string, kind: 'pdfs' | 'documents' = 'pdfs'): string {
  const bytes = readFileSync(new URL(`documents/${name}.pdf`, import.meta.url));
  return addFile(store, kind, `${name}.pdf`, bytes, exampleFileId(`${kind} ${name}`)).id;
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
