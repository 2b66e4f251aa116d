import { randomBytes } from 'node:crypto';
import { createWriteStream, readFileSync, renameSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { extname, join } from 'node:path';
import { pipeline } from 'node:stream/promises';
import type { FastifyRequest } from 'fastify';
import { imageSize } from 'image-size';
import { Refusal } from '../store/refusal';
import { type Store, unfinishedEnd } from '../store/store';

export const fileKinds = ['pictures', 'audios', 'videos', 'pdfs', 'documents', 'htmls'] as const;
export type FileKind = (typeof fileKinds)[number];

/** Its bytes lie in the files folder under its id. */
export interface StoredFile {
  id: string;
  kind: FileKind;
  /** Without extension. */
  name: string;
  extension: string;
  mediaType: string;
  size: number;
  uploadedAt: string;
  width?: number;
  height?: number;
  /** Spoken when it is first asked for. */
  speech?: { text: string; voice: string; speed: number };
  /** Played when it is first asked for. */
  tune?: string;
}

/** The only types that files are delivered with; whatever isn't listed is bytes to be saved. */
const mediaTypes: Record<Exclude<FileKind, 'documents'>, Record<string, string>> = {
  pictures: {
    png: 'image/png',
    jpg: 'image/jpeg',
    jpeg: 'image/jpeg',
    webp: 'image/webp',
    gif: 'image/gif',
    bmp: 'image/bmp',
    avif: 'image/avif',
    jfif: 'image/jpeg',
    heic: 'image/heic',
    raw: 'image/x-raw',
    cr2: 'image/x-canon-cr2',
    orf: 'image/x-olympus-orf',
    svg: 'image/svg+xml',
  },
  audios: {
    mp3: 'audio/mpeg',
    wav: 'audio/wav',
    ogg: 'audio/ogg',
    opus: 'audio/ogg',
    m4a: 'audio/mp4',
    aac: 'audio/aac',
    flac: 'audio/flac',
    weba: 'audio/webm',
    webm: 'audio/webm',
    aiff: 'audio/aiff',
    aif: 'audio/aiff',
    wma: 'audio/x-ms-wma',
    au: 'audio/basic',
  },
  videos: {
    mp4: 'video/mp4',
    m4v: 'video/mp4',
    mov: 'video/quicktime',
    webm: 'video/webm',
    mkv: 'video/x-matroska',
    avi: 'video/x-msvideo',
    wmv: 'video/x-ms-wmv',
  },
  pdfs: { pdf: 'application/pdf' },
  htmls: { html: 'text/html; charset=utf-8', htm: 'text/html; charset=utf-8' },
};
const documentTypes: Record<string, string> = {
  ...mediaTypes.pictures,
  ...mediaTypes.audios,
  ...mediaTypes.videos,
  ...mediaTypes.pdfs,
  txt: 'text/plain; charset=utf-8',
  csv: 'text/csv; charset=utf-8',
  zip: 'application/zip',
  docx: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  xlsx: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  pptx: 'application/vnd.openxmlformats-officedocument.presentationml.presentation',
  odt: 'application/vnd.oasis.opendocument.text',
};

/** 24 characters, by which the application tells ids from addresses. */
export function newFileId(): string {
  return randomBytes(12).toString('hex');
}

export function filePath(store: Store, id: string): string {
  return join(store.filesFolder, id);
}

/** Stores the file of a form; gives its id. */
export async function receiveFile(request: FastifyRequest, store: Store, kind: FileKind): Promise<string> {
  const part = await request.file();
  if (!part) throw new Refusal(400, 'Es wurde keine Datei gesendet.');
  const known = describe(kind, part.filename, part.mimetype);
  const id = newFileId();
  const path = filePath(store, id);
  const unfinished = path + unfinishedEnd;
  try {
    await pipeline(part.file, createWriteStream(unfinished, { flush: true }));
    if (part.file.truncated) throw new Refusal(413, 'Die Datei ist zu groß.');
    renameSync(unfinished, path);
    return addRecord(store, id, kind, known).id;
  } catch (error) {
    // The upload was given up, or the disk is full.
    for (const left of [unfinished, path]) rmSync(left, { force: true });
    throw error;
  }
}

/** Writes all of it or nothing: half a sound would be taken for the whole. */
export function writeWhole(path: string, bytes: Uint8Array): void {
  const unfinished = path + unfinishedEnd;
  try {
    writeFileSync(unfinished, bytes, { flush: true });
    renameSync(unfinished, path);
  } catch (error) {
    rmSync(unfinished, { force: true });
    throw error;
  }
}

/** Stores bytes that were made here. */
export function addFile(store: Store, kind: FileKind, fileName: string, bytes: Uint8Array, id = newFileId()): StoredFile {
  writeWhole(filePath(store, id), bytes);
  return addRecord(store, id, kind, describe(kind, fileName));
}

function addRecord(store: Store, id: string, kind: FileKind, known: ReturnType<typeof describe>): StoredFile {
  const path = filePath(store, id);
  const size = kind === 'pictures' ? pictureSize(readFileSync(path)) : {};
  const record = { id, kind, ...known, size: statSync(path).size, uploadedAt: new Date().toISOString(), ...size };
  return store.records<StoredFile>('files').put(record);
}

/** Name, extension and type of a file; refuses one that isn't of its kind. */
function describe(kind: FileKind, fileName: string, sentType = '') {
  const types = kind === 'documents' ? documentTypes : mediaTypes[kind];
  const named = extname(fileName).slice(1).toLowerCase();
  // Files that were made in the browser may come without an extension.
  const extension = named in types ? named : Object.keys(types).find((key) => types[key]?.split(';')[0] === sentType.split(';')[0]);
  if (!extension && kind !== 'documents') throw new Refusal(415, 'Diese Art von Datei passt hier nicht.');
  const name = (named ? fileName.slice(0, -named.length - 1) : fileName).normalize('NFC'); // Macs write an "ä" in two pieces
  return { name, extension: extension ?? named, mediaType: types[extension ?? ''] ?? 'application/octet-stream' };
}

function pictureSize(bytes: Uint8Array): { width?: number; height?: number } {
  try {
    const { width, height } = imageSize(bytes);
    return { width, height };
  } catch {
    return {}; // a picture that the browser may still know
  }
}
