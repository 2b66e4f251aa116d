import type { PersonName } from './person-name';

export class EditHistoryChange {
  constructor(
    readonly id: number,
    /** Name of the changed field, such as "NavigationGridId". */
    readonly field: string,
    readonly oldValue: string | null,
    readonly newValue: string | null,
  ) {}
}

/** One change of a panel, as the service recorded it. */
export class EditHistoryEntry {
  constructor(
    readonly id: number,
    readonly timestamp: Date,
    readonly user: PersonName,
    readonly panelid: number,
    /** Method of the request that made the change. */
    readonly httpMethod: string,
    /** What was changed: "name", "position", "settings" and so on. */
    readonly action: string,
    readonly changes: EditHistoryChange[],
  ) {}
}
