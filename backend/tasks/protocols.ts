import type { CompositionContentRecord } from '../../app/model/mappers/records/composition-content.record';
import type { ContentDescriptorRecord } from '../../app/model/mappers/records/content-descriptor.record';
import type { PanelLogRecord } from '../../app/model/mappers/records/panel-log.record';
import type { StoredPanel } from '../boards/boards';
import { ShownPages } from '../boards/shown-pages';
import type { Asker } from '../people/access';
import { found } from '../store/refusal';
import type { Store } from '../store/store';
import type { Answer, Guess, GuessList, TaskRule } from './task-rule';
import { taskRules } from './task-rules';

/** What participants answered to the tasks of a panel, and the points that it brought them. */
export class Protocols {
  private readonly logs;
  private readonly contents;
  private readonly shownPages;
  private readonly panels;

  constructor(store: Store) {
    this.logs = store.records<PanelLogRecord>('panel logs');
    this.contents = store.records<CompositionContentRecord>('contents');
    this.shownPages = new ShownPages(store);
    this.panels = store.records<StoredPanel>('panels');
  }

  start(panelId: number, { id: participantId }: Asker, startedAt = new Date()): Omit<PanelLogRecord, 'id'> {
    return {
      status: 'started',
      startedAt: startedAt.toISOString(),
      participantId,
      panelId,
      result: 0,
      // Which page chance shows is known by its answer.
      totalPoints: this.shownPages.isOneByChance(panelId) ? 0 : this.attainablePoints(panelId, []),
      gainedPoints: 0,
      multipleChoiceGuesses: [],
      orderingTaskGuesses: [],
      categoryAssignmentTaskGuesses: [],
      spotTheErrorsTaskGuesses: [],
      labelingTaskGuesses: [],
      h5pTaskGuesses: [],
      pageInteractions: [],
      openEndedQuestionTextAnswers: [],
    };
  }

  /**
   * What the pages of today ask. Tasks stand in their first cell.
   *
   * @param answered contents: where chance shows one page only, it is known by its answer
   */
  attainablePoints(panelId: number, answered: readonly number[]): number {
    const pages = this.shownPages.today(panelId).flatMap(({ page }) => taskOn(page));
    const points = new Map(pages.map((content) => [content.id, judgedPoints(content)]));
    if (!this.shownPages.isOneByChance(panelId)) return sum([...points.values()]);
    const shown = answered.find((id) => points.has(id));
    return shown === undefined ? Math.max(0, ...points.values()) : points.get(shown)!;
  }

  /** What teachers can give for answers on the pages of today. They only get to read what a protocol keeps. */
  pointsFromTeachers(panelId: number): number {
    if (!this.panels.get(panelId)?.settings.logActivity || this.shownPages.isOneByChance(panelId)) return 0;
    return sum(this.shownPages.today(panelId).flatMap(({ page }) => taskOn(page).map(openPoints)));
  }

  /** Also what isn't asked today. */
  bringsPoints(panelId: number): boolean {
    const isKept = this.panels.get(panelId)?.settings.logActivity;
    return this.shownPages
      .ahead(panelId)
      .flatMap(taskOn)
      .some((content) => judgedPoints(content) > 0 || (isKept && openPoints(content) > 0));
  }

  /** Keeps an answer, if there is a protocol, and gives the solution. */
  judge(rule: TaskRule, answer: Answer, asker: Asker): unknown {
    const task = this.taskOf(rule, answer.contentId);
    this.keep(rule, answer, asker);
    return rule.solution(task, answer);
  }

  /** What an answer brings, whether or not a protocol keeps it. */
  pointsOf(rule: TaskRule, answer: Answer): number {
    return this.gainedPoints(rule, { contentReferenceId: answer.contentId, ...rule.toGuess(answer) } as Guess<TaskRule['list']>);
  }

  /** An answer that is sent once more, since nobody knew whether it had arrived, counts once. */
  keep(rule: TaskRule, answer: Answer, asker: Asker): void {
    if (answer.panelLogId < 0) return;
    const log = this.own(answer.panelLogId, asker);
    const { contentId: contentReferenceId } = answer;
    const others = guessesOf(log, rule).filter((guess) => guess.contentReferenceId !== contentReferenceId);
    this.count({ ...log, [rule.list]: [...others, { contentReferenceId, ...rule.toGuess(answer) }] });
  }

  /** What has been answered to a task so far. */
  guessTo<List extends GuessList>({ list }: { list: List }, { contentId, panelLogId }: Answer, asker: Asker): Guess<List> | undefined {
    if (panelLogId < 0) return undefined;
    const guesses: Guess<List>[] = this.own(panelLogId, asker)[list];
    return guesses.find(({ contentReferenceId }) => contentReferenceId === contentId);
  }

  /** Stores a protocol with the points that its answers bring. */
  count(log: PanelLogRecord): PanelLogRecord {
    const guesses = taskRules.flatMap((rule) => guessesOf(log, rule).map((guess) => ({ rule, guess })));
    const judged = guesses.map(({ rule, guess }) => this.gainedPoints(rule, guess));
    const gainedPoints = sum([...judged, ...log.openEndedQuestionTextAnswers.map(({ points }) => points ?? 0)]);
    const answered = guesses.map(({ guess }) => guess.contentReferenceId);
    const isOneByChance = answered.length > 0 && this.shownPages.isOneByChance(log.panelId);
    const totalPoints = isOneByChance ? this.attainablePoints(log.panelId, answered) : log.totalPoints;
    return this.logs.put({ ...log, gainedPoints, totalPoints, result: totalPoints ? (100 * gainedPoints) / totalPoints : 0 });
  }

  /** To anybody else there is no such protocol. */
  own(id: number, asker: Asker): PanelLogRecord {
    const log = this.logs.get(id);
    return found(log?.participantId === asker.id ? log : undefined);
  }

  taskOf<Task extends object>(rule: Pick<TaskRule<Task>, 'taskIn'>, contentId: number): Task {
    return found(rule.taskIn(found(this.contents.get(contentId))) ?? undefined);
  }

  private gainedPoints(rule: TaskRule, guess: Guess<TaskRule['list']>): number {
    const content = this.contents.get(guess.contentReferenceId);
    const task = content && rule.taskIn(content);
    return task ? rule.gainedPoints(task, guess) : 0;
  }
}

function taskOn({ layoutContent }: ContentDescriptorRecord): CompositionContentRecord[] {
  return layoutContent.cells.slice(0, 1).map(({ content }) => content);
}

const judgedPoints = (content: CompositionContentRecord) => sum(taskRules.map((rule) => pointsFor(rule, content)));
const openPoints = ({ openEndedQuestionContent: task }: CompositionContentRecord) => task?.points ?? 0;

function pointsFor(rule: TaskRule, content: CompositionContentRecord): number {
  const task = rule.taskIn(content);
  return task ? rule.attainablePoints(task) : 0;
}

function guessesOf(log: PanelLogRecord, { list }: TaskRule): Guess<TaskRule['list']>[] {
  return log[list];
}

function sum(points: number[]): number {
  return points.reduce((total, each) => total + each, 0);
}
