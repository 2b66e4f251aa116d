import { type Observable, firstValueFrom } from 'rxjs';
import type { Panel } from '../../model/board/panel';

/**
 * Where a link to a panel leads in the end: panels that are links themselves are passed. Fails for links that lead round
 * in a ring or back to the panel that is to be linked.
 */
export async function findLinkTarget(panelId: number, linkedId: number, getById: (id: number) => Observable<Panel>): Promise<Panel> {
  const passed = new Set([panelId]);
  let next: number | undefined = linkedId;
  for (;;) {
    if (passed.has(next)) throw new Error(`The links behind panel ${linkedId} lead back to panel ${next}`);
    passed.add(next);
    const panel: Panel = await firstValueFrom(getById(next));
    if (!panel.linkedPanelId) return panel;
    next = panel.linkedPanelId;
  }
}
