/*
 * Scores multiple-choice guesses, in which an answer is known by its place in the task's list,
 * counted from 0. Selected places are looked up in that list or set against the places of its
 * correct answers. The list must therefore keep the order it had when the guess was made.
 */
import { Injectable } from '@angular/core';
import type { MultipleChoiceGuessData } from '../../../core/resources/tasks/guess-data';
import type { CompositionContent } from '../../../model/contents/composition-content';
import type { MultipleChoiceGuess } from '../../../model/tasks/guesses';
import type { MultipleChoiceAnswer, MultipleChoiceContent } from '../../../model/tasks/multiple-choice-content';
import { multipleChoicePoints } from './counting';
import { TaskResultService, withTasks } from './task-result.service';

@Injectable({ providedIn: 'root' })
export class MultipleChoiceResultService extends TaskResultService {
  multipleChoiceGuessesToDisplayDTO(
    guesses: readonly MultipleChoiceGuess[],
    contents: readonly CompositionContent[],
  ): MultipleChoiceGuessData[] {
    return withTasks(
      guesses,
      contents,
      ({ multipleChoiceContent }) => multipleChoiceContent,
      ({ answers }, task, contentId) => ({ contentId, selectedAnswers: [...answers], correctAnswers: correctPlaces(task.answers) }),
    );
  }

  /**
   * A place outside the list finds no answer and counts as wrong instead of failing. With 0 and 2
   * correct, selecting 0, 1 and 2 gives 2 here and 1 in calcWrongAnswers.
   */
  calcCorrectAnswers(selected: readonly number[], answers: readonly MultipleChoiceAnswer[]): number {
    return selected.filter((place) => answers[place]?.correct).length;
  }

  calcWrongAnswers(selected: readonly number[], answers: readonly MultipleChoiceAnswer[]): number {
    return selected.length - this.calcCorrectAnswers(selected, answers);
  }

  calcAllCorrectAnswers(answers: readonly MultipleChoiceAnswer[]): number {
    return correctPlaces(answers).length;
  }

  calcPoints(selected: readonly number[], task: MultipleChoiceContent): number {
    return multipleChoicePoints(task, selected, correctPlaces(task.answers));
  }

  /** Says what was wrong, too, where all right answers were found and it still didn't bring the full points. */
  createTaskResultCorrectAnswers({ answers: selected }: MultipleChoiceGuess, task: MultipleChoiceContent): string {
    const found = this.calcCorrectAnswers(selected, task.answers);
    const all = this.calcAllCorrectAnswers(task.answers);
    // With 2 of 2 found and one wrong place selected, the text ends in "2 / 2 (Fehler: 1)",
    // provided that the wrong one cost points.
    const hasMistakes = found === all && this.calcPoints(selected, task) !== task.points;
    const mistakes = hasMistakes ? ` (Fehler: ${this.calcWrongAnswers(selected, task.answers)})` : '';
    return `Richtige Antworten: ${found} / ${all}${mistakes}`;
  }
}

function correctPlaces(answers: readonly MultipleChoiceAnswer[]): number[] {
  // flatMap drops the empty arrays and keeps the places: right, wrong, right becomes 0, 2.
  return answers.flatMap(({ correct }, place) => (correct ? place : []));
}
