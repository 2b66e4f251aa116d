import type { FastifyInstance } from 'fastify';
import type {
  LearningPathAllocationAnswer,
  LearningPathAllocationCreateRequest,
  LearningPathAllocationMoveRequest,
} from '../../app/model/mappers/records/learning-path-allocation.record';
import type { LearningPathCategoryRequest, LearningPathRequest } from '../../app/model/mappers/records/learning-path.record';
import type { QuestionContentRecord, QuestionContentRequest } from '../../app/model/mappers/records/media.record';
import type { CertificationTemplateAnswer } from '../../app/model/mappers/records/template.record';
import { withFileIds } from '../boards/contents';
import { createdBy, editedBy } from '../boards/history';
import { LearningPaths, type StoredAllocation, type StoredPath } from '../learning/learning-paths';
import { found } from '../store/refusal';
import { fields, type Numbered, numbered } from '../store/schema';
import type { Services } from '../server';

/** Learning paths, their categories, and their tiles on the boards of participants. */
export function learningPathRoutes(core: FastifyInstance, { store }: Services): void {
  const learningPaths = new LearningPaths(store);
  const { paths, categories, allocations } = learningPaths;
  const simpleContents = store.records<QuestionContentRecord & { id: number }>('simple contents');

  const all = (areDeleted: boolean) =>
    paths
      .all()
      .filter(({ isDeleted }) => isDeleted === areDeleted)
      .map((path) => learningPaths.answer(path));
  core.get('/learningpath/learning-path', () => all(false));
  core.get('/learningpath/learning-path/deleted', () => all(true));
  core.get<Numbered>('/learningpath/learning-path/:id', { schema: numbered }, ({ params }) =>
    learningPaths.answer(found(paths.get(params.id))),
  );

  const pathBody = fields({
    name: 'string',
    description: 'string',
    categories: 'array',
    completion: 'object',
    units: 'array',
    actions: 'array',
  });
  core.post<{ Body: LearningPathRequest }>('/learningpath/learning-path', { schema: { body: pathBody } }, ({ body, asker }) => {
    const meta: StoredPath['meta'] = { ...createdBy(asker), completion: body.completion };
    return learningPaths.answer(paths.put({ ...learningPaths.fromRequest(body), id: paths.nextId(), meta, isDeleted: false }));
  });
  core.put<Numbered & { Body: LearningPathRequest }>(
    '/learningpath/learning-path/:id',
    { schema: { ...numbered, body: pathBody } },
    async ({ params, body, asker }) => {
      const path = found(paths.get(params.id));
      paths.put({ ...path, ...learningPaths.fromRequest(body), meta: { ...editedBy(asker, path.meta), completion: body.completion } });
    },
  );
  core.put<Numbered & { Body: QuestionContentRequest }>(
    '/learningpath/learning-path/:id/panel',
    { schema: numbered },
    async ({ params, body }) => {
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
    found(paths.change(params.id, { isDeleted: true }));
  });
  core.post<Numbered>('/learningpath/learning-path/:id/restore', { schema: numbered }, async ({ params }) => {
    found(paths.change(params.id, { isDeleted: false }));
  });
  core.delete<Numbered>('/learningpath/learning-path/:id/remove', { schema: numbered }, async ({ params }) => {
    for (const { id } of allocations.where('learningPathId', params.id)) allocations.remove(id);
    paths.remove(params.id);
  });

  core.get<Numbered>('/learningpath/learning-unit/required-panel/:id', { schema: numbered }, async ({ params }) => {
    const needing = learningPaths.withUnit((unit) => unit.referenceType !== 'learningpath' && unit.referenceId === String(params.id));
    return { deleted: needing.filter(({ isDeleted }) => isDeleted).map(({ name }) => ({ name })) };
  });

  core.get('/learningpath/learning-path-category', () => categories.all().map((data) => ({ data })));
  const categoryBody = fields({ name: 'string' });
  const category = ({ name, description, parentCategoryId }: LearningPathCategoryRequest) => ({
    name,
    description,
    parentCategoryId: parentCategoryId ?? null,
  });
  core.post<{ Body: LearningPathCategoryRequest }>(
    '/learningpath/learning-path-category',
    { schema: { body: categoryBody } },
    async ({ body }) => ({
      data: categories.put({ ...category(body), id: categories.nextId() }),
    }),
  );
  core.put<Numbered & { Body: LearningPathCategoryRequest }>(
    '/learningpath/learning-path-category/:id',
    { schema: { ...numbered, body: categoryBody } },
    async ({ params, body }) => {
      found(categories.change(params.id, category(body)));
    },
  );
  core.delete<Numbered>('/learningpath/learning-path-category/:id', { schema: numbered }, async ({ params }) => {
    const { parentCategoryId } = found(categories.get(params.id));
    // Without their parent they would be seen nowhere.
    for (const child of categories.where('parentCategoryId', params.id)) categories.put({ ...child, parentCategoryId });
    for (const path of paths.all())
      if (path.categories.includes(params.id)) paths.put({ ...path, categories: path.categories.filter((id) => id !== params.id) });
    categories.remove(params.id);
  });

  const allocationAnswer = (allocation: StoredAllocation): LearningPathAllocationAnswer => ({
    data: found(learningPaths.allocationRecord(allocation)),
    meta: allocation.meta,
  });
  const place = { gridId: 'integer', row: 'integer', column: 'integer' } as const;
  const allocationBody = fields({ ...place, studentGuid: 'string', learningPathId: 'integer' });
  core.post<{ Body: LearningPathAllocationCreateRequest }>(
    '/learningpath/learning-path-allocation',
    { schema: { body: allocationBody } },
    async ({ body, asker }) => {
      const { gridId, row, column, studentGuid, learningPathId } = body;
      found(paths.get(learningPathId));
      return allocationAnswer(
        allocations.put({ gridId, row, column, studentGuid, learningPathId, id: allocations.nextId(), meta: createdBy(asker) }),
      );
    },
  );
  core.get<Numbered>('/learningpath/learning-path-allocation/:id', { schema: numbered }, async ({ params }) =>
    allocationAnswer(found(allocations.get(params.id))),
  );
  core.put<Numbered & { Body: LearningPathAllocationMoveRequest }>(
    '/learningpath/learning-path-allocation/:id',
    { schema: { ...numbered, body: fields(place) } },
    async ({ params, body, asker }) => {
      const { gridId, row, column } = body;
      const allocation = found(allocations.get(params.id));
      allocations.put({ ...allocation, gridId, row, column, meta: editedBy(asker, allocation.meta) });
    },
  );
  core.delete<Numbered>('/learningpath/learning-path-allocation/:id', { schema: numbered }, async ({ params }) => {
    allocations.remove(params.id);
  });

  core.get('/certification-templates', () =>
    store
      .records<CertificationTemplateAnswer['data'] & { meta: CertificationTemplateAnswer['meta'] }>('certification templates')
      .all()
      .map(({ meta, ...data }) => ({ data, meta })),
  );
}
