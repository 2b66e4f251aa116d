/*
 * Opens the media pool to its users: a public folder tree, a personal one for each person and a
 * recycle bin. Routes for an entry first get it from the pool on behalf of the asker and then read
 * or change it. Folders and files share their handlers for deleting, restoring, renaming, moving
 * and copying, registered once per sort in a loop. Deleting takes two steps: an entry is first
 * marked and can be removed for good only from the bin.
 */
import { randomUUID } from 'node:crypto';
import type { FastifyInstance } from 'fastify';
import type {
  DirectoryCopyStatusRecord,
  FileCopyStatusRecord,
  MediaPoolFileRequest,
} from '../../app/model/mappers/records/media-pool.record';
import type { StoredFile } from '../media/files';
import { fileRecord, MediaPool, type PoolEntry, type PoolFilter } from '../media/media-pool';
import { found, Refusal } from '../store/refusal';
import { fields, type Numbered, numbered } from '../store/schema';
import type { Services } from '../server';

interface Filtered {
  Querystring: { fileTypes?: string | string[]; maxDepth?: string; searchTerm?: string };
}

/** Files that staff share or keep for themselves, in folders. */
export function mediaPoolRoutes(core: FastifyInstance, { store }: Services): void {
  const pool = new MediaPool(store);
  const storedFiles = store.records<StoredFile>('files');
  // Finished copies by job id, for folders and files together. They are held in memory, so a
  // restart forgets them.
  const copies = new Map<string, DirectoryCopyStatusRecord | FileCopyStatusRecord>();

  core.get<Filtered>('/media-pool/public', async ({ query }) => pool.directoryRecord(pool.publicRoot, filterOf(query)));
  core.get<Filtered>('/media-pool/personal', async ({ query, asker }) =>
    pool.directoryRecord(pool.personalRoot(asker.id), filterOf(query)),
  );
  core.get<Filtered>('/media-pool/recycle-bin', async ({ query, asker }) => pool.recycleBin(asker, filterOf(query)));
  core.get<Filtered>('/media-pool/recycle-bin/search', async ({ query, asker }) =>
    pool.search(pool.recycleBin(asker, filterOf(query)), query.searchTerm ?? ''),
  );
  core.get<Numbered & Filtered>('/media-pool/directories/:id', { schema: numbered }, async ({ params, query, asker }) =>
    pool.directoryRecord(pool.get(params.id, 'folder', asker), filterOf(query)),
  );
  core.get<Numbered & Filtered>('/media-pool/directories/:id/search', { schema: numbered }, async ({ params, query, asker }) =>
    pool.search(pool.directoryRecord(pool.get(params.id, 'folder', asker), filterOf(query)), query.searchTerm ?? ''),
  );

  core.post<Numbered & { Body: { name: string } }>(
    '/media-pool/directories/:id/directories',
    { schema: { ...numbered, body: fields({ name: 'string' }) } },
    async ({ params, body, asker }) => {
      // The folder comes first, because whether a name is taken depends on its id.
      const parentId = pool.target(params.id, asker).id;
      // `nameFor` is declared further down, which works because handlers run only after all routes
      // are registered.
      return pool.directoryRecord(pool.add({ name: nameFor({ parentId }, body.name), parentId }));
    },
  );
  core.post<Numbered & { Body: MediaPoolFileRequest }>(
    '/media-pool/directories/:id/files',
    { schema: { ...numbered, body: fields({ fileGuid: 'string', fileName: 'string', fileType: 'string', fileSize: 'integer' }) } },
    async ({ params, body, asker }) => {
      const { fileGuid: guid, fileName: name, fileType: type, fileSize: size } = body;
      // Videos are looked up without a leading "m": "m12" finds the stored file "12", while the
      // entry keeps "m12". Other types are looked up unchanged.
      found(storedFiles.get(type === 'video' ? guid.replace(/^m/, '') : guid));
      return fileRecord(pool.add({ name, parentId: pool.target(params.id, asker).id, file: { guid, type, size } }));
    },
  );

  /** Refuses a name that says nothing, or that another entry beside this one has. */
  const nameFor = (entry: Partial<PoolEntry>, name: string) => {
    // Names of nothing but spaces count as missing.
    if (!name.trim()) throw new Refusal(400, 'Ein Name fehlt.');
    if (pool.isTaken(name, entry)) throw new Refusal(409, `„${name}“ gibt es hier schon.`);
    return name;
  };

  // `sort` goes to `pool.get` with the id, so the handler knows which sort of entry its path
  // means. `as const` keeps the two words as literal types.
  for (const [sort, path] of [
    ['folder', '/media-pool/directories/:id'],
    ['file', '/media-pool/files/:id'],
  ] as const) {
    const target = { schema: { ...numbered, body: fields({ destinationDirectoryId: 'integer' }) } };
    type ToTarget = Numbered & { Body: { destinationDirectoryId: number } };

    core.delete<Numbered>(path, { schema: numbered }, async ({ params, asker }) => {
      const entry = pool.get(params.id, sort, asker);
      // Only the topmost folders have no parent; without them the entries below would have no
      // place.
      if (entry.parentId === undefined) throw new Refusal(409, 'Dieser Ordner kann nicht gelöscht werden.');
      // Only the mark is set. Name, parent and file stay with the entry, so it can be restored.
      pool.entries.put({ ...entry, isDeleted: true });
    });
    core.delete<Numbered>(`${path}/permanent`, { schema: numbered }, async ({ params, asker }) => {
      const entry = pool.get(params.id, sort, asker);
      // Somebody may have restored the entry in the meantime; then it must not be lost.
      if (!pool.isInBin(entry)) throw new Refusal(409, `„${entry.name}“ liegt nicht mehr im Papierkorb.`);
      store.transaction(() => pool.remove(entry));
    });
    core.put<Numbered>(`${path}/restore`, { schema: numbered }, async ({ params, asker }) => {
      pool.restore(pool.get(params.id, sort, asker));
    });
    core.put<Numbered & { Body: { name: string } }>(
      `${path}/name`,
      { schema: { ...numbered, body: fields({ name: 'string' }) } },
      async ({ params, body, asker }) => {
        // Unlike on creation, the name check gets the whole entry and not just its parent.
        const entry = pool.present(pool.get(params.id, sort, asker));
        pool.entries.put({ ...entry, name: nameFor(entry, body.name) });
      },
    );
    core.put<ToTarget>(`${path}/move`, target, async ({ params, body, asker }) => {
      // Source and destination are both looked up before anything moves, so a failure with either
      // leaves the pool unchanged.
      pool.move(pool.get(params.id, sort, asker), pool.target(body.destinationDirectoryId, asker));
    });

    core.post<ToTarget>(`${path}/copies`, target, async ({ params, body, asker }, reply) => {
      const entry = pool.get(params.id, sort, asker);
      const { id: targetId } = pool.target(body.destinationDirectoryId, asker);
      // Entries share the stored file, so a copy is there at once.
      const copy = store.transaction(() => pool.copy(entry, targetId));
      // The client expects a job whose progress it can ask for, so the finished state is recorded
      // at once.
      const done = { percentage: 100, progression: 'finished' };
      const { file } = copy;
      const jobId = randomUUID();
      // Must be stored before the reply, as the client may ask for the status straight away. A
      // copied file is reported as `file`, a copied folder as `result.directory`.
      copies.set(
        jobId,
        file ? { ...done, file: fileRecord({ ...copy, file }) } : { ...done, result: { directory: pool.directoryRecord(copy) } },
      );
      // For file 7 the location is "/core/media-pool/files/7/copies/", followed by the job id and
      // "/status".
      return reply
        .code(202)
        .header('location', `/core${path.replace(':id', String(params.id))}/copies/${jobId}/status`)
        .send();
    });
    core.get<{ Params: { jobId: string } }>(`${path}/copies/:jobId/status`, async ({ params }) => found(copies.get(params.jobId)));
  }
}

function filterOf({ fileTypes = [], maxDepth }: Filtered['Querystring']): PoolFilter {
  // A single type arrives as text and repeated ones as an array; `flat` makes a list of both. A
  // missing depth stays `undefined`, since `Number` would turn it into NaN.
  return { fileTypes: [fileTypes].flat(), maxDepth: maxDepth === undefined ? undefined : Number(maxDepth) };
}
