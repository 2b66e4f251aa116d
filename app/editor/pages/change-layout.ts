import { type ContentPage, EditorCell } from '../../model/editor/content-page';

/** An area of a new layout. */
export interface LayoutArea {
  /** The area of the page that goes there, with all it holds. A number that no area has makes a new one. */
  index: number;
  columnStart: number;
  columnEnd: number;
  rowStart: number;
  rowEnd: number;
}

export interface NewLayout {
  columnTemplate: string;
  rowTemplate: string;
  cells: readonly LayoutArea[];
}

/** Areas that the new layout doesn't name go, with their contents. */
export function changeLayout(page: ContentPage, { columnTemplate, rowTemplate, cells: areas }: NewLayout): void {
  const { layout } = page;
  const firstArea = layout.cells[0];
  const cells = areas.map(({ index, columnStart, columnEnd, rowStart, rowEnd }) => {
    const cell = layout.cells[index] ?? new EditorCell();
    return Object.assign(cell, { columnStart, columnEnd, rowStart, rowEnd });
  });
  Object.assign(layout, { columnTemplate, rowTemplate, cells });
  if (firstArea && cells[0] && firstArea !== cells[0]) moveAudio(firstArea, cells[0]);
  cells.forEach(({ contents }, index) => contents.forEach((content) => (content.cellIndex = index)));
}

/** Players look for the sound of a page in its first area only. */
function moveAudio(from: EditorCell, to: EditorCell): void {
  const { mainAudio } = from;
  if (!mainAudio || to.mainAudio) return;
  from.contents = from.contents.filter((content) => content !== mainAudio);
  to.contents.push(mainAudio);
  for (const name of ['newFiles', 'cloneFiles', 'fileInfos'] as const) {
    const { [mainAudio.id]: entry, ...others } = from[name];
    if (!entry) continue;
    Object.assign(to[name], { [mainAudio.id]: entry });
    Object.assign(from, { [name]: others });
  }
}
