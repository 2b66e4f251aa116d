/*
 * Serves learning paths, their categories, their allocations to participants' boards, and
 * certificate templates. Paths, categories and allocations come from one LearningPaths object, so
 * a change to one can tidy up the others. A path is first marked as deleted and keeps its
 * allocations; restoring it finds them new places where needed, and removing it for good takes
 * them along. Allocations are guarded by rights on the board they lie on. Certificate templates
 * are independent of this: they are uploaded, stored as files and filled in on request.
 */
import type { FastifyInstance } from 'fastify';
import type {
  LearningPathAllocationAnswer,
  LearningPathAllocationCreateRequest,
  LearningPathAllocationMoveRequest,
} from '../../app/model/mappers/records/learning-path-allocation.record';
import type { LearningPathRequest } from '../../app/model/mappers/records/learning-path.record';
import type { QuestionContentRecord, QuestionContentRequest } from '../../app/model/mappers/records/media.record';
import type { CertificationTemplateAnswer } from '../../app/model/mappers/records/template.record';
import { Boards } from '../boards/boards';
import { withFileIds } from '../boards/contents';
import { createdBy, editedBy } from '../boards/history';
import { fillDocument, isDocument } from '../learning/certificates';
import { LearningPaths, type StoredPath } from '../learning/learning-paths';
import { addFile } from '../media/files';
import type { Asker } from '../people/access';
import { Rights } from '../people/rights';
import { recordRoutes } from '../store/record-routes';
import { found, Refusal } from '../store/refusal';
import { type Numbered, fields, numbered } from '../store/schema';
import type { Services } from '../server';

type StoredCertificate = CertificationTemplateAnswer['data'] & Pick<CertificationTemplateAnswer, 'meta'>;

