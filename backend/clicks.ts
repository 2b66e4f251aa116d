import type { ClickStatisticsRecord } from '../app/model/mappers/records/panel.record';
import type { StoredPanel } from './boards';
import type { Store } from './store';

/** How often a panel was touched within one hour. */
export interface StoredClicks {
  /** Panel and hour. */
  id: string;
  panelId: number;
  /** Start of the hour, as date text. */
  hour: string;
  count: number;
}

/** The touches of those for whom the boards are made. */
export class Clicks {
  private readonly clicks;
  private readonly panels;

  constructor(store: Store) {
    this.clicks = store.records<StoredClicks>('clicks');
    this.panels = store.records<StoredPanel>('panels');
  }

  add(panelId: number): void {
    const hour = `${new Date().toISOString().slice(0, 13)}:00:00Z`;
    const id = `${panelId} ${hour}`;
    this.clicks.put({ id, panelId, hour, count: (this.clicks.get(id)?.count ?? 0) + 1 });
  }

  /** A touch on a panel that links to this one counts here, too. */
  of(panelId: number): ClickStatisticsRecord {
    const clickCountSelf = this.count(panelId);
    const clickCountViaLinkOverview: Record<string, number> = {};
    let clickCountTotal = clickCountSelf;
    for (const { id, name } of this.panels.where('linkedPanelId', panelId)) {
      const clicks = this.count(id);
      if (clicks) clickCountViaLinkOverview[name] = (clickCountViaLinkOverview[name] ?? 0) + clicks;
      clickCountTotal += clicks;
    }
    return { clickCountSelf, clickCountTotal, clickCountViaLinkOverview };
  }

  private count(panelId: number): number {
    return this.clicks.where('panelId', panelId).reduce((sum, { count }) => sum + count, 0);
  }
}
