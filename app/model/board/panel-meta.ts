import { type Fields, copyWith } from '../copy-with';
import { type CreateInformation, emptyCreateInformation } from './create-information';
import { type EditInformation, emptyEditInformation } from './edit-information';
import { Meta } from './meta';

export class PanelMeta extends Meta {
  constructor(
    createInformation: CreateInformation,
    lastEditInformation: EditInformation,
    readonly linkedPanelNavigationGridId: number | undefined,
    readonly hasLinkedPanelPageContent: boolean,
    /** The panel is shown here through a view of another grid and can't be changed here. */
    readonly isReadonly = false,
  ) {
    super(createInformation, lastEditInformation);
  }

  with(changes: Partial<Fields<PanelMeta>>): PanelMeta {
    return copyWith<PanelMeta>(this, changes);
  }
}

/** For panels that a view brought to a grid without any meta of their own. */
export function emptyPanelMeta(): PanelMeta {
  return new PanelMeta(emptyCreateInformation(), emptyEditInformation(), undefined, false, true);
}
