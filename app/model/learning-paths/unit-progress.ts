/** How far a participant has come in a unit. */
export interface UnitProgress {
  unitId: number;
  viewedPercent: number;
  scorePercent: number;
  completed: boolean;
  /** Counted from 1; 0: none. */
  furthestPage: number;
  hasTasks: boolean;
  /** Absent before the first view. */
  daysSinceFirstView?: number | null;
  /** Judged by the service. */
  unlocked: boolean;
}
