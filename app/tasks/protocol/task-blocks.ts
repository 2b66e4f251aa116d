/*
 * Condenses the answers in a log into short blocks of title, kind and figures for the protocol. A
 * guess only refers to its content, so the task is looked up there first, and the result services
 * then compare the guess with it. Blocks are grouped by kind of task in a fixed order, not by the
 * time of answering.
 */
import { Injectable, inject } from '@angular/core';
import type { CompositionContent } from '../../model/contents/composition-content';
import type { MappedContents } from '../../model/contents/mapped-contents';
import type { OpenEndedQuestionTextAnswer, TaskResult } from '../../model/tasks/task-result';
import { countMovableEntries } from '../results/scoring/counting';
import { CategoryAssignmentTaskResultService } from '../results/scoring/category-assignment-task-result.service';
import { H5pTaskResultService } from '../results/scoring/h5p-task-result.service';
import { LabelingTaskResultService } from '../results/scoring/labeling-task-result.service';
import { MultipleChoiceResultService } from '../results/scoring/multiple-choice-result.service';
import { OrderingTaskResultService } from '../results/scoring/ordering-task-result.service';
import { SpotTheErrorsTaskResultService } from '../results/scoring/spot-the-errors-task-result.service';
import { sumOfPoints } from '../results/open-ended-result';
import { pointsText } from '../results/points-text';

/** What a protocol says of one task. */
export interface TaskBlock {
  /** Empty: the task's number stands for it. */
  title: string;
  /**
   * German label that stands beside the title.
   */
  kind: string;
  /**
   * Shown as one row in this order, with the points last. The number of entries decides the column
   * widths in protocolDocument.
   */
  figures: readonly string[];
}

/**
 * The one property that taskOf needs, so guesses of every kind can be passed to it.
 */
interface Reference {
  contentReferenceId: number;
}

@Injectable({ providedIn: 'root' })
export class TaskBlocks {
  private readonly multipleChoiceResultService = inject(MultipleChoiceResultService);
  private readonly orderingTaskResultService = inject(OrderingTaskResultService);
  private readonly categoryAssignmentTaskResultService = inject(CategoryAssignmentTaskResultService);
  private readonly spotTheErrorsTaskResultService = inject(SpotTheErrorsTaskResultService);
  private readonly labelingTaskResultService = inject(LabelingTaskResultService);
  private readonly h5pTaskResultService = inject(H5pTaskResultService);

