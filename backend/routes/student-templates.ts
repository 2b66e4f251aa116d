/*
 * Keeps a list of template boards and makes home boards from them. A template record only names a
 * board, so its tiles, design and size are read from that board when it is applied. Applying
 * either makes or refills a whole board, or adds tiles to a filled one in the places still free,
 * and relinks the copies at the end.
 */
import type { FastifyInstance } from 'fastify';
import { Boards, newGrid, type StoredPanel } from '../boards/boards';
import { Copies, copyPanel, relink } from '../boards/panel-packages';
import { LearningPaths } from '../learning/learning-paths';
import { Rights } from '../people/rights';
import { found } from '../store/refusal';
import { fields, type Numbered, numbered } from '../store/schema';
import type { Services } from '../server';

interface StudentTemplate {
  id: number;
  gridId: number;
  name: string;
}

/** Boards from which participants' home boards are made. */
export function studentTemplateRoutes(core: FastifyInstance, { store }: Services): void {
  const boards = new Boards(store);
  const { allocations } = new LearningPaths(store);
  const templates = store.records<StudentTemplate>('student templates');
  const byGrid = (gridId: number) => found(templates.where('gridId', gridId)[0]);

  core.get('/student-grid-template', () => templates.all());
  core.get<Numbered>('/student-grid-template/byGrid/:id', { schema: numbered }, ({ params }) => byGrid(params.id));

  const size = fields({ rows: 'integer', columns: 'integer' });
  // Board and template record are put in one transaction, so neither is left without the other.
  // Board 12 becomes "Vorlage 12" until it is renamed.
  core.post<{ Body: { rows: number; columns: number } }>('/student-grid-template', { schema: { body: size } }, ({ body, asker }) =>
    store.transaction(() => {
      const grid = boards.grids.put(newGrid(boards.grids.nextId(), body.rows, body.columns, asker));
      templates.put({ id: templates.nextId(), gridId: grid.id, name: `Vorlage ${grid.id}` });
      return boards.gridAnswer(grid.id, asker);
    }),
  );
  const name = fields({ gridId: 'integer', name: 'string' });
  core.put<{ Body: StudentTemplate }>('/student-grid-template/byGrid', { schema: { body: name } }, async ({ body }) => {
    // The known record is spread first, so its id and board stay and only the name changes.
    templates.put({ ...byGrid(body.gridId), name: body.name });
  });
  core.delete<Numbered>('/student-grid-template/byGrid/:id', { schema: numbered }, async ({ params }) => {
    // Only the template record goes; the board it names is not touched here.
    templates.remove(byGrid(params.id).id);
  });

  /** The body is the participant's home board, 0 for none. What already stands on it stays. */
  core.post<Numbered & { Body: number }>(
    '/student-grid-template/applyTemplate/:id',
    { schema: numbered },
    async ({ params, body, asker }) => {
      // The path holds the template's id, not its board's, hence two lookups.
      const template = found(boards.grids.get(found(templates.get(params.id)).gridId));
      return store.transaction(() => {
        const known = boards.grids.get(Number(body));
        // Allocations count as well as tiles: a board without tiles but with an allocation keeps
        // its size and design.
        const isFilled = known && (boards.panels.where('parentGridId', known.id).length || allocations.where('gridId', known.id).length);
        // A new board looks like its template, and so does one that was emptied for it.
        const { rows, columns, design, gridAccessibilitySettings } = template;
        // An emptied board keeps its id, so what refers to it still finds it.
        const empty = newGrid(known?.id ?? boards.grids.nextId(), rows, columns, asker);
        const home = isFilled ? known : boards.grids.put({ ...empty, design, gridAccessibilitySettings });
        if (!isFilled) boards.addViews(boards.viewEntries.where('targetGridId', template.id), home.id);
        const rights = new Rights(store, asker);
        const mayRead = (panel: StoredPanel) => rights.may('Read', panel);
        const taken = boards.panels.where('parentGridId', home.id);
        // What leads back to the template's board leads to the participant's.
        const copies = new Copies();
        copies.grids.set(template.id, home.id);
        for (const panel of boards.panels.where('parentGridId', template.id)) {
          const { row, column } = panel;
          const own = taken.find((each) => each.row === row && each.column === column);
          // The person's own tile stands in for the template's at the same row and column, so
          // links to the template's tile can be led to it.
          if (own) copies.panels.push([panel.id, own.id]);
          else copyPanel(boards, panel, { parentGridId: home.id, row, column }, true, asker, mayRead, copies);
        }
        // Comes after the loop, since a tile may lead to one that is copied later.
        relink(boards, copies);
        return home.id;
      });
    },
  );
}
