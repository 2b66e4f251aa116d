import { ChangeDetectionStrategy, Component, ElementRef, computed, inject, input, viewChild } from '@angular/core';
import { ScreenShape } from '../core/platform/browser/screen-shape';
import type { ReachableTile } from '../interaction/interaction.service';
import { IconComponent } from '../shell/icon/icon.component';
import { NavigationDirection } from './date-range';

/** Moves a calendar view on or back. Listen to its `click`; keys and gamepads reach it like a tile. */
@Component({
  selector: 'frontend-calendar-view-navigator',
  imports: [IconComponent],
  template: `
    <button #button type="button" class="touchable" [attr.aria-label]="label()">
      <frontend-icon [name]="isForward() ? 'skip_next' : 'skip_previous'" [size]="iconSize()" />
    </button>
  `,
  styleUrl: '../grid/view-entries/grid-view-entry-navigator.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CalendarViewNavigatorComponent implements ReachableTile {
  readonly navigationDirection = input(NavigationDirection.Forward);
  readonly label = input.required<string>();
  /** The column in which it stands beside those of the days, which count from 0. */
  readonly column = input(0);

  readonly panel = computed(() => ({ row: 0, column: this.column(), name: this.label(), panelContentDescriptors: [] }));
  /** Upright there is room for large ones. */
  protected readonly iconSize = computed(() => (this.isPortrait() && !this.isMediumScreen() ? 100 : 64));
  protected readonly isForward = computed(() => this.navigationDirection() === NavigationDirection.Forward);
  private readonly isPortrait = inject(ScreenShape).isPortrait;
  private readonly isMediumScreen = inject(ScreenShape).isMediumScreen;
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
