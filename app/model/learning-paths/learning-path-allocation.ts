/** A learning path placed on a board for one participant. */
export interface LearningPathAllocation {
  discriminator: 'learning-path-allocation';
  id: number;
  gridId: number;
  studentGuid: string;
  learningPath: { id: number; name: string };
  position: { row: number; column: number };
}
