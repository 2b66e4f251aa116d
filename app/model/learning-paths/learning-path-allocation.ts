import type { CreateInformation } from '../board/create-information';
import type { EditInformation } from '../board/edit-information';
import type { LearningPath } from './learning-path';

const discriminator = 'learning-path-allocation';

/** The tile on a board that opens a learning path for one participant. */
export interface LearningPathAllocation {
  /** Tells it from a panel where both lie on a board. */
  readonly discriminator: typeof discriminator;
  /** -1: a preview that isn't stored. */
  readonly id: number;
  readonly gridId: number;
  readonly position: { readonly row: number; readonly column: number };
  readonly learningPath: LearningPath;
  /** Id of the participant; empty in a preview. */
  readonly studentGuid: string;
  /** Absent when the allocation came with its board. */
  readonly createInformation?: CreateInformation;
  readonly lastEditInformation?: EditInformation;
}

export function isLearningPathAllocation(tile: object): tile is LearningPathAllocation {
  return 'discriminator' in tile && tile.discriminator === discriminator;
}

/** Adds what tells it from a panel. */
export function createAllocation(fields: Omit<LearningPathAllocation, 'discriminator'>): LearningPathAllocation {
  return { discriminator, ...fields };
}

/** Shows a path as it would stand on the board. */
export function createPreviewAllocation(gridId: number, path: LearningPath | undefined): LearningPathAllocation | undefined {
  return path && createAllocation({ id: -1, gridId, studentGuid: '', learningPath: path, position: { row: -1, column: -1 } });
}
