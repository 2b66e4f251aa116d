import { createDisplayTimeData, shouldBeDisplayed, willNeverBeDisplayedAgain } from '../../app/core/boards/display-time-rules';
import type { ContentDescriptorRecord } from '../../app/model/mappers/records/content-descriptor.record';
import { atTimeOf, localDayOf } from '../calendars/recurrence';
import type { Store } from '../store/store';
import type { StoredPages, StoredPanel } from './boards';

/** A page with its number among all that are stored, counted from 1. */
export interface NumberedPage {
  number: number;
  page: ContentDescriptorRecord;
}

/** Which pages people get to see: what isn't shown today can't be asked of anybody. */
export class ShownPages {
  private readonly pages;
  private readonly panels;

  constructor(store: Store) {
    this.pages = store.records<StoredPages>('pages');
    this.panels = store.records<StoredPanel>('panels');
  }

  today(panelId: number): NumberedPage[] {
    const day = today();
    return this.all(panelId)
      .map((page, index) => ({ number: index + 1, page }))
      .filter(({ page }) => shouldBeDisplayed(createDisplayTimeData(page.displayTime), day));
  }

  /** Those whose last day hasn't passed. */
  ahead(panelId: number): ContentDescriptorRecord[] {
    return this.all(panelId).filter(({ displayTime }) => !willNeverBeDisplayedAgain(displayTime, today()));
  }

  /** Of the pages of today, chance shows one. */
  isOneByChance(panelId: number): boolean {
    const settings = this.panels.get(panelId)?.settings;
    return !!settings?.randomPageOrder && settings.showSingleRandomPage;
  }

  /** The last day of each page has passed. */
  areOver(panelId: number): boolean {
    return this.all(panelId).length > 0 && this.ahead(panelId).length === 0;
  }

  private all(panelId: number): ContentDescriptorRecord[] {
    return this.pages.get(panelId)?.pages ?? [];
  }
}

/** As a local date at 00:00, which is how display times are read. */
function today(): Date {
  return new Date(atTimeOf(localDayOf(new Date().toISOString()), ''));
}
