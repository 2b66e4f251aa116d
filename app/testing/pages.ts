import { LayoutCell } from '../model/board/layout-cell';
import { LayoutContent } from '../model/board/layout-content';
import type { Panel } from '../model/board/panel';
import { PanelContentDescriptor } from '../model/board/panel-content-descriptor';
import type { PanelSettings } from '../model/board/panel-settings';
import { CompositionContent } from '../model/contents/composition-content';
import { aPanel as aTile } from './a-panel';

type Contents = Parameters<CompositionContent['with']>[0];

/** A page with one cell for each of these contents. */
export function aPage(contents: Contents[] = [{}], { interval, displayTime }: { interval?: number; displayTime?: string } = {}) {
  const cells = contents.map((content, index) => new LayoutCell(index, new CompositionContent(index + 1).with(content), 1, 2, 1, 2));
  const layout = new LayoutContent(1, '1fr', '1fr', cells);
  return new PanelContentDescriptor(interval, 0, displayTime, null, undefined, undefined, undefined, undefined, layout);
}

export function aPanel(
  pages: PanelContentDescriptor[],
  settings: Partial<PanelSettings> = {},
  { id = 7, navigationGridId }: { id?: number; navigationGridId?: number } = {},
): Panel {
  const hasPageContent = pages.length > 0;
  return aTile({ id, parentGridId: 3, name: 'Panel', pageContentDescriptors: pages, hasPageContent, navigationGridId, settings });
}
