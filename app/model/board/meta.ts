import type { CreateInformation } from './create-information';
import type { EditInformation } from './edit-information';

/** Who made and who last changed an object. */
export class Meta {
  constructor(
    readonly createInformation: CreateInformation,
    readonly lastEditInformation: EditInformation,
  ) {}
}
