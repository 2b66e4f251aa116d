import { ChangeDetectionStrategy, Component } from '@angular/core';
import { AdminScreenComponent } from '../../shell/admin/screen/admin-screen.component';
import { wayBackToBoard } from '../../shell/admin/screen/way-back-to-board';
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
