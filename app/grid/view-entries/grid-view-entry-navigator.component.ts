/*
 * Draws one button for one direction and tells the parent when it is pressed; finding the day to
 * go to is left to the parent. Icon and label both follow from navigationDirection, so they can't
 * contradict each other.
 */
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { ReachableDirective } from '../../interaction/reachable.directive';
import { IconComponent } from '../../shell/icon/icon.component';

/** Steps to the day before or after on which the board changes. */
@Component({
  selector: 'frontend-grid-view-entry-navigator',
  imports: [IconComponent, ReachableDirective],
  template: `
    <button
      type="button"
      class="touchable"
      [reachable]="disabled() ? undefined : label()"
      [attr.aria-label]="label()"
      [disabled]="disabled()"
      (click)="onClick.emit()"
    >
      <frontend-icon [name]="isForward() ? 'skip_next' : 'skip_previous'" [size]="100" />
    </button>
  `,
  styleUrl: './grid-view-entry-navigator.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GridViewEntryNavigatorComponent {
  readonly navigationDirection = input<'forward' | 'backward'>('forward');
  /**
   * A disabled button emits no click, and the reachable directive gets undefined in place of the
   * label. The aria-label stays.
   */
  readonly disabled = input(false);
  // eslint-disable-next-line @angular-eslint/no-output-on-prefix
  readonly onClick = output<void>();

  protected readonly isForward = computed(() => this.navigationDirection() === 'forward');
  protected readonly label = computed(() => (this.isForward() ? 'Nächster Tag' : 'Voriger Tag'));
}
