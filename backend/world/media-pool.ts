/*
 * Builds the example content of the media pool: a shared folder tree, a small tree in the personal
 * folders of two editors, and an archive of 2,000 entries. The trees are nested objects whose
 * leaves are functions, so nothing reaches the store until fillMediaPool walks them. For a leaf,
 * the file is stored first and its id then goes to put, which reads kind and size back from the
 * store. The archive comes last because it reuses pictures that are stored by then.
 */
import { readFileSync } from 'node:fs';
import type { MediaKind } from '../../app/model/media-pool/media-kind';
import { addFile, type FileKind, type StoredFile } from '../media/files';
import { MediaPool } from '../media/media-pool';
import type { Store } from '../store/store';
import { exampleFileId, pdf, picture, video } from './pictures';
import { personId } from './people';

/** What lies in a folder: the names of folders, and files by their names. */
interface Folder {
  /**
   * A function is a file: called with the store, it saves the content and gives the id. An object
   * is a folder and may be empty, as Leer is.
   */
  [name: string]: Folder | ((store: Store) => string);
}

const emoji = (name: string) => (store: Store) => picture(store, name);
const sound = (name: string) => (store: Store) =>
  addFile(store, 'audios', name, readFileSync(new URL(`documents/${name}`, import.meta.url)), exampleFileId(name)).id;
const text = (name: string, content: string) => (store: Store) =>
  addFile(store, 'documents', `${name}.txt`, Buffer.from(content), exampleFileId(`text ${name}`)).id;
const document = (name: string) => (store: Store) => pdf(store, name);

const shared: Folder = {
  'Bilder für Tasten': {
    'Essen und Trinken': {
      'Apfel.svg': emoji('red-apple'),
      'Banane.svg': emoji('banana'),
      'Brot.svg': emoji('bread'),
      'Käse.svg': emoji('cheese-wedge'),
      'Kaffee.svg': emoji('hot-beverage'),
      'Kuchen.svg': emoji('shortcake'),
      'Milch.svg': emoji('glass-of-milk'),
      'Nudeln.svg': emoji('spaghetti'),
      'Suppe.svg': emoji('pot-of-food'),
      'Wasser.svg': emoji('droplet'),
    },
    Gefühle: {
      'froh.svg': emoji('grinning-face'),
      'müde.svg': emoji('sleeping-face'),
      'traurig.svg': emoji('crying-face'),
      'wütend.svg': emoji('pouting-face'),
    },
    Garten: {
      'Gießkanne und Blumen im Hof hinter der Werkstatt.svg': emoji('potted-plant'),
      'Rose.svg': emoji('rose'),
      'Sonnenblume.svg': emoji('sunflower'),
      'Tulpe.svg': emoji('tulip'),
    },
    'Haus.svg': emoji('house'),
    'Hand.svg': emoji('raised-hand'),
    'Herz.svg': emoji('red-heart'),
  },
  Klänge: {
    'Gong.mp3': sound('Gong.mp3'),
    'Pause ist vorbei.mp3': sound('Pause ist vorbei.mp3'),
  },
  Leer: {},
  'Packliste.pdf': document('Packliste'),
  'Speiseplan.pdf': document('Speiseplan'),
  'Sonnenaufgang.mp4': video,
  'Einkaufsliste.txt': text('Einkaufsliste', 'Äpfel, Brot, Käse, Milch'),
  'Stern.svg': emoji('star'),
};

const own: Folder = {
  Entwürfe: { 'Biene.svg': emoji('honeybee'), 'Hund.svg': emoji('dog-face') },
  'Katze.svg': emoji('cat-face'),
};

/** For measuring, and for a look at what happens when nobody tidies up for years. */
const largeFolder = { name: 'Fotoarchiv (2.000 Bilder)', files: 2000 };

/**
 * HTML files have no kind here, so no leaf may store one: the cast in put would let it through
 * with an undefined type.
 */
const mediaKinds: Record<Exclude<FileKind, 'htmls'>, MediaKind> = {
  pictures: 'picture',
  videos: 'video',
  audios: 'audio',
  pdfs: 'pdf',
  documents: 'document',
};

/** The files that everybody shares, and some of two editors' own. */
export function fillMediaPool(store: Store): void {
  const pool = new MediaPool(store);
  const stored = store.records<StoredFile>('files');
  const put = (name: string, parentId: number, guid?: string) => {
    // The id of a video comes with a leading "m", while the store knows the file without it. Other
    // example ids are hexadecimal, so the pattern cuts nothing from them. The entry keeps the id
    // as it was given.
    const known = stored.get(guid?.replace(/^m/, '') ?? '');
    const file = guid && known ? { guid, type: mediaKinds[known.kind as Exclude<FileKind, 'htmls'>], size: known.size } : undefined;
    return pool.entries.put({ id: pool.entries.nextId(), name, parentId, file }).id;
  };
  const fill = (parentId: number, folder: Folder) => {
    for (const [name, content] of Object.entries(folder)) {
      // The arguments run first, so the file is in the store before put looks it up. In the folder
      // case put must also come first, as the new entry's id is the parentId one level down.
      if (typeof content === 'function') put(name, parentId, content(store));
      else fill(put(name, parentId), content);
    }
  };
  fill(pool.publicRoot.id, shared);
  for (const editor of [1, 3]) fill(pool.personalRoot(personId(editor)).id, own);

  const archive = put(largeFolder.name, pool.publicRoot.id);
  const pictures = stored.where('kind', 'pictures');
  // Pictures are taken in turn and start again after the last one: with 30 of them, index 30 gets
  // the first. Names run from "Bild 0001.svg" to "Bild 2000.svg", padded so that sorting by name
  // keeps their order.
  for (let index = 0; index < largeFolder.files; index++)
    put(`Bild ${String(index + 1).padStart(4, '0')}.svg`, archive, pictures[index % pictures.length]?.id);
}
