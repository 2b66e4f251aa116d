import type { ClickStatisticsRecord } from '../../app/model/mappers/records/panel.record';
import { type WallClock, wallClockOf } from '../calendars/wall-clock';
import type { StoredPanel } from './boards';
import type { Store } from '../store/store';

/** How often a panel was touched within one hour. */
export interface StoredClicks {
  /** Panel, hour and, where it led to one, the other panel. */
  id: string;
  panelId: number;
  /** Where the touches led then; today the panel may link to another one. */
  linkedPanelId?: number;
  /** Start of the hour, as date text. */
  hour: string;
  count: number;
}

type IsWanted = (hour: WallClock) => boolean;
const always: IsWanted = () => true;

/** The touches of those for whom the boards are made. */
export class Clicks {
  private readonly clicks;
  private readonly panels;
  private readonly deletedPanels;

  constructor(store: Store) {
    this.clicks = store.records<StoredClicks>('clicks');
    this.panels = store.records<StoredPanel>('panels');
    this.deletedPanels = store.records<StoredPanel>('deleted panels');
  }

  add(panelId: number): void {
    const hour = `${new Date().toISOString().slice(0, 13)}:00:00Z`;
    const linkedPanelId = this.panels.get(panelId)?.linkedPanelId ?? undefined;
    const id = [panelId, hour, linkedPanelId].filter(Boolean).join(' ');
    this.clicks.put({ id, panelId, linkedPanelId, hour, count: (this.clicks.get(id)?.count ?? 0) + 1 });
  }

  /** The hours in which panels were touched, or others that led to them. Each touch counts once. */
  hours(panelIds: readonly number[], isWanted: IsWanted = always): { hour: WallClock; count: number }[] {
    const known = new Set(panelIds);
    return panelIds
      .flatMap((id) => [
        ...this.clicks.where('panelId', id),
        ...this.clicks.where('linkedPanelId', id).filter(({ panelId }) => !known.has(panelId)),
      ])
      .map(({ hour, count }) => ({ hour: wallClockOf(hour), count }))
      .filter(({ hour }) => isWanted(hour));
  }

  remove(panelId: number, isWanted: IsWanted): void {
    for (const { id, hour } of this.clicks.where('panelId', panelId)) if (isWanted(wallClockOf(hour))) this.clicks.remove(id);
  }

  /**
   * Touches that led here from other panels count, too.
   * @param mayName those that are closed to whoever asks are counted without their names
   */
  of(panelId: number, isWanted: IsWanted = always, mayName: (panel: StoredPanel) => boolean = () => true): ClickStatisticsRecord {
    const clickCountSelf = this.count(panelId, isWanted);
    const clickCountViaLinkOverview: Record<string, number> = {};
    let clickCountTotal = clickCountSelf;
    for (const { panelId: linkingId, hour, count } of this.clicks.where('linkedPanelId', panelId)) {
      if (!isWanted(wallClockOf(hour))) continue;
      const linking = this.panels.get(linkingId) ?? this.deletedPanels.get(linkingId);
      const name = !linking ? 'Gelöschte Taste' : mayName(linking) ? linking.name : 'Gesperrte Taste';
      clickCountViaLinkOverview[name] = (clickCountViaLinkOverview[name] ?? 0) + count;
      clickCountTotal += count;
    }
    return { clickCountSelf, clickCountTotal, clickCountViaLinkOverview };
  }

  private count(panelId: number, isWanted: IsWanted): number {
    const wanted = this.clicks.where('panelId', panelId).filter(({ hour }) => isWanted(wallClockOf(hour)));
    return wanted.reduce((sum, { count }) => sum + count, 0);
  }
}
