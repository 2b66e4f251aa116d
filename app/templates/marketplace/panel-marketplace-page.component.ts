/*
 * Places the marketplace inside an admin screen with its heading, and hands that screen the
 * function from `wayBackToBoard` for leaving. It holds no state of the marketplace itself.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { AdminScreenComponent } from '../../staff-kit/screen/admin-screen.component';
import { wayBackToBoard } from '../../staff-kit/screen/way-back-to-board';
import { PanelMarketplaceComponent } from './panel-marketplace.component';

@Component({
  selector: 'frontend-panel-marketplace-page',
  imports: [AdminScreenComponent, PanelMarketplaceComponent],
  template: `
    <frontend-admin-screen heading="Tastenmarktplatz" [leave]="leave">
      <frontend-panel-marketplace />
    </frontend-admin-screen>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PanelMarketplacePageComponent {
  protected readonly leave = wayBackToBoard();
}
