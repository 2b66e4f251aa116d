/*
 * Shapes a named colour template; the record is the request plus an id.
 */
import type { PanelColorRecord } from './panel.record';

export interface ColorConfigRequest {
  name: string;
  colors: PanelColorRecord[];
  secondaryEnabled: boolean;
  columnColored: boolean;
}

/** A template of panel colours. */
export interface ColorConfigRecord extends ColorConfigRequest {
  id: number;
}
