/** An answer that carries its creation and edit information beside the object. */
export interface WrappedRecord<Data, Meta = MetaRecord> {
  data: Data;
  meta?: Meta | null;
}

export interface PersonNameRecord {
  firstName: string;
  lastName: string;
}

export interface CreateInformationRecord {
  creatorId: string;
  creator: PersonNameRecord;
  /** Date text. */
  createdAt: string;
}

export interface EditInformationRecord {
  editorId: string;
  editor: PersonNameRecord;
  /** Date text. */
  editedAt: string;
}

export interface MetaRecord {
  createInformation: CreateInformationRecord;
  lastEditInformation: EditInformationRecord;
}

export interface GridMetaRecord extends MetaRecord {
  canCreatePanels: boolean;
}

export interface PanelMetaRecord extends MetaRecord {
  linkedPanelNavigationGridId?: number | null;
  hasLinkedPanelPageContent: boolean;
}
