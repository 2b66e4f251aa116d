import type { Panel } from '../model/board/panel';
import { fromPanelDto } from '../model/mappers/panel.mapper';
import type { PanelSettings } from '../model/board/panel-settings';

/** A panel with number 7 that leads nowhere, but for what is given. */
export function aPanel({ settings, ...fields }: Partial<Omit<Panel, 'settings'>> & { settings?: Partial<PanelSettings> } = {}): Panel {
  const record = { id: 7, row: 0, column: 0, parentGridId: 1, name: 'Haus', panelContentDescriptors: [], attachments: [], settings: {} };
  const panel = fromPanelDto(record, '', '', '', '', undefined);
  return Object.assign(panel, { settings: { ...panel.settings, ...settings } }, fields);
}
