import type { CompositionContentRecord } from '../../app/model/mappers/records/composition-content.record';
import type { PanelLogRecord } from '../../app/model/mappers/records/panel-log.record';
import type { FieldTypes } from '../store/schema';

/** The lists of a protocol that hold what a participant answered to tasks. */
export type GuessList = Extract<keyof PanelLogRecord, `${string}Guesses`>;

/** What a protocol keeps of one answer. */
export type Guess<List extends GuessList> = PanelLogRecord[List][number];

/** An answer as it is sent. */
export interface Answer {
  /** Of the page cell that holds the task. */
  contentId: number;
  /** -1 without a protocol. */
  panelLogId: number;
}

/**
 * How the answers to one kind of task are judged. Each kind has a file of its own beside this one, and its line in
 * `task-rules.ts`; its requests, its place in the protocol and its points follow from that.
 */
export interface TaskRule<Task extends object = object, Sent extends Answer = Answer, List extends GuessList = GuessList> {
  /** Answers come to `<path>/guesses`, several at once to `<path>/guesses/multiple`. */
  readonly path: string;
  /** What an answer holds beside its content and protocol. */
  readonly fields: FieldTypes;
  readonly list: List;
  taskIn(content: CompositionContentRecord): Task | null | undefined;
  toGuess(answer: Sent): Omit<Guess<List>, 'contentReferenceId'>;
  /** What is told of the right answer. */
  solution(task: Task, answer: Sent): unknown;
  attainablePoints(task: Task): number;
  /** The task may have been changed since: what is no longer there brings nothing. */
  gainedPoints(task: Task, guess: Guess<List>): number;
}
