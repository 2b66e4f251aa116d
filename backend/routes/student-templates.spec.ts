/*
 * Runs the template route against a real test back end, with one template of twenty tiles per
 * case, and compares the resulting home board with the expected look. Back end and login are
 * shared by the three cases, so boards and templates of earlier cases are still there, and a case
 * has to find its own template by its board.
 */
import { expect, it } from 'vitest';
import type { GridAnswer } from '../../app/model/mappers/records/grid.record';
import { Boards } from '../boards/boards';
import { logIn } from '../testing/person';
import { startTestBackend } from '../testing/test-backend';
import { BoardFiller, speaks } from '../world/tiles';

const backend = await startTestBackend();
const anna = await logIn(backend, 'Anna Berg');

async function newBoard(rows: number, columns: number): Promise<number> {
  const { body } = await anna.ask('POST', 'core/grids', { rows, columns });
  return (body as GridAnswer).data.id;
}

it.each([
  { title: 'a new board whole', tiles: undefined, look: [4, 5, 1, 20, 2], isKept: false },
  { title: 'an emptied one whole', tiles: 0, look: [4, 5, 1, 20, 2], isKept: true },
  { title: 'a board with a tile only where it has room', tiles: 1, look: [2, 3, undefined, 6, 0], isKept: true },
])('fills $title with a template', async ({ tiles, look, isKept }) => {
  const { viewEntries } = new Boards(backend.store);
  const filler = new BoardFiller(backend.store);
  const template = (await anna.ask('POST', 'core/student-grid-template', { rows: 4, columns: 5 })).body as GridAnswer;
  const { id: templateGridId } = template.data;
  await anna.ask('PUT', `core/grids/${templateGridId}/grid-design`, { templateId: 1, gridBackground: {} });
  filler.fill(
    templateGridId,
    Array.from({ length: 20 }, (_, index) => speaks(`Taste ${index}`, 'teapot')),
  );
  // On two days, another piece of a plan lies in the same place.
  const view = { ...viewEntries.all()[0]!, targetGridId: templateGridId };
  // Two entries differ only in id and day. A board made whole must carry both, while a filled one
  // must get neither.
  for (const displayTime of ['EVERY:MO', 'EVERY:TU']) viewEntries.put({ ...view, id: viewEntries.nextId(), displayTime });

  // 0 says that there is no home board yet. With tiles at 0 a board is made but stays empty.
  const own = tiles === undefined ? 0 : await newBoard(2, 3);
  if (tiles) filler.fill(own, [speaks('Meins', 'teapot')]);
  const templates = (await anna.ask('GET', 'core/student-grid-template')).body as { id: number; gridId: number }[];
  const { id } = templates.find(({ gridId }) => gridId === templateGridId)!;
  const { body: home } = await anna.ask('POST', `core/student-grid-template/applyTemplate/${id}`, own);
  const { data } = (await anna.ask('GET', `core/grids/${String(home)}`)).body as GridAnswer;
  // The third case keeps its 2 by 3 size: one own tile and five from the template make 6, and the
  // other template tiles find no room.
  expect([data.rows, data.columns, data.gridDesign?.templateId, data.panels.length, data.gridViewEntries.length]).toEqual(look);
  expect(data.id === own).toBe(isKept);
});
