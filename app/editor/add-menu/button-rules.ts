import type { ContentType } from '../../model/contents/content-type';
import type { ContentPage, EditorCell } from '../../model/editor/content-page';
import { boxTypes } from '../../model/editor/content-requests';

/** Where something is to be added. */
export interface Place {
  page?: ContentPage;
  cellIndex: number;
  /** The tile shows its pages, not what is edited. */
  isInherited: boolean;
  /** Something is on its way there already: who adds it again has it twice. */
  isAwaiting?: boolean;
}

/** What stands beside the main content of an area. */
const companions: readonly ContentType[] = ['TextContent', 'AudioContent', ...boxTypes];
/** Fill their area, also with texts of their own. */
const withoutText: readonly ContentType[] = ['WebContent', 'GameContent', 'H5pTaskContent', 'ListContent', 'TextContent'];

/** What an area needs to take a kind of content. */
export const rules = {
  text: ({ isInherited }: Place, cell: EditorCell) => !isInherited && !cell.contents.some(({ type }) => withoutText.includes(type)),
  picture: ({ isInherited }: Place, cell: EditorCell) => !isInherited && !mainContentOf(cell),
  /** The sound of a page stands in its first area. */
  audio: ({ isInherited, page }: Place) => !isInherited && !page?.layout.cells[0]?.mainAudio,
  main: ({ isInherited }: Place, cell: EditorCell) => !isInherited && !mainContentOf(cell),
  /** Takes the whole page. */
  alone: ({ page }: Place, cell: EditorCell) => !mainContentOf(cell) && !isComplexLayout(page),
  box: (_: Place, cell: EditorCell) => !!cell.mainPicture,
} satisfies Record<string, (place: Place, cell: EditorCell) => boolean>;

export type Rule = keyof typeof rules;

export function canAdd(rule: Rule, place: Place): boolean {
  const cell = place.page?.layout.cells[place.cellIndex];
  return !!cell && (rule === 'text' || !place.isAwaiting) && rules[rule](place, cell);
}

/** For whoever wonders why a button is off, and what to do. */
export function reasonAgainst(rule: Rule, place: Place): string | undefined {
  const cell = place.page?.layout.cells[place.cellIndex];
  if (!cell || place.isInherited || place.isAwaiting || canAdd(rule, place)) return undefined;
  const area = `Bereich ${place.cellIndex + 1}`;
  if (rule === 'box') return `Dafür braucht ${area} ein Bild.`;
  if (rule === 'audio') return 'Hier ist schon ein Audio. Löschen Sie es zuerst unter „Inhalte“.';
  if (rule === 'alone' && !mainContentOf(cell)) return 'Das braucht eine ganze Seite. Fügen Sie eine hinzu.';
  return `${area} ist voll. Löschen Sie dort etwas, oder machen Sie mit „Layout bearbeiten“ Platz.`;
}

/** What an area shows besides its text, if it shows anything. */
export function mainContentOf({ contents }: EditorCell) {
  return contents.find(({ type }) => !companions.includes(type));
}

function isComplexLayout(page: ContentPage | undefined): boolean {
  return !page || [page.layout.columnTemplate, page.layout.rowTemplate].some((template) => template.trim().includes(' '));
}
