import { createAllocation, type LearningPathAllocation } from '../learning-paths/learning-path-allocation';
import { fromLearningPathResponse } from './learning-path.mapper';
import { fromCreateInformationDto, fromEditInformationDto } from './meta.mapper';
import { type Incomplete, given } from './reading';
import type { LearningPathAllocationAnswer, LearningPathAllocationRecord } from './records/learning-path-allocation.record';

/** An allocation read by itself. */
export function fromAllocationResponse({ data, meta }: Incomplete<LearningPathAllocationAnswer>): LearningPathAllocation {
  return {
    ...fromAllocationDto(given(data, {}, 'learning path on a board')),
    createInformation: fromCreateInformationDto(meta?.createInformation),
    lastEditInformation: fromEditInformationDto(meta?.lastEditInformation),
  };
}

/**
 * An allocation inside the record of its board. Its path shows and opens the path; to edit it, read the path itself:
 * here it has no categories, and its certificate templates have no names.
 */
export function fromAllocationDto(record: Incomplete<LearningPathAllocationRecord>): LearningPathAllocation {
  return createAllocation({
    id: given(record.id, 0, 'id of a learning path on a board'),
    gridId: given(record.gridId, 0, 'board of a learning path'),
    position: {
      row: given(record.row, 0, 'row of a learning path on a board'),
      column: given(record.column, 0, 'column of a learning path on a board'),
    },
    learningPath: fromLearningPathResponse(given(record.learningPath, {}, 'learning path on a board'), [], []),
    studentGuid: record.studentGuid ?? '',
  });
}
