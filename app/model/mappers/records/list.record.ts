/** Somebody who signed in or out. */
export interface ListEntryRecord {
  id: number;
  firstname: string;
  lastname: string;
  listId?: number;
  status: 'angemeldet' | 'abgemeldet';
  /** In a list's own record. */
  createdAt?: string;
  /** Where entries are read by themselves. */
  createInformation?: { createdAt: string };
}

export interface ListRequest {
  name: string;
  description: string;
  enabled: boolean;
  logOutAllowed: boolean;
  groupIds: number[];
  /** Universal time at which the list empties itself once. */
  executionTime?: string;
  /** When it empties itself again and again; one of the two is set. */
  cronExpression?: string;
}

/** A list in which people sign in and out. */
export interface ListRecord extends ListRequest {
  id: number;
  entries: ListEntryRecord[];
}

export interface ListEntryRequest {
  firstname: string;
  lastname: string;
  listId: number;
  status: 'angemeldet' | 'abgemeldet';
}

/** A group of lists; the answer holds those at the top, each with the tree below it. */
export interface ListGroupRecord {
  id: number;
  name: string;
  description: string;
  members?: unknown[];
  subGroups: ListGroupRecord[];
}

export interface ListGroupRequest {
  name: string;
  description: string;
  /** Absent: at the top. */
  parentGroupId?: number;
}