/** Learning paths, their categories, and their tiles on the boards of participants. */
export function learningPathRoutes(core: FastifyInstance, { store }: Services): void {
  const boards = new Boards(store);
  const learningPaths = new LearningPaths(store);
  const { paths, categories, allocations } = learningPaths;
  // Wrapped in a function, so that the method keeps its object when it is handed on to map and
  // recordRoutes.
  const answer = (path: StoredPath, asker: Asker) => learningPaths.answer(path, asker);
  const simpleContents = store.records<QuestionContentRecord & { id: number }>('simple contents');

  const pathBody = {
    name: 'string',
    description: 'string',
    categories: 'array',
    completion: 'object',
    units: 'array',
    actions: 'array',
  } as const;
  // Serves both creating, where known is missing, and replacing. The known record is spread before
  // the request's fields, so that values such as displayPanelContentId survive an edit.
  const fromRequest = (body: LearningPathRequest, asker: Asker, known?: StoredPath) => {
    if (known?.isDeleted)
      throw new Refusal(409, 'Dieser Lernpfad liegt inzwischen im Papierkorb. Stellen Sie ihn wieder her, und speichern Sie dann.');
    return {
      isDeleted: false,
      ...known,
      ...learningPaths.fromRequest(body),
      meta: { ...editedBy(asker, known?.meta), completion: body.completion },
    };
  };
  /** While the path lay in the recycle bin, its places may have been given away: it goes to the next ones that are free. */
  const findPlaces = (pathId: number) => {
    // Runs for each allocation of the path, whoever the participant is. One whose board is gone is
    // skipped.
    for (const allocation of allocations.where('learningPathId', pathId)) {
      const { gridId, studentGuid } = allocation;
      const grid = boards.grids.get(gridId);
      if (!grid) continue;
      const { rows, columns, editingRows } = grid;
      // Other participants' tiles do not matter, as each sees his own. Tiles of paths in the bin
      // take up no room either.
      const others = allocations
        .where('studentGuid', studentGuid)
        .filter((other) => other.id !== allocation.id && other.gridId === gridId && !paths.get(other.learningPathId)?.isDeleted);
      const taken = new Set([...boards.panels.where('parentGridId', gridId), ...others].map(({ row, column }) => `${row}/${column}`));
      // A place that is still free is kept.
      if (!taken.has(`${allocation.row}/${allocation.column}`)) continue;
      // Rows count from 0, so this is the first row below the board. With 3 rows, 1 editing row
      // and 4 columns, last is 4 and there are 20 places; index 9 is row 2, column 1.
      const last = rows + editingRows;
      const places = Array.from({ length: (last + 1) * columns }, (_, index) => [Math.floor(index / columns), index % columns] as const);
      // The search goes row by row from the top left, so the extra row is used when nothing before
      // it is free.
      const [row, column] = places.find((place) => !taken.has(place.join('/')))!;
      allocations.put({ ...allocation, row, column });
      // The board must grow to hold that row. Editing rows grow if there are any, otherwise the
      // normal rows: 3 and 1 become 3 and 2.
      if (row === last) boards.grids.change(gridId, editingRows ? { editingRows: editingRows + 1 } : { rows: rows + 1 });
    }
  };
  const all = (areDeleted: boolean) => paths.all().filter(({ isDeleted }) => isDeleted === areDeleted);
  core.get('/learningpath/learning-path', async ({ asker }) => all(false).map((path) => answer(path, asker)));
  core.get('/learningpath/learning-path/deleted', async ({ asker }) => all(true).map((path) => answer(path, asker)));
  // There is no list() here, because the two routes above split the paths by whether they are in
  // the bin. On restoring, findPlaces runs for a deleted path before the mark is taken off; for
  // any other path, tiles stay where they are.
  recordRoutes(core, '/learningpath/learning-path', paths, { answer })
    .read()
    .create(pathBody, fromRequest)
    .change('PUT', pathBody, fromRequest)
    .change('POST /restore', {}, (_, _asker, known) => {
      if (known?.isDeleted) findPlaces(known.id);
      return { isDeleted: false };
    });
  core.put<Numbered & { Body: QuestionContentRequest }>(
    '/learningpath/learning-path/:id/panel',
    { schema: numbered },
    async ({ params, body }) => {
      // The first call makes a content record and later ones overwrite it, because the path
      // remembers its id. The stored record spells thumbnailURL differently from the request.
      const path = found(paths.get(params.id));
      const { thumbnailUrl, ...content } = withFileIds(body);
      const { id } = simpleContents.put({
        ...content,
        thumbnailURL: thumbnailUrl,
        id: path.displayPanelContentId ?? simpleContents.nextId(),
      });
      paths.put({ ...path, displayPanelContentId: id });
    },
  );

  core.delete<Numbered>('/learningpath/learning-path/:id', { schema: numbered }, async ({ params }) => {
    // Allocations are left alone, so that restoring the path can bring its tiles back.
    found(paths.change(params.id, { isDeleted: true }));
  });
  core.delete<Numbered>('/learningpath/learning-path/:id/remove', { schema: numbered }, async ({ params }) => {
    // The comparison with false lets an unknown id through; just a path that is present and not in
    // the bin is refused. Allocations go before the path, so none is left pointing to it.
    if (paths.get(params.id)?.isDeleted === false) throw new Refusal(409, 'Jemand hat den Lernpfad inzwischen wiederhergestellt.');
    for (const { id } of allocations.where('learningPathId', params.id)) allocations.remove(id);
    paths.remove(params.id);
  });

  core.get<Numbered>('/learningpath/learning-unit/required-panel/:id', { schema: numbered }, async ({ params }) => {
    // Units that refer to a learning path hold a path's id, which could equal this panel's id by
    // chance. Ids are compared as text.
    const needing = learningPaths.withUnit((unit) => unit.referenceType !== 'learningpath' && unit.referenceId === String(params.id));
    return { deleted: needing.filter(({ isDeleted }) => isDeleted).map(({ name }) => ({ name })) };
  });

  const category = { name: 'string', description: 'string?', parentCategoryId: 'integer?' } as const;
  recordRoutes(core, '/learningpath/learning-path-category', categories, { answer: (data) => ({ data }) })
    .list()
    .create(category)
    .change('PUT', category)
    .remove(({ id, parentCategoryId }) => {
      // Without their parent they would be seen nowhere.
      for (const child of categories.where('parentCategoryId', id)) categories.put({ ...child, parentCategoryId });
      // Paths in the bin are included, so a restored one does not name a category that is gone.
      // Children were moved up before: if 5 lay under 2, the children of 5 now lie under 2.
      for (const path of paths.all())
        if (path.categories.includes(id)) paths.put({ ...path, categories: path.categories.filter((other) => other !== id) });
    });

  const place = { gridId: 'integer', row: 'integer', column: 'integer' } as const;
  // Needed wherever a tile arrives on a board: on creation and on a move from another board.
  const demandRoom = (gridId: number, asker: Asker) => {
    boards.reachable(gridId);
    new Rights(store, asker).demandOnBoard('Create', gridId);
  };
  // mayChange looks at the board where the tile lies now. Moving it elsewhere therefore takes
  // UpdatePosition there and Create on the new board, while a move within one board needs the
  // first alone.
  recordRoutes(core, '/learningpath/learning-path-allocation', allocations, {
    answer: (allocation, asker): LearningPathAllocationAnswer => ({
      data: found(learningPaths.allocationRecord(allocation, asker)),
      meta: allocation.meta,
    }),
    mayChange: ({ gridId }, asker) => new Rights(store, asker).mayOnBoard('UpdatePosition', gridId),
  })
    .create(
      { ...place, studentGuid: 'string', learningPathId: 'integer' },
      ({ gridId, row, column, studentGuid, learningPathId }: LearningPathAllocationCreateRequest, asker) => {
        demandRoom(gridId, asker);
        // A path in the bin gets no new tiles.
        if (found(paths.get(learningPathId)).isDeleted) throw new Refusal(409, 'Der Lernpfad liegt inzwischen im Papierkorb.');
        return { gridId, row, column, studentGuid, learningPathId, meta: createdBy(asker) };
      },
    )
    .read()
    .change('PUT', place, ({ gridId, row, column }: LearningPathAllocationMoveRequest, asker, known) => {
      if (gridId !== known?.gridId) demandRoom(gridId, asker);
      return { gridId, row, column, meta: editedBy(asker, known?.meta) };
    })
    .remove();

  const certificates = store.records<StoredCertificate>('certification templates');
  const answerOf = ({ meta, ...data }: StoredCertificate): CertificationTemplateAnswer => ({ data, meta });
  recordRoutes(core, '/certification-templates', certificates, { answer: answerOf })
    .list()
    .read()
    .change('PATCH', { name: 'string' }, ({ name }: { name: string }, asker, known) => ({
      name,
      meta: editedBy(asker, known?.meta ?? undefined),
    }));
  core.post('/certification-templates', async (request) => {
    // The file and the name may come in either order, so both are gathered before anything is
    // checked. Each file has to be read inside the loop, or the parts after it would not arrive.
    let [document, fileName, name] = [undefined as Uint8Array | undefined, '', ''];
    for await (const part of request.parts()) {
      if (part.type === 'file') [document, fileName] = [await part.toBuffer(), part.filename];
      else if (part.fieldname === 'name') name = String(part.value);
    }
    if (!document || !name) throw new Refusal(400, 'Es fehlt die Datei oder ihr Name.');
    // Judged by the content, not the file name, and before addFile, so that a refused upload
    // stores nothing.
    if (!isDocument(document)) throw new Refusal(415, 'Das ist kein Textdokument.');
    const { id: fileGuid } = addFile(store, 'documents', fileName, document);
    return answerOf(certificates.put({ id: certificates.nextId(), name, fileGuid, meta: createdBy(request.asker) }));
  });
  core.delete<Numbered>('/certification-templates/delete-fully/:id', { schema: numbered }, async ({ params }) => {
    // A false from remove is turned into undefined, which is what found refuses.
    found(certificates.remove(params.id) || undefined);
  });

  // Fills in a document and sends it back without storing it. The file comes as a JSON array of
  // byte values, up to four characters per byte with the comma, so 25 million bytes can already
  // reach the limit.
  core.post<{ Body: { file: number[]; replacements: Record<string, string>; replicas: Record<string, string[]> } }>(
    '/certifications',
    { bodyLimit: 100_000_000, schema: { body: fields({ file: 'array', replacements: 'object', replicas: 'object' }) } },
    async ({ body: { file, replacements, replicas } }, reply) =>
      reply.type('application/octet-stream').send(Buffer.from(fillDocument(Uint8Array.from(file), replacements, replicas))),
  );
}
