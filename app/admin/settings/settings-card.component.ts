/*
 * Draws a titled, bordered section around the settings put into it, and names the section by its
 * heading for assistive technology.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/**
 * Shared by all cards, so that no two of them get the same id.
 */
let count = 0;

/** Settings that belong together, below their title. What has the attribute `headerAction` stands beside that. */
@Component({
  selector: 'frontend-settings-card',
  template: `
    <section [attr.aria-labelledby]="id">
      <header>
        <h2 [id]="id">{{ heading() }}</h2>
        <ng-content select="[headerAction]" />
      </header>
      <ng-content />
    </section>
  `,
  styles: `
    section {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      justify-items: start;
      gap: var(--space-2);
      padding: var(--space-3);
      border: 1px solid var(--line);
      border-radius: var(--radius);
    }
    header {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      justify-content: space-between;
      gap: var(--space) var(--space-2);
      width: 100%;
    }
    h2 {
      font-size: var(--font-size-large);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SettingsCardComponent {
  readonly heading = input.required<string>();

  /**
   * Ties the section to its heading: the first card gets settings-card-0, the next
   * settings-card-1. It is set once, as both attributes must agree.
   */
  protected readonly id = `settings-card-${count++}`;
}
