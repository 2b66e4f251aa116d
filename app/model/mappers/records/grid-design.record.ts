import type { PanelColorRecord } from './panel.record';

/** The same in answers and requests, but for `url`, whose last path segment is the picture's id. */
export interface GridBackgroundRecord {
  /** "solid", "linear", "radial" or "image". */
  type: string;
  solidColor: string;
  gradientConfig: { direction: string; gradientColors: { color: string; percentage: number }[] };
  imageConfig: { url?: string | null; opacity: number; state?: string; position?: string };
}

/** The colours of the template stand flat beside the backgrounds. */
export interface GridDesignRecord {
  colors: PanelColorRecord[];
  secondaryEnabled: boolean;
  columnColored: boolean;
  templateId: number;
  /** The grid whose design this is. */
  gridId: number;
  gridBackground: GridBackgroundRecord;
  verticalGridBackground?: GridBackgroundRecord | null;
}

/** PUT `grids/{id}/grid-design`. */
export interface GridDesignRequest {
  templateId: number;
  gridBackground: GridBackgroundRecord;
  verticalGridBackground?: GridBackgroundRecord;
}