  /** One for each answered task. Fails when a content is missing or no longer holds the task. */
  of(log: TaskResult, contents: MappedContents): TaskBlock[] {
    // The picker names the field of the content that holds the task and also determines the type
    // returned. A missing content and a content without such a task end in the same error, which
    // fails the whole list rather than leaving out one block.
    const taskOf = <Task>({ contentReferenceId: id }: Reference, taskIn: (content: CompositionContent) => Task | undefined): Task => {
      const content = contents.mappedContents.get(id);
      const task = content && taskIn(content);
      if (!task) throw new Error(`Content with reference Id '${id}' could not be found`);
      return task;
    };
    // The position in this list becomes the number of the task in the document, so moving a group
    // renumbers the tasks.
    return [
      ...log.multipleChoiceGuesses.map((guess) => {
        // Here task.points is what the whole task is worth. For ordering, assignment, errors and
        // labels below it is multiplied by a count.
        const task = taskOf(guess, ({ multipleChoiceContent }) => multipleChoiceContent);
        const service = this.multipleChoiceResultService;
        return {
          title: textOf(task),
          kind: 'Multiple Choice',
          figures: [
            `Anzahl Antworten: ${task.answers.length}`,
            service.createTaskResultCorrectAnswers(guess, task),
            points(service.calcPoints(guess.answers, task), task.points),
          ],
        };
      }),
      ...log.orderingTaskGuesses.map((guess) => {
        // The attainable points use countMovableEntries, not the length shown in the first figure,
        // so the two need not go together.
        const task = taskOf(guess, ({ orderingTaskContent }) => orderingTaskContent);
        const service = this.orderingTaskResultService;
        return {
          title: textOf(task),
          kind: 'Sortieraufgabe',
          figures: [
            `sortierbare Tasten: ${task.entriesToOrder.length}`,
            `Richtig sortierte Tasten: ${service.calcCorrectlyOrderedEntries(guess.answers, task.entriesToOrder)}`,
            points(service.calcPoints(guess.answers, task), task.points * countMovableEntries(task.entriesToOrder)),
          ],
        };
      }),
      ...log.categoryAssignmentTaskGuesses.map((guess) => {
        // Points are given per item: three items at 2 points make 6 attainable.
        const task = taskOf(guess, ({ categoryAssignmentTaskContent }) => categoryAssignmentTaskContent);
        const service = this.categoryAssignmentTaskResultService;
        return {
          title: textOf(task),
          kind: 'Kategoriezuweisung',
          figures: [
            `zuweisbare Tasten: ${task.items.length}`,
            `Richtig zugewiesende Tasten: ${service.calcCorrectlyAssignedItems(guess.items, task.items)}`,
            points(service.calcPoints(guess.items, task), task.points * task.items.length),
          ],
        };
      }),
      ...log.spotTheErrorsTaskGuesses.map((guess) => {
        const task = taskOf(guess, ({ spotTheErrorsTaskContent }) => spotTheErrorsTaskContent);
        const service = this.spotTheErrorsTaskResultService;
        // Needed twice: as a figure of its own and as part of the attempts. With 4 errors found
        // and 3 wrong guesses there were 7 attempts.
        const spotted = service.calcSpottedErrorsCount(guess.answers, task.errors);
        return {
          title: textOf(task),
          kind: 'Finde die Fehler',
          figures: [
            `Anzahl Fehler: ${task.errors.length}`,
            `Gefunden: ${spotted}`,
            `Versuche: ${spotted + service.calcWrongGuessesCount(guess.answers, task.errors)}`,
            points(service.calcPoints(guess.answers, task), task.points * task.errors.length),
          ],
        };
      }),
      ...log.labelingTaskGuesses.map((guess) => {
        // Points count per label, so 5 labels at 2 points make 10 attainable.
        const task = taskOf(guess, ({ labelingTaskContent }) => labelingTaskContent);
        const service = this.labelingTaskResultService;
        return {
          title: textOf(task),
          kind: 'Beschriftung',
          figures: [
            `Beschriftungen: ${task.labels.length}`,
            `Richtig beschriftet: ${service.calcCorrectGuessedLabelsCount(guess.answers, task.labels)}`,
            points(service.calcPoints(guess.answers, task), task.points * task.labels.length),
          ],
        };
      }),
      ...log.h5pTaskGuesses.map((guess) => {
        // The score is taken from the answers as recorded, not calculated again; the task supplies
        // only title and library. This single figure fills the whole row.
        const task = taskOf(guess, ({ h5pTaskContent }) => h5pTaskContent);
        return {
          title: textOf(task),
          kind: this.h5pTaskResultService.localizeLibraryNames(task.library),
          figures: [`Punktzahl: ${pointsText(guess.answers.score)}/${pointsText(guess.answers.maxScore)}`],
        };
      }),
      ...byContent(log.openEndedQuestionTextAnswers).map((answers) => {
        // The first answer is enough for the lookup: a group is never empty, and its answers share
        // one reference id.
        const task = taskOf(answers[0], ({ openEndedQuestion }) => openEndedQuestion);
        // Questions without a text drop out, so "A", none and "C" give "A;C". If none has a text,
        // the title is empty and the number stands in.
        return {
          title: task.questions.flatMap(({ question }) => question?.textContent?.text || []).join(';'),
          kind: 'Freitext',
          figures: [`Punktzahl: ${pointsText(sumOfPoints(answers))}/${pointsText(task.points)}`],
        };
      }),
    ];
  }
}

/**
 * A missing text becomes an empty title, which protocolDocument replaces by "Aufgabe" and the
 * number.
 */
function textOf({ textContent }: { textContent?: { text: string } }): string {
  return textContent?.text ?? '';
}

function points(gained: number, attainable: number): string {
  return `Punktzahl: ${pointsText(gained)} / ${pointsText(attainable)}`;
}

/**
 * Answers to several questions of one content form one block. A Set keeps the order of first
 * appearance: ids 5, 3, 5 give the two answers of 5, then the one of 3.
 */
function byContent(answers: readonly OpenEndedQuestionTextAnswer[]): OpenEndedQuestionTextAnswer[][] {
  const ids = [...new Set(answers.map(({ contentReferenceId }) => contentReferenceId))];
  return ids.map((id) => answers.filter(({ contentReferenceId }) => contentReferenceId === id));
}
