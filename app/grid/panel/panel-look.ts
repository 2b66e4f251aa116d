import { createDisplayTimeData, shouldBeDisplayed } from '../../core/boards/display-time-rules';
import { isMarkedAsNew } from '../../core/boards/panel-changes';
import type { ColorConfig } from '../../model/board/color-config';
import type { NameTreeNode } from '../../model/board/name-tree-node';
import { PanelColor } from '../../model/board/panel-color';
import type { PanelContentDescriptor } from '../../model/board/panel-content-descriptor';
import type { PanelSettings } from '../../model/board/panel-settings';

export function pagesOfDay(pages: PanelContentDescriptor[], day: Date): PanelContentDescriptor[] {
  return pages.filter(({ displayTimeString }) => shouldBeDisplayed(createDisplayTimeData(displayTimeString), day));
}

/** The colours that the board's design gives a place. */
export function paletteOfPlace(design: ColorConfig | undefined, row: number, column: number): PanelColor | undefined {
  const { colors = [], secondaryEnabled = false, columnColored = false } = design ?? {};
  const step = secondaryEnabled ? (columnColored ? column : row) : 0;
  return colors.at(step % (colors.length || 1));
}

/** Panels that look like their first page may have its colours, others their own; all else follows the place. */
export function paletteOfPanel(
  { inheritPageContent, backgroundColor }: PanelSettings,
  firstPage: PanelContentDescriptor | undefined,
  ofPlace: PanelColor | undefined,
): PanelColor | undefined {
  if (inheritPageContent && firstPage) {
    const { overridePanelColor_Normal: normal, overridePanelColor_Hover: hover, overridePanelColor_Down: down } = firstPage;
    if (normal && hover && down) return new PanelColor(normal, hover, down);
  }
  return backgroundColor ?? ofPlace;
}

const newPanels = new WeakMap<NameTreeNode, ReadonlySet<number>>();

/** Ids of the panels in the tree that are new themselves or lead to a new one. All tiles of a board ask for the same tree. */
export function newPanelsIn(tree: NameTreeNode): ReadonlySet<number> {
  let found = newPanels.get(tree);
  if (!found) {
    const ids = new Set<number>();
    collectNew(tree, ids);
    newPanels.set(tree, (found = ids));
  }
  return found;
}

function collectNew(node: NameTreeNode, ids: Set<number>): boolean {
  // All children, not only up to the first new one: each has a tile of its own.
  const hasNewChild = node.children.map((child) => collectNew(child, ids)).some(Boolean);
  const isNew = hasNewChild || isMarkedAsNew(node);
  if (isNew) ids.add(node.id);
  return isNew;
}

/** Web pages show what is new only when they are loaded again. */
export function hasWebPage(page: PanelContentDescriptor | undefined): boolean {
  return !!page?.layoutContent.cells.some(({ content }) => content.webContents.length > 0);
}
