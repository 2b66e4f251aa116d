/*
 * Offers a search field and, behind a filter button, a switch that hides disabled people. It
 * filters nothing itself: both values are two-way models, and whoever binds them has to apply them
 * to the list.
 */
import { ChangeDetectionStrategy, Component, model } from '@angular/core';
import { Button } from 'primeng/button';
import { Popover } from 'primeng/popover';
import { SearchFieldComponent } from '../staff-kit/search-field/search-field.component';
import { SwitchRowComponent } from '../staff-kit/switch-row.component';

/** Which people a list shows. It follows each letter. */
@Component({
  selector: 'frontend-people-filter',
  imports: [Button, Popover, SearchFieldComponent, SwitchRowComponent],
  template: `
    <p-button icon="custom-icon-filter" ariaLabel="Filter" [raised]="true" [text]="true" (onClick)="window.toggle($event)" />
    <p-popover #window ariaLabel="Filter">
      <frontend-switch-row label="Deaktivierte ausblenden" [(checked)]="hideDisabled" />
    </p-popover>
    <frontend-search-field label="Suche..." [(searchTerm)]="searchText" />
  `,
  styles: `
    :host {
      display: flex;
      flex: 1 1 14rem;
      justify-content: flex-end;
      gap: var(--space);
    }
    frontend-search-field {
      margin-left: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PeopleFilterComponent {
  /**
   * Passed on just as the search field gives it, with no trimming here.
   */
  readonly searchText = model.required<string>();
  /**
   * True means that disabled people are to be left out. Required like the search text, so the
   * parent decides with which value the switch starts.
   */
  readonly hideDisabled = model.required<boolean>();
}
