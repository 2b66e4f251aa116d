/*
 * Places a student's learning path on a board. What is read carries the whole path, while creating
 * names it only by its id and moving sends just the grid and the cell.
 */
import type { LearningPathAnswer } from './learning-path.record';
import type { WrappedRecord } from './meta.record';

/** A learning path on a board; stands so inside the board's answer. */
export interface LearningPathAllocationRecord {
  id: number;
  gridId: number;
  studentGuid: string;
  learningPath: LearningPathAnswer;
  row: number;
  column: number;
}

/**
 * Two wrappers deep: the path's fields lie under `data.learningPath.data`.
 */
export type LearningPathAllocationAnswer = WrappedRecord<LearningPathAllocationRecord>;

export interface LearningPathAllocationCreateRequest {
  gridId: number;
  row: number;
  column: number;
  studentGuid: string;
  learningPathId: number;
}

export type LearningPathAllocationMoveRequest = Pick<LearningPathAllocationCreateRequest, 'gridId' | 'row' | 'column'>;
