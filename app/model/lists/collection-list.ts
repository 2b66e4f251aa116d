/** Somebody who signed in or out. */
export interface ListEntry {
  id: number;
  firstname: string;
  lastname: string;
  listId?: number;
  status: 'angemeldet' | 'abgemeldet';
}

/** A list in which people sign in and out. */
export class CollectionList {
  constructor(
    public id: number,
    public name: string,
    public description: string,
    /** People can sign out, too. */
    public logOutAllowed: boolean,
    public enabled: boolean,
    public entries: ListEntry[] = [],
    public groupIds: number[] = [],
    /** When the list empties itself again and again; one of the two times is set. */
    public cronExpression?: string | null,
    /** When it empties itself once. */
    public executionTime?: string | null,
  ) {}

  addEntry(entry: ListEntry): void {
    this.entries.push(entry);
  }
}
