import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { IconComponent } from '../../shell/icon/icon.component';
import type { AnswerColorClass } from './answer-colors';

const marks: Partial<Record<AnswerColorClass, { icon: string; color: string; text: string }>> = {
  'green-answer': { icon: 'check', color: 'white', text: 'Richtig' },
  'red-answer': { icon: 'close', color: 'white', text: 'Falsch' },
  'yellow-answer': { icon: 'check', color: 'dark-green', text: 'Das wäre richtig' },
};

/** Says how an answer did to people who don't see its colour. It stands in the corner of its tile. */
@Component({
  selector: 'frontend-answer-mark',
  imports: [IconComponent],
  template: `
    @if (mark(); as mark) {
      <frontend-icon [name]="mark.icon" [color]="mark.color" [size]="36" />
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
    :host(.grey-answer) {
      display: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class]': 'answer()' },
})
export class AnswerMarkComponent {
  readonly answer = input.required<AnswerColorClass>();
  protected readonly mark = computed(() => marks[this.answer()]);
}
