import type { LearningUnit, LearningUnitReferenceType } from '../../model/learning-paths/learning-path';
import type { UnitProgress } from '../../model/learning-paths/unit-progress';
import type { OpenCondition } from '../tiles/open-condition';

/** One place on the board of a learning path. */
export interface BoardTile {
  /** Of the unit; in a folder of the panel. */
  readonly id: number;
  /** Absent: as the panel is called. */
  readonly name?: string;
  readonly referenceType: LearningUnitReferenceType;
  /** The panel or learning path. */
  readonly referenceId: number;
  readonly progress?: UnitProgress;
  readonly subUnits?: readonly LearningUnit[];
  /** With any, the tile is locked. */
  readonly openConditions?: readonly OpenCondition[];
}

/** Where somebody goes on: what is still locked comes later than what can be done now. */
export function nextTile(tiles: readonly BoardTile[]): BoardTile | undefined {
  const undone = tiles.filter(({ progress }) => !progress?.completed);
  return undone.find(({ openConditions }) => !openConditions?.length) ?? undone.at(0);
}
