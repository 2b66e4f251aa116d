import type { CreateInformation } from '../board/create-information';
import type { EditInformation } from '../board/edit-information';

/** A document from which certificates are made. */
export class CertificationTemplate {
  /** Renamed since it was built. */
  changed = false;

  constructor(
    readonly id: number,
    private currentName: string,
    readonly fileGuid: string,
    readonly createInformation: CreateInformation,
    readonly editInformation: EditInformation,
  ) {}

  get name(): string {
    return this.currentName;
  }

  set name(name: string) {
    this.currentName = name;
    this.changed = true;
  }
}
