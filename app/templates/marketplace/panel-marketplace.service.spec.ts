/*
 * Checks how PanelMarketplaceService builds its requests and reshapes what comes back, with
 * fakeServices standing in for the server. The first two cases catch the request to the panel list
 * and look at its query or answer it by hand. The third needs no request, since flattening works
 * on a tree already in memory.
 */
import { TestBed } from '@angular/core/testing';
import type { MarketplaceCategory } from '../../model/marketplace/marketplace-category';
import { fakeServices } from '../../testing/core-service';
import { PanelMarketplaceService } from './panel-marketplace.service';

describe('PanelMarketplaceService', () => {
  it('asks for what is looked for, once there is room to show it', () => {
    const services = fakeServices();
    const marketplace = TestBed.inject(PanelMarketplaceService);
    // A page size of 0 gives an empty list at once and sends nothing, so the one request expected
    // below belongs to the size of 10.
    marketplace.getPanels(7, '', true, 2, 0).subscribe((panels) => expect(panels).toEqual([]));
    marketplace.getPanels(7, '', true, 2, 10).subscribe();
    const { request } = services.expectOne(({ url }) => url === 'http://core/panel-marketplace/panels');
    expect(request.params.toString()).toBe(
      'categoryId=7&includePanelsFromSubCategories=true&searchQuery=&onlyWithAccess=true&page=2&pageSize=10',
    );
  });

  it('offers panels of which something is missing', () => {
    const services = fakeServices();
    const found: unknown[] = [];
    TestBed.inject(PanelMarketplaceService)
      .getPanels()
      .subscribe((panels) => found.push(...panels));
    services
      .expectOne(({ url }) => url === 'http://core/panel-marketplace/panels')
      .flush([{ id: 1, name: 'Wetter', previewPictureIds: null, tags: null, categoryIds: null }]);
    expect(found).toEqual([{ id: 1, name: 'Wetter', previewPictureIds: [], tags: [], categoryIds: [] }]);
  });

  it('finds each category in its tree', () => {
    fakeServices();
    const category = (name: string, ...categories: MarketplaceCategory[]): MarketplaceCategory => ({ id: 0, name, categories });
    const roots = [category('A', category('A1'), category('A2')), category('B')];
    const names = TestBed.inject(PanelMarketplaceService)
      .flattenCategories(roots)
      .map(({ name }) => name);
    // B has no children, so A follows directly, and then A1 and A2 in their own order.
    expect(names).toEqual(['B', 'A', 'A1', 'A2']);
  });
});
