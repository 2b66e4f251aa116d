import type { UnitProgress } from './unit-progress';

/** How far one participant has come on a learning path, for those who look after him. */
export interface PathParticipantProgress {
  studentGuid: string;
  displayName: string;
  pathCompleted: boolean;
  /** -1: not started. */
  currentUnitId: number;
  /** Also of units in learning paths that are units of this one. */
  unitProgresses: (Pick<UnitProgress, 'unitId' | 'completed'> & Partial<Pick<UnitProgress, 'viewedPercent' | 'scorePercent'>>)[];
  lockedUnitIds: number[];
}
