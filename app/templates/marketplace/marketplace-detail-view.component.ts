/*
 * Shows one offered panel and passes on what people want done with it; the import and the download
 * are left to the parent. `panelToShow` says whether there is a panel to show, while the picture,
 * the category names and the further actions are derived from `panel`, which outlives it.
 */
import { ChangeDetectionStrategy, Component, computed, input, linkedSignal, model, output } from '@angular/core';
import type { MenuItem } from 'primeng/api';
import { Chip } from 'primeng/chip';
import { SplitButton } from 'primeng/splitbutton';
import type { MarketplaceCategory } from '../../model/marketplace/marketplace-category';
import type { MarketplaceTemplate } from '../../model/marketplace/marketplace-template';
import { DialogComponent } from '../../shell/dialog/dialog.component';
import { SecureSrcDirective } from '../../shell/pictures/secure-src.directive';

/** A panel that is offered, with all that is known of it. */
@Component({
  selector: 'frontend-panel-marketplace-detail-view',
  imports: [Chip, DialogComponent, SecureSrcDirective, SplitButton],
  templateUrl: './marketplace-detail-view.component.html',
  styleUrl: './marketplace-detail-view.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MarketplaceDetailViewComponent {
  readonly panelToShow = model<MarketplaceTemplate>();
  readonly categoryMap = input.required<ReadonlyMap<number, MarketplaceCategory>>();
  readonly isImporting = input(false);
  readonly importPanel = output<MarketplaceTemplate>();
  readonly downloadPanelKsp = output<MarketplaceTemplate>();

  /** Stays in the window while that is on its way out. */
  protected readonly panel = linkedSignal<MarketplaceTemplate | undefined, MarketplaceTemplate | undefined>({
    source: this.panelToShow,
    // After panel A, undefined leaves A here until B comes. It is undefined only before the first
    // panel.
    computation: (panel, previous) => panel ?? previous?.value,
  });
  /**
   * Can be set to another picture, and returns to the first one when `panel` changes. Without
   * preview pictures it is undefined.
   */
  protected readonly picture = linkedSignal(() => this.panel()?.previewPictureIds[0]);
  /**
   * An id that the map doesn't know gets a substitute name, and the right one as soon as a map
   * arrives that has it.
   */
  protected readonly categories = computed(() =>
    (this.panel()?.categoryIds ?? []).map((id) => ({ id, name: this.categoryMap().get(id)?.name ?? 'Unbekannt' })),
  );
  protected readonly moreActions = computed<MenuItem[]>(() => {
    const panel = this.panel();
    return panel
      ? [{ label: 'Als .KSP herunterladen', icon: 'custom-icon-file-download', command: () => this.downloadPanelKsp.emit(panel) }]
      : [];
  });
}
