/*
 * Turns the service's colour templates and panel colours into models and back. Reading fills each
 * gap with a default, so a damaged record still gives a usable ColorConfig; writing copies plain
 * fields only.
 */
import { ColorConfig } from '../board/color-config';
import { PanelColor } from '../board/panel-color';
import { PanelColorPresets } from '../options/panel-color-presets';
import { type Incomplete, given, readEach } from './reading';
import type { ColorConfigRecord, ColorConfigRequest } from './records/color-config.record';
import type { PanelColorRecord } from './records/panel.record';

function fromPanelColorDto(record: Incomplete<PanelColorRecord>): PanelColor {
  const { blue } = PanelColorPresets;
  // toLowerCase comes after given, so presets and delivered colours end up in one spelling:
  // '#FFAA00FF' becomes '#ffaa00ff'.
  return new PanelColor(
    given(record.normal, blue.normal, 'panel colour').toLowerCase(),
    given(record.hover, blue.hover, 'panel colour under the pointer').toLowerCase(),
    given(record.down, blue.down, 'colour of a pressed panel').toLowerCase(),
  );
}

export function fromPanelColorDtos(records: Incomplete<PanelColorRecord[]> | null | undefined): PanelColor[] {
  return readEach(records, 'panel colours', fromPanelColorDto);
}

/**
 * Arguments go by position: the id, -1 if missing, becomes the config's templateId. The two
 * switches are simply off when absent.
 */
export function fromColorConfigDto(record: Incomplete<ColorConfigRecord>): ColorConfig {
  return new ColorConfig(
    fromPanelColorDtos(record.colors),
    record.secondaryEnabled ?? false,
    given(record.name, '', 'name of a colour template'),
    given(record.id, -1, 'id of a colour template'),
    record.columnColored ?? false,
  );
}

/** For creating and for changing; the template's id stands in the path. */
export function toColorConfigRequest(config: ColorConfig): ColorConfigRequest {
  return {
    name: config.name,
    colors: config.colors.map(({ normal, hover, down }) => ({ normal, hover, down })),
    secondaryEnabled: config.secondaryEnabled,
    columnColored: config.columnColored,
  };
}
