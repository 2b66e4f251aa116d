/*
 * Serves the routes for boards: reading, making and resizing them, their design, pieces of other
 * boards shown on them, and colour templates. The handlers share one Boards object over the store,
 * and its record collections are what the handlers change. Changing a board means fetching it
 * through boards.reachable and putting back a copy of the whole record. View entries and templates
 * go through recordRoutes instead, with their own rule for who may change them. A board's design
 * refers to a template by templateId, and this link decides who may edit a template and whether it
 * can be removed.
 */
import type { FastifyInstance } from 'fastify';
import type { GridDesignRequest } from '../../app/model/mappers/records/grid-design.record';
import type { GridSettingsRequest } from '../../app/model/mappers/records/grid.record';
import { Boards, knownGrids, newGrid, type StoredViewEntry } from '../boards/boards';
import { withFileIds } from '../boards/contents';
import { editedBy } from '../boards/history';
import { type Asker, isRestricted, isStaff } from '../people/access';
import { startBoard } from '../people/people';
import { Rights } from '../people/rights';
import { recordRoutes } from '../store/record-routes';
import { found, Refusal } from '../store/refusal';
import { fields, type Numbered, numbered } from '../store/schema';
import type { Services } from '../server';

type NewGrid = Pick<GridSettingsRequest, 'rows' | 'gridAccessibilitySettings'> & { columns: number };

/** Boards, how they look, and pieces of other boards that they show. */
export function gridRoutes(core: FastifyInstance, { store }: Services): void {
  const boards = new Boards(store);
  const { grids, viewEntries, colorTemplates } = boards;

  core.get('/grids/root', async ({ asker }) => startBoard(store, asker) ?? knownGrids.home);
  core.get('/grids/dadez', async () => knownGrids.home);
  core.get('/grids/learning-management', async () => knownGrids.learning);
  core.get('/grids/dummy-grid', async () => knownGrids.calendarPanels);
  // Nothing lies above a home board: that is no error.
  core.get<Numbered>('/grids/parent/:id', { schema: numbered }, async ({ params }) => {
    // Checked first, so that null stays the answer for a known board with nothing above it and an
    // unknown id is refused.
    found(grids.get(params.id));
    return boards.panelAbove(params.id)?.parentGridId ?? null;
  });

  core.get<Numbered & { Querystring: { excludePanelsOutOfBounds?: string; includePanelStatistics?: string } }>(
    '/grids/:id',
    { schema: numbered },
    ({ params, query, asker }) => {
      // Called for its check alone; the result is not needed, since gridAnswer fetches the board
      // by id.
      boards.reachable(params.id);
      // Panels outside the board are left out unless the query says exactly 'false'; a missing
      // parameter leaves them out, too.
      const withPanelsOutside = query.excludePanelsOutOfBounds === 'false';
      const { data, meta } = boards.gridAnswer(params.id, asker, withPanelsOutside, query.includePanelStatistics === 'true');
      const rights = new Rights(store, asker);
      // Staff get the panels as they are; the tile check below is for everybody else, who is also
      // told that he cannot create panels.
      if (isStaff(asker)) return { data, meta: { ...meta, canCreatePanels: rights.mayOnBoard('Create', params.id) } };
      // A tile that is closed to somebody comes empty: by where it leads he learns which rules hold on the boards behind it.
      const isOpen = (id: number) => rights.may('Read', { id, parentGridId: params.id });
      // A closed tile keeps its id, place and remaining fields, and loses just its name and
      // contents. The list therefore stays as long as before.
      const panels = data.panels.map((panel) => (isOpen(panel.id) ? panel : { ...panel, name: '', panelContentDescriptors: [] }));
      return { data: { ...data, panels }, meta: { ...meta, canCreatePanels: false } };
    },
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
      // The request says cols where the stored board says columns.
      const { cols: columns, rows, editingRows, editingColumns, gridAccessibilitySettings } = body;
      const grid = boards.reachable(params.id);
      // The old record is spread first, so that what the request does not carry, such as the
      // design, outlives the change.
      grids.put({ ...grid, rows, columns, editingRows, editingColumns, gridAccessibilitySettings, meta: editedBy(asker, grid.meta) });
    },
  );

  const design = fields({ templateId: 'integer', gridBackground: 'object' });
  core.put<Numbered & { Body: GridDesignRequest }>(
    '/grids/:id/grid-design',
    { schema: { ...numbered, body: design } },
    async ({ params, body, asker }) => {
      const grid = boards.reachable(params.id);
      const { templateId, gridBackground, verticalGridBackground } = withFileIds(body, ['url']);
      // Three fields are picked by name, so anything else in the body is not stored with the
      // design. The former design is replaced as a whole, not merged.
      grids.put({ ...grid, design: { templateId, gridBackground, verticalGridBackground }, meta: editedBy(asker, grid.meta) });
    },
  );
  core.get<Numbered>('/grids/:id/grid-design', { schema: numbered }, async ({ params }) => found(boards.design(params.id)));
  core.delete<Numbered>('/grids/:id/grid-design', { schema: numbered }, async ({ params }) => {
    // The undefined must come after the spread to override the old design. From then on the board
    // no longer counts as a user of its template.
    grids.put({ ...boards.reachable(params.id), design: undefined });
  });

  const entry = { sourceGridId: 'integer', targetGridId: 'integer', targetRow: 'integer', targetColumn: 'integer' } as const;
  // The board that shows the piece decides, not the one it is taken from.
  const mayChange = ({ targetGridId }: StoredViewEntry, asker: Asker) =>
    new Rights(store, asker).mayOnBoard('UpdateGridSettings', targetGridId);
  recordRoutes(core, '/grid-view-entries', viewEntries, { mayChange })
    .create(entry, (body: Omit<StoredViewEntry, 'id'>, asker) => {
      // Showing a piece takes two rights: reading the source and changing the settings of the
      // target. In the returned record the null comes before the body, so a displayTime in the
      // request would win.
      boards.reachable(body.targetGridId);
      const rights = new Rights(store, asker);
      rights.demandOnBoard('Read', body.sourceGridId);
      rights.demandOnBoard('UpdateGridSettings', body.targetGridId);
      return { displayTime: null, ...body };
    })
    .change('PUT /time', { displayTime: 'string?' })
    .remove();
  const template = { name: 'string', colors: 'array', secondaryEnabled: 'boolean', columnColored: 'boolean' } as const;
  // The users are boards, found by going through all of them on each call.
  const users = (templateId: number) => grids.all().filter((grid) => grid.design?.templateId === templateId);
  /** They may colour the boards of others, too. */
  const mayColor = ({ id }: { id: number }, asker: Asker) => {
    // Somebody who is not restricted passes at once. A restricted person needs the right on every
    // board that uses the template, since a change shows on all of them; with no such board,
    // every() is true and he passes.
    const rights = new Rights(store, asker);
    return !isRestricted(asker) || users(id).every((grid) => rights.mayOnBoard('UpdateGridSettings', grid.id));
  };
  recordRoutes(core, '/templates/panels', colorTemplates, { mayChange: mayColor })
    .list()
    .create(template)
    .change('PUT', template)
    .remove(({ id }) => {
      // Removing a template in use would leave boards with a templateId that leads nowhere, so one
      // single user is enough to refuse.
      if (users(id).length > 0) throw new Refusal(409, 'Die Vorlage wird noch verwendet.');
    });
  core.get<Numbered>('/templates/panels/:id/user-count', { schema: numbered }, async ({ params }) => users(params.id).length);
}
