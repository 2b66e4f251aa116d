import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IconComponent } from '../../shell/icon/icon.component';

/** Steps to the day before or after on which the board changes. */
@Component({
  selector: 'frontend-grid-view-entry-navigator',
  imports: [IconComponent],
  template: `
    <button
      type="button"
      [attr.aria-label]="navigationDirection() === 'forward' ? 'Nächster Tag' : 'Voriger Tag'"
      [disabled]="disabled()"
      (click)="onClick.emit()"
    >
      <frontend-icon [name]="navigationDirection() === 'forward' ? 'skip_next' : 'skip_previous'" [size]="100" />
    </button>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GridViewEntryNavigatorComponent {
  readonly navigationDirection = input<'forward' | 'backward'>('forward');
  readonly disabled = input(false);
  // eslint-disable-next-line @angular-eslint/no-output-on-prefix
  readonly onClick = output<void>();
}
