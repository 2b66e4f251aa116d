import { ChangeDetectionStrategy, Component } from '@angular/core';
import { NavbarComponent } from '../shell/navbar/navbar.component';
import { MediaPoolComponent } from './media-pool.component';

/** The media pool on a page of its own, for keeping files in order. */
@Component({
  selector: 'frontend-media-pool-page',
  imports: [MediaPoolComponent, NavbarComponent],
  template: `
    <frontend-navbar [displayBreadcrumb]="false" />
    <h1>Medienpool</h1>
    <frontend-media-pool />
  `,
  styleUrl: './media-pool-page.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MediaPoolPageComponent {}
