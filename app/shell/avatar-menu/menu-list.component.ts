/*
 * Draws the given entries as buttons and runs an entry's command, if it has one, with the click,
 * its position and the entry itself.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { MenuEntry } from '../menu-entry';

/** A menu as a plain list of buttons. */
@Component({
  selector: 'frontend-legacy-menu',
  template: `
    @for (entry of model(); track entry.label) {
      <button
        type="button"
        [class.disabled]="entry.disabled"
        [disabled]="entry.disabled"
        (click)="entry.command?.({ originalEvent: $event, index: $index, item: entry })"
      >
        @if (entry.icon) {
          <span [class]="entry.icon"></span>
        }
        {{ entry.label }}
      </button>
    }
  `,
  styleUrl: './menu-list.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MenuListComponent {
  /**
   * Labels have to differ within a list, as they identify the buttons when it changes.
   */
  readonly model = input<readonly MenuEntry[]>([]);
}
