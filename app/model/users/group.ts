/** What staff decide about a group of users or participants. */
export interface GroupDraft {
  readonly name: string;
  readonly description: string;
  /** The group above it; absent: at the top, or where the group is already. */
  readonly parentGroupId?: string;
  /** The board that members start on; none: the product's own. */
  readonly rootGridId?: number | null;
  readonly studentGridTemplateId?: number | null;
  /** File id of the group's picture. */
  readonly picturePath?: string | null;
  /** No value: the system's setting applies. */
  readonly jumpToActivePage?: boolean | null;
  /** No value: the system's setting applies. */
  readonly dynamicViewMode?: boolean | null;
}

/** A stored group with the groups in it. A change is a copy. */
export interface Group extends GroupDraft {
  readonly id: string;
  readonly subGroups: readonly Group[];
}
