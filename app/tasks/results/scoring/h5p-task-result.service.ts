/*
 * Scores H5P exercises from the points that each guess brings with it, so no answer is compared
 * with a solution here. For display, guesses are paired with their contents by position, while the
 * counts and sums read the guesses alone. Negative scores mark exercises without a result: they
 * add nothing to a sum and can't count as correct.
 */
import { Injectable } from '@angular/core';
import type { H5pGuessData } from '../../../core/resources/tasks/guess-data';
import type { CompositionContent } from '../../../model/contents/composition-content';
import type { H5pTaskGuess } from '../../../model/tasks/guesses';
import { TaskResultService, withTasks } from './task-result.service';

const libraryNames: Record<string, string> = {
  'H5P.QuestionSet': 'H5P - Quizfolge',
  'H5P.MultiChoice': 'H5P - Multiple Choice',
  'H5P.TrueFalse': 'H5P - Richtig oder Falsch',
  'H5P.Blanks': 'H5P - Lücken füllen',
  'H5P.MarkTheWords': 'H5P - Wörter makieren',
  'H5P.DragQuestion': 'H5P - Drag and Drop',
  'H5P.SortParagraphs': 'H5P - Paragraphen sortieren',
  'H5P.Summary': 'H5P - Zusammenfassung',
  'H5P.Essay': 'H5P - Essay',
  'H5P.DragText': 'H5P - Wörter ziehen',
};

@Injectable({ providedIn: 'root' })
export class H5pTaskResultService extends TaskResultService {
  h5pTaskGuessesToDisplayDTO(guesses: readonly H5pTaskGuess[], contents: readonly CompositionContent[]): H5pGuessData[] {
    return withTasks(
      guesses,
      contents,
      ({ h5pTaskContent }) => h5pTaskContent,
      ({ answers: { h5pContentId, maxScore, score, taskId, library } }, _, contentId) => ({
        contentId,
        h5pContentId,
        maxScore,
        score,
        taskId,
        library,
        answered: true,
      }),
    );
  }

  /**
   * Only the full score counts: 3 of 5 adds nothing here, though it adds 3 in calcPoints.
   */
  calcCorrectAnswers(guesses: readonly H5pTaskGuess[]): number {
    return guesses.filter(({ answers: { score, maxScore } }) => isH5pCorrect(score, maxScore)).length;
  }

  calcPoints(guesses: readonly H5pTaskGuess[]): number {
    return sum(guesses.map(({ answers }) => answers.score));
  }

  calcMaxPoints(guesses: readonly H5pTaskGuess[]): number {
    return sum(guesses.map(({ answers }) => answers.maxScore));
  }

  /** Other libraries keep their name. */
  localizeLibraryNames(library: string): string {
    return libraryNames[library] ?? library;
  }
}

/** Scores are -1 until the exercise has been finished. */
export function isH5pCorrect(score: number, maxScore: number): boolean {
  // Without the first check an unfinished exercise with -1 of -1 would pass for a correct one. 0
  // of 0 does count as correct.
  return maxScore >= 0 && score === maxScore;
}

function sum(scores: readonly number[]): number {
  // Lifts -1 to 0, so that scores of 4, -1 and 3 make 7 and not 6. An empty list makes 0.
  return scores.reduce((total, score) => total + Math.max(score, 0), 0);
}
