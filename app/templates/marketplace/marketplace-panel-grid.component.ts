/*
 * Shows one page of panels and finds out how many would fit, while the parent does the loading. A
 * resize observer calls `measure`, which emits a new page size; the parent answers through the
 * `pageSize` input, and the next measurement is compared with that. The current page and the
 * selected panel are two-way models.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  afterNextRender,
  inject,
  input,
  model,
  output,
  viewChild,
} from '@angular/core';
import { Paginator, type PaginatorState } from 'primeng/paginator';
import { Tooltip } from 'primeng/tooltip';
import type { MarketplaceTemplate } from '../../model/marketplace/marketplace-template';
import { LoadStateComponent } from '../../shell/loading/load-state.component';
import { SecureSrcDirective } from '../../shell/pictures/secure-src.directive';
import { panelsPerPage } from './panels-per-page';

/** One page of the panels that are offered; as many as there is room for. */
@Component({
  selector: 'frontend-panel-marketplace-panel-overview-grid',
  imports: [LoadStateComponent, Paginator, SecureSrcDirective, Tooltip],
  templateUrl: './marketplace-panel-grid.component.html',
  styleUrl: './marketplace-panel-grid.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MarketplacePanelGridComponent {
  readonly panels = input.required<readonly MarketplaceTemplate[]>();
  readonly isLoading = input(false);
  readonly hasFailed = input(false);
  readonly selectedPanel = model<MarketplaceTemplate>();
  /** From 1. */
  readonly currentPage = model(1);
  readonly pageSize = input.required<number>();
  /** -1 while it isn't known. */
  readonly totalPanelCount = input.required<number>();
  readonly pageSizeChanged = output<number>();
  readonly retry = output<void>();

  private readonly box = viewChild.required<ElementRef<HTMLElement>>('box');

  constructor() {
    const observer = new ResizeObserver(() => this.measure());
    // The box exists only after the first rendering. An observer also reports once when it begins
    // to observe, so no separate first measurement is needed.
    afterNextRender(() => observer.observe(this.box().nativeElement));
    inject(DestroyRef).onDestroy(() => observer.disconnect());
  }

  protected toggle(panel: MarketplaceTemplate): void {
    // Compared by id, since a page that is loaded again may bring other objects for the same
    // panels. Choosing the selected one again clears the selection.
    this.selectedPanel.update((selected) => (selected?.id === panel.id ? undefined : panel));
  }

  protected turnTo({ page = 0 }: PaginatorState): void {
    // The paginator counts from 0, `currentPage` from 1: its page 2 is 3 here.
    this.currentPage.set(page + 1);
  }

  private measure(): void {
    // With the scroll bar: how many tiles there are must not depend on whether they need one.
    const { offsetWidth, offsetHeight } = this.box().nativeElement;
    // `parseFloat` drops the unit, so "20px" gives 20. If no number can be read, or it is 0, 16 is
    // used.
    const fontSize = parseFloat(getComputedStyle(document.documentElement).fontSize) || 16;
    const pageSize = panelsPerPage(offsetWidth, offsetHeight, fontSize);
    // A size of 0 is never reported, as the parent divides by it. A size that is already in use
    // isn't either, so resizing stays quiet until the number of tiles changes.
    if (pageSize > 0 && pageSize !== this.pageSize()) this.pageSizeChanged.emit(pageSize);
  }
}
