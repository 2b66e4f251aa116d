/*
 * Compares the texts that participants gave to labels with the texts accepted for each label. Both
 * sides become maps keyed by label id, which go into the display data and into the counting of
 * right labels. Points are that count times the points of the task.
 */
import { Injectable } from '@angular/core';
import type { LabelingGuessData } from '../../../core/resources/tasks/guess-data';
import type { CompositionContent } from '../../../model/contents/composition-content';
import type { LabelAnswer, LabelingGuess } from '../../../model/tasks/guesses';
import type { LabelingLabel, LabelingTaskContent } from '../../../model/tasks/labeling-task-content';
import { countCorrectLabels } from './counting';
import { TaskResultService, withTasks } from './task-result.service';

@Injectable({ providedIn: 'root' })
export class LabelingTaskResultService extends TaskResultService {
  labelingTaskGuessesToDisplayDTO(guesses: readonly LabelingGuess[], contents: readonly CompositionContent[]): LabelingGuessData[] {
    return withTasks(
      guesses,
      contents,
      ({ labelingTaskContent }) => labelingTaskContent,
      ({ answers }, { labels }, contentId) => ({
        contentId,
        guessedLabelTexts: guessedTexts(answers),
        correctLabelTexts: correctTexts(labels),
      }),
      'Composition does not include a labeling task',
    );
  }

  calcCorrectGuessedLabelsCount(answers: readonly LabelAnswer[], labels: readonly LabelingLabel[]): number {
    return countCorrectLabels(guessedTexts(answers), correctTexts(labels));
  }

  /**
   * With 2 points and 3 right labels out of 5 this gives 6; the other two take nothing off.
   */
  calcPoints(answers: readonly LabelAnswer[], { points, labels }: LabelingTaskContent): number {
    return points * this.calcCorrectGuessedLabelsCount(answers, labels);
  }
}

function guessedTexts(answers: readonly LabelAnswer[]): Map<string, string> {
  // Both maps need string keys, as a Map tells 1 from '1'. If a label is answered twice, the later
  // text wins.
  return new Map(answers.map(({ labelId, text }) => [String(labelId), text]));
}

function correctTexts(labels: readonly LabelingLabel[]): Map<string, string[]> {
  // Copies the accepted texts, so that changing the copy leaves the task as it was.
  return new Map(labels.map(({ id, correctTexts: texts }) => [String(id), [...texts]]));
}
