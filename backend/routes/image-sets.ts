/*
 * Takes ZIP files of pictures, turns the pictures into WebP and keeps each set as a record that
 * points to a stored file. The same routes are set up once for every key of imageSetTypes, each
 * with its own records. An upload goes through readSet, then addFile, then the record, so a
 * refused upload leaves nothing behind.
 */
import type { FastifyInstance } from 'fastify';
import { unzipSync, zipSync } from 'fflate';
import type { ImageSetRecord } from '../../app/model/mappers/records/image-set.record';
import { imageSetTypes } from '../../app/widgets/image-sets/image-set-types';
import { createdBy, editedBy } from '../boards/history';
import { addFile } from '../media/files';
import { recordRoutes } from '../store/record-routes';
import { Refusal } from '../store/refusal';
import type { Services } from '../server';

export type StoredImageSet = ImageSetRecord['data'] & Pick<ImageSetRecord, 'meta'> & { isInBin?: boolean };

/** Pictures for widgets, a set to a ZIP file. */
export function imageSetRoutes(core: FastifyInstance, { store }: Services): void {
  // The bin mark stays inside the server, and meta moves out of the data to stand beside it.
  const answer = ({ isInBin: _, meta, ...data }: StoredImageSet): ImageSetRecord => ({ data, meta });

  for (const type of Object.keys(imageSetTypes)) {
    const path = `/image-sets/${type}`;
    const sets = store.records<StoredImageSet>(`image sets ${type}`);

    core.post(path, async (request) => {
      const upload = await (await request.file())?.toBuffer();
      if (!upload) throw new Refusal(400, 'Es wurde keine Datei gesendet.');
      const { name, pictures } = await readSet(upload);
      const { id: documentGuid } = addFile(store, 'documents', `${type}.zip`, pictures);
      return answer(sets.put({ id: sets.nextId(), name, documentGuid, meta: createdBy(request.asker) }));
    });

    // Sets in the bin are hidden from readers by mayRead, though their records remain.
    const routes = recordRoutes(core, path, sets, { answer, mayRead: ({ isInBin }) => !isInBin })
      .list()
      .change('PATCH', { name: 'string' }, ({ name }: { name: string }, asker, known) => ({
        name,
        meta: editedBy(asker, known?.meta ?? undefined),
      }))
      .remove();
    // This marks the set and keeps its record, whereas the plain DELETE above removes it. The
    // check on who may change it is borrowed from recordRoutes.
    core.delete<{ Params: { id: number } }>(`${path}/:id/bin`, async ({ params, asker }) => {
      sets.put({ ...routes.changeable(params.id, asker), isInBin: true });
    });
  }
}

/** Pictures come in any format and are kept as WebP. */
async function readSet(upload: Uint8Array): Promise<{ name: string; pictures: Uint8Array }> {
  // Everything in the archive besides name.txt is taken for a picture.
  const { 'name.txt': name, ...pictures } = unzipSync(upload);
  const { default: sharp } = await import('sharp');
  const converted = Object.entries(pictures).map(async ([path, bytes]) => {
    // rotate() without an angle applies the orientation noted in the picture, which the WebP would
    // otherwise lose. 2048 by 1024 becomes 512 by 256, while 300 by 200 stays as it is.
    const picture = sharp(bytes).rotate().resize(512, 512, { fit: 'inside', withoutEnlargement: true }).webp();
    const webp = await picture.toBuffer().catch(() => {
      throw new Refusal(415, `"${path}" ist kein Bild.`);
    });
    return [path.replace(/\.[^.]*$/, '.webp'), new Uint8Array(webp)] as const;
  });
  // Level 0 stores without compressing, as WebP is compressed already.
  return { name: new TextDecoder().decode(name), pictures: zipSync(Object.fromEntries(await Promise.all(converted)), { level: 0 }) };
}
