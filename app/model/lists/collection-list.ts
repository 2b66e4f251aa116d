/** Somebody who signed in or out. */
export interface ListEntry {
  readonly id: number;
  readonly firstname: string;
  readonly lastname: string;
  readonly status: 'angemeldet' | 'abgemeldet';
  readonly createdAt?: Date;
}

/** What staff decide about a list in which people sign in and out. */
export interface ListDraft {
  readonly name: string;
  readonly description: string;
  /** Others can't be put onto a page any more. Where they are already, they go on. */
  readonly enabled: boolean;
  /** People can sign out, too. */
  readonly logOutAllowed: boolean;
  readonly groupIds: readonly number[];
  /** When the list empties itself once. One of the two times is set, or none. */
  readonly executionTime?: Date;
  /** When it empties itself every week; the empty text where it doesn't. */
  readonly cronExpression?: string;
}

/** A stored list. A change is a copy. */
export interface CollectionList extends ListDraft {
  readonly id: number;
  readonly entries: readonly ListEntry[];
}
