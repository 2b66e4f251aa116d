import { ChangeDetectionStrategy, Component, ElementRef, computed, input, viewChild } from '@angular/core';
import type { ReachableTile } from '../../interaction/interaction.service';
import { IconComponent } from '../../shell/icon/icon.component';
import { NavigationDirection } from './date-range';

/** Moves a calendar view on or back. Listen to its `click`; keys and gamepads reach it like a tile. */
@Component({
  selector: 'frontend-calendar-view-navigator',
  imports: [IconComponent],
  template: `
    <button #button type="button" class="touchable" [attr.aria-label]="label()">
      <frontend-icon [name]="isForward() ? 'skip_next' : 'skip_previous'" [size]="64" />
    </button>
  `,
  styleUrl: '../../grid/view-entries/grid-view-entry-navigator.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CalendarViewNavigatorComponent implements ReachableTile {
  readonly navigationDirection = input(NavigationDirection.Forward);
  readonly label = input.required<string>();
  /** The column in which it stands beside those of the days, which count from 0. */
  readonly column = input(0);

  readonly panel = computed(() => ({ row: 0, column: this.column(), name: this.label(), panelContentDescriptors: [] }));
  protected readonly isForward = computed(() => this.navigationDirection() === NavigationDirection.Forward);
  private readonly button = viewChild.required<ElementRef<HTMLElement>>('button');

  get element(): HTMLElement {
    return this.button().nativeElement;
  }

  async onKeyboardClick(): Promise<void> {
    this.element.click();
  }

  onMagicClick(): Promise<void> {
    return this.onKeyboardClick();
  }
}
