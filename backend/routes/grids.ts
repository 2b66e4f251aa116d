import type { FastifyInstance } from 'fastify';
import type { GridDesignRequest } from '../../app/model/mappers/records/grid-design.record';
import type { GridSettingsRequest } from '../../app/model/mappers/records/grid.record';
import { Boards, type ColorTemplate, knownGrids, newGrid, type StoredViewEntry } from '../boards/boards';
import { withFileIds } from '../boards/contents';
import { editedBy } from '../boards/history';
import { personWhoAsks } from '../people/people';
import { found, Refusal } from '../store/refusal';
import { fields, type Numbered, numbered } from '../store/schema';
import type { Services } from '../server';

type NewGrid = Pick<GridSettingsRequest, 'rows' | 'gridAccessibilitySettings'> & { columns: number };

/** Boards, how they look, and pieces of other boards that they show. */
export function gridRoutes(core: FastifyInstance, { store }: Services): void {
  const boards = new Boards(store);
  const { grids, viewEntries, colorTemplates } = boards;

  core.get('/grids/root', async ({ asker }) => personWhoAsks(store, asker).rootGridId || knownGrids.home);
  core.get('/grids/dadez', async () => knownGrids.home);
  core.get('/grids/learning-management', async () => knownGrids.learning);
  core.get('/grids/dummy-grid', async () => knownGrids.calendarPanels);
  core.get<Numbered>('/grids/parent/:id', { schema: numbered }, async ({ params }) => found(boards.panelAbove(params.id)).parentGridId);

  core.get<Numbered & { Querystring: { excludePanelsOutOfBounds?: string; includePanelStatistics?: string } }>(
    '/grids/:id',
    { schema: numbered },
    ({ params, query, asker }) =>
      boards.gridAnswer(params.id, asker, query.excludePanelsOutOfBounds === 'false', query.includePanelStatistics === 'true'),
  );

  const newGridBody = fields({ rows: 'integer', columns: 'integer' });
  core.post<{ Body: NewGrid }>('/grids', { schema: { body: newGridBody } }, ({ body, asker }) => {
    const grid = grids.put(newGrid(grids.nextId(), body.rows, body.columns, asker));
    return boards.gridAnswer(grid.id, asker);
  });

  const sizes = fields({
    rows: 'integer',
    cols: 'integer',
    editingRows: 'integer',
    editingColumns: 'integer',
    gridAccessibilitySettings: 'object',
  });
  core.put<Numbered & { Body: GridSettingsRequest }>(
    '/grids/:id',
    { schema: { ...numbered, body: sizes } },
    async ({ params, body, asker }) => {
      const { cols: columns, rows, editingRows, editingColumns, gridAccessibilitySettings } = body;
      const grid = found(grids.get(params.id));
      grids.put({ ...grid, rows, columns, editingRows, editingColumns, gridAccessibilitySettings, meta: editedBy(asker, grid.meta) });
    },
  );

  const design = fields({ templateId: 'integer', gridBackground: 'object' });
  core.put<Numbered & { Body: GridDesignRequest }>(
    '/grids/:id/grid-design',
    { schema: { ...numbered, body: design } },
    async ({ params, body, asker }) => {
      const grid = found(grids.get(params.id));
      const { templateId, gridBackground, verticalGridBackground } = withFileIds(body, ['url']);
      grids.put({ ...grid, design: { templateId, gridBackground, verticalGridBackground }, meta: editedBy(asker, grid.meta) });
    },
  );
  core.get<Numbered>('/grids/:id/grid-design', { schema: numbered }, async ({ params }) => found(boards.design(params.id)));
  core.delete<Numbered>('/grids/:id/grid-design', { schema: numbered }, async ({ params }) => {
    grids.put({ ...found(grids.get(params.id)), design: undefined });
  });

  const entry = fields({ sourceGridId: 'integer', targetGridId: 'integer', targetRow: 'integer', targetColumn: 'integer' });
  core.post<{ Body: Omit<StoredViewEntry, 'id'> }>('/grid-view-entries', { schema: { body: entry } }, async ({ body }) => {
    viewEntries.put({ displayTime: null, ...body, id: viewEntries.nextId() });
  });
  core.put<Numbered & { Body: { displayTime?: string | null } }>(
    '/grid-view-entries/:id/time',
    { schema: numbered },
    async ({ params, body }) => {
      found(viewEntries.change(params.id, { displayTime: body?.displayTime ?? null }));
    },
  );
  core.delete<Numbered>('/grid-view-entries/:id', { schema: numbered }, async ({ params }) => {
    viewEntries.remove(params.id);
  });

  const template = fields({ name: 'string', colors: 'array', secondaryEnabled: 'boolean', columnColored: 'boolean' });
  const users = (templateId: number) => grids.all().filter((grid) => grid.design?.templateId === templateId).length;
  core.get('/templates/panels', () => colorTemplates.all());
  core.post<{ Body: Omit<ColorTemplate, 'id'> }>('/templates/panels', { schema: { body: template } }, ({ body }) =>
    colorTemplates.put({ ...body, id: colorTemplates.nextId() }),
  );
  core.put<Numbered & { Body: Omit<ColorTemplate, 'id'> }>(
    '/templates/panels/:id',
    { schema: { ...numbered, body: template } },
    ({ params, body }) => found(colorTemplates.change(params.id, body)),
  );
  core.get<Numbered>('/templates/panels/:id/user-count', { schema: numbered }, async ({ params }) => users(params.id));
  core.delete<Numbered>('/templates/panels/:id', { schema: numbered }, async ({ params }) => {
    if (users(params.id) > 0) throw new Refusal(409, 'Die Vorlage wird noch verwendet.');
    colorTemplates.remove(params.id);
  });
}
