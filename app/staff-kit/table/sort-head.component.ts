import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { StaffTableComponent } from './staff-table.component';

/** The head of a column by which people can sort: `<th sortBy="name">Name</th>`. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector -- browsers take nothing but <th> there
  selector: 'th[sortBy]',
  template: `
    <button type="button" (click)="table.sort(sortBy())">
      <ng-content />
      <span aria-hidden="true" [class]="direction() === 'asc' ? 'custom-icon-arrow-up' : 'custom-icon-arrow-down'"></span>
    </button>
  `,
  styles: `
    button {
      display: flex;
      align-items: center;
      gap: var(--space-half);
      width: 100%;
      min-height: var(--target);
      padding: 0 var(--space);
      border: 0;
      background: none;
      font-weight: inherit;
      text-align: start;
    }
    span {
      scale: 0.8;
      opacity: 0;
    }
    button:hover span,
    :host([aria-sort]) span {
      opacity: 1;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { scope: 'col', '[style.padding]': '0', '[attr.aria-sort]': 'direction() && (direction() === "asc" ? "ascending" : "descending")' },
})
export class SortHeadComponent {
  protected readonly table = inject(StaffTableComponent);

  /** The field of the rows, or what the service calls it. */
  readonly sortBy = input.required<string>();
  protected readonly direction = computed(() => {
    const { orderBy, orderDirection } = this.table.shownPage();
    return orderBy === this.sortBy() ? orderDirection : undefined;
  });
}
