/*
 * Draws the sign for one answer from two sources that share a key: the table of marks gives the
 * icon and the hidden words, while the value itself, set as a class on the host, picks the colours
 * in the styles. A new kind of answer therefore needs an entry in the table and, where the green
 * look of the plain host doesn't suit it, a rule for its class.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { IconComponent } from '../../shell/icon/icon.component';
import type { AnswerColorClass } from './answer-colors';

type AnswerMark = AnswerColorClass | 'half-right';

/**
 * A value without an entry has no mark, so the template leaves out both icon and words; for
 * `grey-answer` the styles hide the empty circle, too. An entry without `icon` still has its words
 * read out: `half-right` relies on the two-coloured circle of the styles.
 */
const marks: Partial<Record<AnswerMark, { icon?: string; color: string; text: string }>> = {
  'green-answer': { icon: 'check', color: 'white', text: 'Richtig' },
  'red-answer': { icon: 'close', color: 'white', text: 'Falsch' },
  'yellow-answer': { icon: 'check', color: 'dark-green', text: 'Das wäre richtig' },
  'half-right': { color: '', text: 'Teilweise richtig' },
};

/** Says how an answer did to people who don't see its colour. It stands in the corner of its tile. */
@Component({
  selector: 'frontend-answer-mark',
  imports: [IconComponent],
  template: `
    @if (mark(); as mark) {
      @if (mark.icon) {
        <frontend-icon [name]="mark.icon" [color]="mark.color" [size]="36" />
      }
      <span class="visually-hidden">{{ mark.text }}</span>
    }
  `,
  styles: `
    :host {
      position: absolute;
      z-index: 1;
      top: calc(-1 * var(--space));
      right: calc(-1 * var(--space));
      display: grid;
      place-items: center;
      width: var(--target);
      height: var(--target);
      border: 3px solid var(--surface);
      border-radius: var(--radius-round);
      background: var(--success-dark);
      pointer-events: none;
    }
    :host(.red-answer) {
      background: var(--danger-dark);
    }
    :host(.yellow-answer) {
      border-color: var(--success-dark);
      background: var(--surface);
    }
    :host(.half-right) {
      border-color: var(--success-dark);
      background: linear-gradient(to right, var(--success-dark) 50%, var(--surface) 50%);
      forced-color-adjust: none;
    }
    :host(.grey-answer) {
      display: none;
    }
    /* Where tiles are small, it would cover their words. */
    @media (max-width: 500px), (max-height: 500px) {
      :host {
        zoom: 0.55;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class]': 'answer()' },
})
export class AnswerMarkComponent {
  readonly answer = input.required<AnswerMark>();
  protected readonly mark = computed(() => marks[this.answer()]);
}
