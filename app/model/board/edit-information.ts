import { PersonName } from './person-name';

export class EditInformation {
  readonly editedAt: Date;

  /** @param editedAt date text as the services send it */
  constructor(
    readonly editorId: string,
    readonly editor: PersonName,
    editedAt: string,
  ) {
    this.editedAt = new Date(editedAt);
  }
}

/** Stands for "nobody knows", like `emptyCreateInformation`. */
export function emptyEditInformation(): EditInformation {
  return new EditInformation('', new PersonName('', ''), '0001-01-01');
}
