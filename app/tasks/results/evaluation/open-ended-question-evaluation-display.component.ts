/*
 * Draws the questions of one open-ended task with what was answered, and next to each a points
 * field unless participants are looking. Answers, points, limits and suffixes are looked up by the
 * question's index, so they must keep the order of the questions. Typing goes through `write`,
 * which caps the number at what the other answers leave over and passes a new list to the parent
 * through the `points` model; limits and suffixes are then worked out again. A field shows its own
 * text while somebody writes in it, and the stored number after blur.
 */
import { ChangeDetectionStrategy, Component, computed, input, model, signal } from '@angular/core';
import type { OpenEndedQuestionContent } from '../../../model/tasks/open-ended-question-content';
import type { OpenEndedQuestionTextAnswer } from '../../../model/tasks/task-result';
import { OpenEndedQuestionDisplayComponent } from '../../open-ended/open-ended-question-display.component';

/** What a participant wrote, and the points that a teacher gives to each answer. */
@Component({
  selector: 'frontend-open-ended-question-evaluation-display',
  imports: [OpenEndedQuestionDisplayComponent],
  template: `
    @for (question of content().questions; track question.id; let index = $index) {
      <div class="question">
        <frontend-open-ended-question-display [content]="question" [disabled]="true" [text]="answers()[index]?.text ?? ''" />
        @if (state() !== 'user') {
          <label>
            <input
              #field
              inputmode="decimal"
              autocomplete="off"
              [disabled]="state() !== 'editable'"
              [value]="typed()?.index === index ? typed()?.text : shown(points()[index])"
              (input)="write(index, field)"
              (blur)="typed.set(undefined)"
            />
            {{ suffixes()[index] }}
          </label>
        }
      </div>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex: 1;
      gap: 0.5rem;
      min-width: 0;
      min-height: 0;
    }
    .question {
      display: flex;
      flex: 1 1 0;
      flex-direction: column;
      min-width: 0;
    }
    frontend-open-ended-question-display {
      flex: 1;
    }
    label {
      display: flex;
      align-items: center;
      justify-content: center;
      gap: var(--space);
      font-size: var(--font-size-title);
    }
    input {
      width: 6ch;
      min-height: var(--target);
      padding: 0 var(--space);
      border: 1px solid var(--outline);
      border-radius: var(--radius);
      text-align: right;
    }
    @media (max-width: 700px) and (orientation: portrait) {
      :host {
        flex-direction: column;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OpenEndedQuestionEvaluationDisplayComponent {
  readonly content = input.required<OpenEndedQuestionContent>();
  /** By question. */
  readonly answers = input.required<readonly Pick<OpenEndedQuestionTextAnswer, 'text'>[]>();
  /** By question; null where the field has been emptied. */
  readonly points = model.required<readonly (number | null)[]>();
  /** "user": participants see what they wrote, without points. */
  readonly state = input<'editable' | 'readonly' | 'user'>('editable');

  /** What is being written stays as it is. The browser's own number fields take a comma in German browsers only. */
  protected readonly typed = signal<{ index: number; text: string } | undefined>(undefined);

  /** All answers together can't bring more than the task. */
  protected readonly limits = computed(() => {
    const points = this.points();
    const given = points.reduce<number>((sum, each) => sum + (each ?? 0), 0);
    // Each answer gets its own points back before the limit is taken: with 5 points and [2, 1.5]
    // given, the limits are 3.5 and 3. Rounding removes floating-point residue such as 1 - 0.9 =
    // 0.09999999999999998. If more than the task's points are already given, the limit stops at 0
    // and doesn't turn negative.
    return points.map((each) => Math.max(0, Number((this.content().points - given + (each ?? 0)).toFixed(2))));
  });
  protected readonly suffixes = computed(() => {
    const { points: all, questions } = this.content();
    // One entry is enough, as index 0 is the only one drawn.
    if (questions.length === 1) return [`/${all} ${all === 1 ? 'Punkt' : 'Punkten'}`];
    return this.points().map((points) => `${points === 1 ? 'Teilpunkt' : 'Teilpunkte'} von ${all} Gesamtpunkten`);
  });

  protected shown(points: number | null | undefined): string {
    return String(points ?? '').replace('.', ',');
  }

  protected write(index: number, field: HTMLInputElement): void {
    // The check for blanks is needed because `Number('')` is 0, which would turn an emptied field
    // into zero points. "2,5" becomes 2.5; text that isn't a number ends as null, like an empty
    // field.
    const value = field.value.trim() ? Number(field.value.replace(',', '.')) : NaN;
    const points = Number.isNaN(value) ? null : Math.min(Math.max(value, 0), this.limits()[index]);
    // Nobody may believe that he has given more.
    if (points !== null && points < value) field.value = this.shown(points);
    // Has to follow the correction above, so that the text kept is the capped one.
    this.typed.set({ index, text: field.value });
    // A new list, since a signal doesn't notice a change inside the old one.
    this.points.update((all) => all.map((each, place) => (place === index ? points : each)));
  }
}
