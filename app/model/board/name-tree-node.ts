export const LEARNING_SYSTEM = 'Lernsystem';

/** The top entry below which the learning contents hang. It stands behind those of the home board, of which one may be called so, too. */
export function learningSystemIn(roots: readonly NameTreeNode[]): NameTreeNode | undefined {
  return roots.filter(({ name }) => name === LEARNING_SYSTEM).at(-1);
}

/** A panel in the tree of all panel names; its children are the panels of the board it leads to. */
export class NameTreeNode {
  constructor(
    readonly id: number,
    readonly name: string,
    /** Matches the current search. */
    readonly isHit: boolean,
    readonly lastSignificantChange: Date,
    /** Hours for which the panel counts as new after a change; 0: never. */
    readonly newPanelMarkTime: number,
    readonly children: NameTreeNode[],
    readonly navigationGridId: number | null | undefined,
  ) {}

  /** The entry with this id: this one or the first below it. */
  getBranch(id: number): NameTreeNode | undefined {
    if (this.id === id) return this;
    for (const child of this.children) {
      const branch = child.getBranch(id);
      if (branch) return branch;
    }
    return undefined;
  }
}
