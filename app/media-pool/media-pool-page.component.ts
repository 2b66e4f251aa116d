import { ChangeDetectionStrategy, Component } from '@angular/core';
import { AdminScreenComponent } from '../staff-kit/screen/admin-screen.component';
import { MediaPoolComponent } from './media-pool.component';

/** The media pool on a page of its own, for keeping files in order. */
@Component({
  selector: 'frontend-media-pool-page',
  imports: [AdminScreenComponent, MediaPoolComponent],
  template: `
    <frontend-admin-screen heading="Medienpool" bareOnPhones>
      <frontend-media-pool />
    </frontend-admin-screen>
  `,
  styles: `
    /* Without the bar, the side navigation's button lies on the contents. */
    @media (max-width: 600px) {
      frontend-media-pool {
        --corner-space: var(--toggle-space, 0px);
        --corner-height: calc(var(--toggle-space, 0px) + var(--space-2));
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MediaPoolPageComponent {}
