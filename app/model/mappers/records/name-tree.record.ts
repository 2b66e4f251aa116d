/** A panel with the panels of the board that it leads to. */
export interface NameTreeRecord {
  id: number;
  name: string;
  isHit: boolean;
  /** Date text. */
  lastSignificantChange: string;
  /** Hours; 0: never new. */
  newPanelMarkTime: number;
  children: NameTreeRecord[];
  navigationGridId?: number | null;
}
