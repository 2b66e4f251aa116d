/** A learning path on a board, inside the board's answer. */
export interface LearningPathAllocationRecord {
  id: number;
  gridId: number;
  studentGuid: string;
  /** A whole answer of a learning path. */
  learningPath: { data: object; meta?: object | null };
  row: number;
  column: number;
}
