import type { FastifyInstance } from 'fastify';
import type {
  LayoutTemplateAnswer,
  LayoutTemplateRenameRequest,
  LayoutTemplateRequest,
} from '../../app/model/mappers/records/template.record';
import { found } from '../store/refusal';
import { fields, type Numbered, numbered } from '../store/schema';
import type { Services } from '../server';

type StoredLayout = LayoutTemplateAnswer['data'] & { owner: string };

/** Divisions of a page that people keep for later; shared ones are for everybody. */
export function layoutTemplateRoutes(core: FastifyInstance, { store }: Services): void {
  const layouts = store.records<StoredLayout>('layout templates');
  const answer = ({ owner: _, ...data }: StoredLayout): LayoutTemplateAnswer => ({ data });

  core.get('/templates/layouts', ({ asker }) =>
    layouts
      .all()
      .filter(({ isShared, owner }) => isShared || owner === asker.id)
      .map(answer),
  );
  const layout = fields({ name: 'string', rowTemplate: 'string', columnTemplate: 'string', cells: 'array', isShared: 'boolean' });
  core.post<{ Body: LayoutTemplateRequest }>('/templates/layouts', { schema: { body: layout } }, ({ body, asker }) => {
    const cells = body.cells.map((cell, index) => ({ ...cell, id: index + 1 }));
    return answer(layouts.put({ ...body, cells, id: layouts.nextId(), owner: asker.id }));
  });
  core.patch<Numbered & { Body: LayoutTemplateRenameRequest }>(
    '/templates/layouts/:id',
    { schema: { ...numbered, body: fields({ name: 'string' }) } },
    async ({ params, body }) => {
      const known = found(layouts.get(params.id));
      layouts.put({ ...known, name: body.name, isShared: body.isShared ?? known.isShared });
    },
  );
  core.delete<Numbered>('/templates/layouts/:id', { schema: numbered }, async ({ params }) => {
    layouts.remove(params.id);
  });
}
