import { PersonName } from './person-name';

export class CreateInformation {
  readonly createdAt: Date;

  /** @param createdAt date text as the services send it */
  constructor(
    readonly creatorId: string,
    readonly creator: PersonName,
    createdAt: string,
  ) {
    this.createdAt = new Date(createdAt);
  }
}

/** Stands for "nobody knows"; the services write an unknown time as the first day of year 1. */
export function emptyCreateInformation(): CreateInformation {
  return new CreateInformation('', new PersonName('', ''), '0001-01-01');
}
