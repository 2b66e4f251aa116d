import type { CreateInformation } from './create-information';
import type { EditInformation } from './edit-information';
import { Meta } from './meta';

export class GridMeta extends Meta {
  constructor(
    createInformation: CreateInformation,
    lastEditInformation: EditInformation,
    /** The user may create panels on this grid. */
    readonly canCreatePanels: boolean,
  ) {
    super(createInformation, lastEditInformation);
  }
}
