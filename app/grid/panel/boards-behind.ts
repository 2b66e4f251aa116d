import type { NameTreeNode } from '../../model/board/name-tree-node';
import type { Panel } from '../../model/board/panel';

/** So many are told one by one. */
const MOST_LINES = 8;

/** The boards behind the panels and behind those boards, by the names that lead to them, with the number of their panels. */
export function boardsBehind(panels: readonly Panel[], roots: readonly NameTreeNode[]): string[] {
  const boards = panels
    .filter(({ navigationGridId }) => navigationGridId)
    .flatMap(({ id, name }) => {
      const node = roots.map((root) => root.getBranch(id)).find(Boolean);
      return node ? boardsFrom(node) : name; // on boards that hang in no tree
    });
  const rest = boards.length - MOST_LINES;
  return rest > 1 ? [...boards.slice(0, MOST_LINES), `${rest} weitere Ebenen`] : boards;
}

/** The ids of all panels on those boards. */
export function panelsBehind(panels: readonly Panel[], roots: readonly NameTreeNode[]): number[] {
  const idsFrom = ({ children }: NameTreeNode): number[] => children.flatMap((child) => [child.id, ...idsFrom(child)]);
  return panels.flatMap(({ id }) => roots.flatMap((root) => root.getBranch(id) ?? []).flatMap(idsFrom));
}

/** The ids of the boards behind the panels, and of all that lie behind those. */
export function gridIdsBehind(panels: readonly Panel[], roots: readonly NameTreeNode[]): number[] {
  const idsFrom = ({ navigationGridId, children }: NameTreeNode): number[] => [navigationGridId ?? 0, ...children.flatMap(idsFrom)];
  const below = panels.flatMap(({ id }) => roots.flatMap((root) => root.getBranch(id) ?? []).flatMap(idsFrom));
  return [...new Set([...panels.map(({ navigationGridId }) => navigationGridId ?? 0), ...below])].filter((id) => id > 0);
}

function boardsFrom({ name, children }: NameTreeNode, above = ''): string[] {
  if (!children.length) return [];
  const path = above + name;
  const count = children.length === 1 ? '1 Taste' : `${children.length} Tasten`;
  return [`${path} (${count})`, ...children.flatMap((child) => boardsFrom(child, `${path} >> `))];
}
