/*
 * Lists the conditions that keep a unit closed, grouped under the name of the unit in which they
 * have to be met. The data flows one way: the entries come in as an input, and the template walks
 * through each entry's event and its conditions, drawing an icon and a text for each.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { conditionText } from '../../model/learning-paths/learning-path';
import type { OpenCondition } from './open-condition';

/** Lies over a locked tile, takes its touches and says what opens it. */
@Component({
  selector: 'learningpath-learning-unit-condition-overlay',
  template: `
    <div class="box">
      <h2>Voraussetzungen:</h2>
      @for (entry of conditions(); track $index) {
        <p>{{ entry.fromUnit }}</p>
        @for (condition of entry.event.conditions; track $index) {
          <p class="condition">
            <img [src]="'./assets/icons/' + condition.conditionType.icon + '.svg'" alt="Icon for condition" />
            {{ textOf(condition) }}
          </p>
        }
      }
    </div>
  `,
  styles: `
    :host {
      position: absolute;
      inset: 0;
      display: grid;
      place-items: center;
      padding: var(--space);
      /* High contrast shows it. */
      border: 1px solid transparent;
      border-radius: var(--radius-tile);
      background: #868686bf;
      backdrop-filter: blur(2px);
    }
    .box {
      overflow: auto;
      max-width: 100%;
      max-height: 100%;
      padding: var(--space);
      border-radius: var(--radius);
      background: var(--surface);
      font-size: max(1rem, 2vh);
      overflow-wrap: anywhere;
    }
    h2 {
      font-size: 1em;
    }
    .condition {
      display: flex;
      gap: var(--space);
      align-items: center;
      font-weight: var(--font-weight-strong);
    }
    img {
      width: 1.5em;
      height: 1.5em;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LearningUnitConditionOverlayComponent {
  /**
   * An empty list leaves the box with its heading alone, so whoever places the overlay decides
   * whether it is needed.
   */
  readonly conditions = input.required<readonly OpenCondition[]>();

  /**
   * Templates reach only members of their component, so the imported function is held in a field.
   */
  protected readonly textOf = conditionText;
}
