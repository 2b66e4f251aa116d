/** What staff decide about a group of sign-in lists. Groups of people are something else. */
export interface ListGroupDraft {
  readonly name: string;
  readonly description: string;
  /** The group above it; absent: at the top, or where the group is already. */
  readonly parentGroupId?: number;
}

/** A stored group with the groups in it. A change is a copy. */
export interface ListGroup extends ListGroupDraft {
  readonly id: number;
  readonly subGroups: readonly ListGroup[];
}
