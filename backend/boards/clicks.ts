import type { ClickStatisticsRecord } from '../../app/model/mappers/records/panel.record';
import type { StoredPanel } from './boards';
import type { Store } from '../store/store';

/** How often a panel was touched within one hour. */
export interface StoredClicks {
  /** Panel and hour. */
  id: string;
  panelId: number;
  /** Start of the hour, as date text. */
  hour: string;
  count: number;
}

/** As those who use the system read it on their clocks, written like universal time. */
type WallClock = Date;
type IsWanted = (hour: WallClock) => boolean;
const always: IsWanted = () => true;

const berlin = new Intl.DateTimeFormat('sv-SE', { timeZone: 'Europe/Berlin', dateStyle: 'short', timeStyle: 'medium' });
/** Most clicks share their hour with many others. */
const wallClocks = new Map<string, number>();

function wallClockOf(hour: string): WallClock {
  let time = wallClocks.get(hour);
  if (time === undefined) wallClocks.set(hour, (time = Date.parse(`${berlin.format(new Date(hour)).replace(' ', 'T')}Z`)));
  return new Date(time);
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

  /** The hours in which a panel was touched. */
  hours(panelId: number, isWanted: IsWanted = always): { hour: WallClock; count: number }[] {
    return this.clicks
      .where('panelId', panelId)
      .map(({ hour, count }) => ({ hour: wallClockOf(hour), count }))
      .filter(({ hour }) => isWanted(hour));
  }

  remove(panelId: number, isWanted: IsWanted): void {
    for (const { id, hour } of this.clicks.where('panelId', panelId)) if (isWanted(wallClockOf(hour))) this.clicks.remove(id);
  }

  /** A touch on a panel that links to this one counts here, too. */
  of(panelId: number, isWanted: IsWanted = always): ClickStatisticsRecord {
    const clickCountSelf = this.count(panelId, isWanted);
    const clickCountViaLinkOverview: Record<string, number> = {};
    let clickCountTotal = clickCountSelf;
    for (const { id, name } of this.panels.where('linkedPanelId', panelId)) {
      const clicks = this.count(id, isWanted);
      if (clicks) clickCountViaLinkOverview[name] = (clickCountViaLinkOverview[name] ?? 0) + clicks;
      clickCountTotal += clicks;
    }
    return { clickCountSelf, clickCountTotal, clickCountViaLinkOverview };
  }

  private count(panelId: number, isWanted: IsWanted): number {
    return this.hours(panelId, isWanted).reduce((sum, { count }) => sum + count, 0);
  }
}
