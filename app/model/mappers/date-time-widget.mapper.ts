/*
 * Translates the settings of a date and time widget, whose type and seasons travel as numbers and
 * are names in the model.
 */
import { type DateTimeSettings, SeasonModes, WidgetTypeConstants } from '../widgets/date-time-settings';
import type { DateTimeWidgetRecord } from './records/widget.record';

export function dateTimeWidgetFromResponse(record: DateTimeWidgetRecord): DateTimeSettings {
  // A number outside the list shows the default name and is kept beside it, so saving doesn't
  // change it: an unknown type 99 reads as 'clockAnalog' with unknownType 99 and is sent as 99.
  return {
    common: {
      timezone: record.timezone,
      type: WidgetTypeConstants[record.type] ?? 'clockAnalog',
      unknownType: record.type in WidgetTypeConstants ? undefined : record.type,
    },
    typeSettings: {
      color: record.color,
      font: record.font,
      format: record.format,
      daytimeHours: record.daytimeHours,
      displaySeconds: record.displaySeconds,
      imageSet: record.imageSet,
      transcriptionTemplate: record.transcriptionTemplate,
      seasons: SeasonModes[record.seasons] ?? 'meterological',
      unknownSeasons: record.seasons in SeasonModes ? undefined : record.seasons,
      scale: record.scale,
    },
  };
}

export function dateTimeWidgetToRequest({ common, typeSettings }: DateTimeSettings): DateTimeWidgetRecord {
  // The kept number wins over the name, so choosing another type or season has to clear it.
  return {
    timezone: common.timezone,
    type: common.unknownType ?? WidgetTypeConstants.indexOf(common.type),
    color: typeSettings.color,
    daytimeHours: typeSettings.daytimeHours,
    displaySeconds: typeSettings.displaySeconds,
    font: typeSettings.font,
    format: typeSettings.format,
    imageSet: typeSettings.imageSet,
    seasons: typeSettings.unknownSeasons ?? SeasonModes.indexOf(typeSettings.seasons),
    transcriptionTemplate: typeSettings.transcriptionTemplate,
    scale: typeSettings.scale,
  };
}
