/*
 * Receives files, copies them, and sends them or facts about them, with the same set of routes for
 * each kind. fileOf() turns the id in an address into a record and makes sure that it is of the
 * kind asked for. Videos are converted in the background, so uploads and copies of them answer
 * with a status address; spoken texts and tunes become sound files when first asked for.
 * sendFile() sets the headers under which stored files leave.
 */
import { copyFileSync, createReadStream, existsSync, readFileSync } from 'node:fs';
import type { FastifyInstance, FastifyReply } from 'fastify';
import { zipSync } from 'fflate';
import { Boards } from '../boards/boards';
import { addFile, fileKinds, filePath, newFileId, receiveFile, type StoredFile } from '../media/files';
import type { Asker } from '../people/access';
import { refuseUnless } from '../people/rights';
import { found, Refusal } from '../store/refusal';
import type { Services } from '../server';
import type { Store } from '../store/store';
import { speak } from '../media/speech';
import { playTune } from '../media/tunes';
import { smallPicture } from '../media/small-picture';
import { convertVideo, readVideo, readVideoFile, thumbnailOf, videoStatus } from '../media/video';

interface FileAddress {
  Params: { id: string };
  Querystring: { thumbnail?: string };
}

/** Pictures, sounds, videos and documents: stored once, asked for by id. */
export function fileRoutes(core: FastifyInstance, { store }: Services): void {
  const files = store.records<StoredFile>('files');
  const boards = new Boards(store);

  const created = (reply: FastifyReply, address: string) => reply.code(201).header('location', `/core/files/${address}`).send();

  for (const kind of fileKinds) {
    /** Stored videos are known to pages by an "m" before their id. */
    const fileOf = (id: string, asker: Asker) => {
      const file = files.get(kind === 'videos' ? id.replace(/^m/, '') : id);
      // The right is asked before found() tells whether the document exists.
      if (kind === 'documents') refuseUnless(boards.mayReadDocument(id, asker), 'Read');
      return found(file?.kind === kind ? file : undefined);
    };

    core.post(`/files/${kind}`, async (request, reply) => {
      const id = await receiveFile(request, store, kind);
      // Not awaited: converting goes on while the caller already has the status address to ask.
      if (kind === 'videos') void convertVideo(store, id);
      return created(reply, kind === 'videos' ? `videos/${id}/status` : `${kind}/${id}`);
    });

    core.post<FileAddress>(`/files/${kind}/:id/clone`, async ({ params, asker }, reply) => {
      const file = fileOf(params.id, asker);
      const id = newFileId();
      // A spoken text or tune that nobody has asked for yet has no file on disk. Its copy takes
      // over the speech or tune with the record and gets its sound on its own first request.
      if (existsSync(filePath(store, file.id))) copyFileSync(filePath(store, file.id), filePath(store, id));
      files.put({ ...file, id, uploadedAt: new Date().toISOString() });
      if (kind === 'videos') void convertVideo(store, id);
      return created(reply, kind === 'videos' ? `videos/${id}/status` : `${kind}/${id}`);
    });

    core.get<FileAddress>(`/files/information/${kind}/:id`, async ({ params, asker }) => {
      const { name, extension, mediaType, size, uploadedAt, width, height } = fileOf(params.id, asker);
      return {
        fileName: name,
        fileExtension: extension,
        contentType: mediaType,
        contentLength: size,
        uploadDateTime: uploadedAt,
        width,
        height,
      };
    });

    core.get<FileAddress>(`/files/${kind}/:id`, async ({ params, query, asker }, reply) => {
      const file = fileOf(params.id, asker);
      // The drawing depends on the kind alone, so the file itself isn't opened.
      if (query.thumbnail && (kind === 'videos' || kind === 'pdfs')) return reply.type('image/svg+xml').send(thumbnailOf(kind));
      if (kind === 'videos') {
        const { type, content } = await readVideo(store, file.id);
        return reply.type(type).send(content);
      }
      // The sound is made once and stored with the id that was asked for, so later requests find
      // the file. It has to be there before sendFile() opens it.
      if ((file.speech || file.tune) && !existsSync(filePath(store, file.id))) {
        const sound = await (file.speech ? speak(store, file.speech) : playTune(file.tune ?? ''));
        addFile(store, 'audios', `${file.name}.mp3`, sound, file.id);
      }
      // If no small picture comes back, the original is sent. Otherwise media type and extension
      // must change with it, since the small one is WebP.
      const small = query.thumbnail && kind === 'pictures' ? await smallPicture(filePath(store, file.id)) : undefined;
      return small ? sendFile(store, reply, { ...file, extension: 'webp', mediaType: 'image/webp' }, small) : sendFile(store, reply, file);
    });
  }

  core.get<FileAddress>('/files/videos/:id/status', async ({ params }) => videoStatus(store, params.id));
  core.get<{ Params: { id: string; part: string } }>('/files/videos/:id/:part', async ({ params }, reply) => {
    const type = params.part.endsWith('.m3u8') ? 'application/vnd.apple.mpegurl' : 'video/mp4';
    // Drops the "m" that pages put before a video's id.
    return reply.type(type).send(await readVideoFile(store, params.id.slice(1), params.part));
  });

  core.post<{ Querystring: { filename?: string } }>('/files/zips/compress', async (request, reply) => {
    const entries: Record<string, Uint8Array> = {};
    for await (const part of request.files()) {
      // Only the name: what unpacks it shall not write elsewhere.
      const name = part.filename.replace(/^.*[\\/]/, '') || 'Datei';
      // A second file of the same name gets a number so that it doesn't replace the first: two
      // files 'a.txt' become 'a.txt' and '2-a.txt'.
      entries[name in entries ? `${Object.keys(entries).length + 1}-${name}` : name] = await part.toBuffer();
    }
    if (Object.keys(entries).length === 0) throw new Refusal(400, 'Es wurden keine Dateien gesendet.');
    // The header's filename* takes percent-encoded UTF-8, so names with umlauts come through.
    const name = encodeURIComponent(request.query.filename ?? 'Dateien.zip');
    return reply
      .type('application/zip')
      .header('content-disposition', `attachment; filename*=UTF-8''${name}`)
      .send(Buffer.from(zipSync(entries)));
  });
}

/** What could run scripts is saved instead of shown, should somebody open its address in a tab. */
export function sendFile(store: Store, reply: FastifyReply, file: StoredFile, path = filePath(store, file.id)) {
  // SVG is a picture that may hold scripts, so the pattern leaves it out and it goes as an
  // attachment.
  const shown = /^(image\/(?!svg)|audio|video|application\/pdf)/.test(file.mediaType);
  const name = encodeURIComponent(`${file.name}.${file.extension}`);
  const isDrawing = file.mediaType === 'image/svg+xml'; // texts are compressed on their way
  // Browsers may keep the answer for a year without asking again, so the bytes behind an id must
  // not change; uploads and clones take new ids. With nosniff, browsers keep to the media type
  // named here.
  return reply
    .type(file.mediaType)
    .header('x-content-type-options', 'nosniff')
    .header('content-security-policy', 'sandbox')
    .header('content-disposition', `${shown ? 'inline' : 'attachment'}; filename*=UTF-8''${name}`)
    .header('cache-control', 'private, max-age=31536000, immutable')
    .send(isDrawing ? readFileSync(path, 'utf8') : createReadStream(path));
}
