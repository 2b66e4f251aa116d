/*
 * Draws one button per option and marks the one whose value equals the current value. It remembers
 * nothing: a press only emits, and the mark moves once the owner passes in a new value.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { Tooltip } from 'primeng/tooltip';

export interface IconOption<Value> {
  label: string;
  /** Class of the icon. */
  icon: string;
  /**
   * Compared with === and used as the tracking key, so values should be primitives or shared
   * references, and no two options may have the same one.
   */
  value: Value;
}

/** One of a few things that can be told by their icons. A press on the chosen one tells null. */
@Component({
  selector: 'frontend-icon-choice',
  imports: [Tooltip],
  template: `
    @for (option of options(); track option.value) {
      <button
        type="button"
        [attr.aria-label]="option.label"
        [attr.aria-pressed]="option.value === value()"
        [pTooltip]="option.label"
        (click)="chosen.emit(option.value === value() ? null : option.value)"
      >
        <span [class]="option.icon"></span>
      </button>
    }
  `,
  styles: `
    :host {
      display: inline-flex;
      align-self: flex-start;
      border: 1px solid var(--outline);
      border-radius: var(--radius);
    }
    button {
      display: grid;
      width: var(--target);
      height: calc(var(--target) - 2px);
      border-radius: var(--radius);
      place-items: center;
    }
    button:hover {
      background: var(--surface-muted);
    }
    [aria-pressed='true'] {
      background: var(--dadez-blue-tint);
      box-shadow: inset 0 0 0 2px var(--dadez-blue);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class IconChoiceComponent<Value> {
  readonly options = input.required<readonly IconOption<Value>[]>();
  /**
   * Left out, it is undefined, and no button is marked unless an option has that very value.
   */
  readonly value = input<Value>();
  /**
   * The owner decides what null means. The checkbox row ignores it, so a caption always keeps a
   * position.
   */
  readonly chosen = output<Value | null>();
}
