/*
 * Keeps the text in the search field apart from the search that counts. The field is bound to
 * `text` in both directions, and only its `search` event writes to the `searchQuery` model, which
 * the parent shares.
 */
import { ChangeDetectionStrategy, Component, linkedSignal, model } from '@angular/core';
import { SearchFieldComponent } from '../../staff-kit/search-field/search-field.component';

@Component({
  selector: 'frontend-panel-marketplace-header',
  imports: [SearchFieldComponent],
  template: `
    <img alt="" src="/assets/dadez-tastenmarktplatz.png" />
    <frontend-search-field label="Suche" [(searchTerm)]="text" (search)="searchQuery.set($event)" />
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: auto minmax(11rem, 26rem);
      align-items: center;
      justify-content: space-between;
    }
    img {
      height: 50px;
    }
    frontend-search-field {
      margin: 0;
    }
    @media (max-width: 600px) {
      :host {
        grid-template-columns: 1fr;
      }
      img {
        display: none;
      }
      frontend-search-field {
        max-width: none;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'admin-toolbar' },
})
export class MarketplaceHeaderComponent {
  /** None before the first search. */
  readonly searchQuery = model<string>();
  /**
   * The field may write to it, but a change of `searchQuery` replaces what it holds. If the parent
   * sets the query back to undefined, the field becomes empty, too.
   */
  protected readonly text = linkedSignal(() => this.searchQuery() ?? '');
}
