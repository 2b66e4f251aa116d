/** The trees of the media pool. */
export enum MediaPoolRootType {
  PUBLIC,
  PERSONAL,
  /** Reserved: nothing shows it yet. */
  SHARED,
  RECYCLE_BIN,
}

export const rootNames: Partial<Record<MediaPoolRootType, string>> = {
  [MediaPoolRootType.PUBLIC]: 'Öffentliche Dateien',
  [MediaPoolRootType.PERSONAL]: 'Eigene Dateien',
  [MediaPoolRootType.RECYCLE_BIN]: 'Papierkorb',
};
