/** A file that was chosen in the editor of open-ended questions. */
export interface QuestionFile {
  /** "q" for the question itself, another letter for its answer, and the question's place among the task's questions. */
  targetIdentifier: string;
  type: 'picture' | 'audio';
  file: File;
}
