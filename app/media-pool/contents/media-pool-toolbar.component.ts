import { ChangeDetectionStrategy, Component, input, model, output } from '@angular/core';
import { Button } from 'primeng/button';
import { SearchFieldComponent } from '../../staff-kit/search-field/search-field.component';

/** What can be done with the folder that is shown. */
@Component({
  selector: 'frontend-media-pool-toolbar',
  imports: [Button, SearchFieldComponent],
  templateUrl: './media-pool-toolbar.component.html',
  styleUrl: './media-pool-toolbar.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { class: 'admin-toolbar', '[class.mobile]': 'mobile()' },
})
export class MediaPoolToolbarComponent {
  readonly disableEditing = input(false);
  readonly mobile = input(false);
  readonly uploadFiles = output<void>();
  readonly createFolder = output<void>();
  /** The text as typed; an empty one leaves the search. */
  readonly search = output<string>();
  readonly searchTerm = model('');
}
