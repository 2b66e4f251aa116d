/*
 * Serves contents that are asked for outside their board, singly or several at a time, and manages
 * the records that give a sound file its volume and start. Contents of page cells pass a check of
 * rights first. A sound file can be deleted outright once FileUsage finds nothing that needs it,
 * and the records that name it go along.
 */
import type { FastifyInstance } from 'fastify';
import type { CompositionContentRecord } from '../../app/model/mappers/records/composition-content.record';
import type { AudioContentRecord, QuestionContentRecord } from '../../app/model/mappers/records/media.record';
import { withFileIds } from '../boards/contents';
import type { StoredAudio } from '../boards/own-records';
import { FileUsage } from '../media/file-usage';
import type { StoredFile } from '../media/files';
import { refuseUnless, Rights } from '../people/rights';
import { recordRoutes } from '../store/record-routes';
import { found, Refusal } from '../store/refusal';
import { type Numbered, numbered } from '../store/schema';
import type { Services } from '../server';

/** Contents that are read by themselves: those of page cells, sounds behind pages, faces of learning paths. */
export function contentRoutes(core: FastifyInstance, { store }: Services): void {
  const contents = store.records<CompositionContentRecord>('contents');
  const audios = store.records<StoredAudio>('audio contents');
  const files = store.records<StoredFile>('files');
  const simpleContents = store.records<QuestionContentRecord & { id: number }>('simple contents');

  core.get<Numbered>('/contents/:id', { schema: numbered }, ({ params, asker }) => {
    refuseUnless(new Rights(store, asker).mayReadContent(params.id), 'Read');
    return found(contents.get(params.id));
  });
  core.get<{ Querystring: { ids?: string | string[] } }>('/contents/mapped', ({ query, asker }) => {
    const rights = new Rights(store, asker);
    // Ids may come repeated, joined by commas, or both: ids=1,2&ids=3 gives 1, 2 and 3, and no ids
    // at all give an empty answer.
    const ids = [query.ids ?? []].flat().flatMap((text) => text.split(','));
    // Unknown and unreadable ids are left out without an error, so callers must expect fewer
    // contents than they asked for.
    const readable = ids.flatMap((id) => contents.get(Number(id)) ?? []).filter(({ id }) => rights.mayReadContent(id));
    return { mappedContents: Object.fromEntries(readable.map((content) => [content.id, content])) };
  });
  core.get<Numbered>('/contents/simple-common-contents/:id', { schema: numbered }, ({ params }) => {
    const { id: _, ...content } = found(simpleContents.get(params.id));
    return content;
  });

  // Some callers send the file's id as `id` and leave `file` empty.
  recordRoutes(core, '/contents/audios', audios)
    .list()
    .read()
    .create({}, ({ id: fileId = '', file, volume, startsAt, transcriptionData }: AudioContentRecord & { id?: string }) => ({
      content: withFileIds({ file: file || fileId, volume, startsAt, transcriptionData }),
    }))
    .remove();
  core.delete<{ Params: { file: string } }>('/contents/audios/:file/full-delete', async ({ params }) => {
    const file = files.get(params.file);
    // A file of another kind is treated like a missing one.
    const { id } = found(file?.kind === 'audios' ? file : undefined);
    const usage = new FileUsage(store);
    usage.doubt(id);
    await usage.removeUnused();
    // What removeUnused() has left in the store is still needed somewhere. The records of the
    // sound are removed after this check, so a refusal leaves them in place.
    if (files.get(id)) throw new Refusal(409, 'Diese Datei wird noch gebraucht.');
    for (const audio of audios.all()) if (audio.content.file === id) audios.remove(audio.id);
  });
}
