import type { ClickRecord } from './terminal-records';

/** Each panel once, and without the links to panels that are listed themselves. */
export function withoutLinkedPanels(records: ClickRecord[]): ClickRecord[] {
  const lastById = new Map(records.map((record) => [record.id, record]));
  return records.filter((record) => lastById.get(record.id) === record && !(record.linkedPanelId && lastById.has(record.linkedPanelId)));
}
