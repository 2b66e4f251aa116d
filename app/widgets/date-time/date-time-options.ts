import { FontFamilies } from '../../model/options/font-families';
import type { DateTimeTypeSettings } from '../../model/widgets/date-time-settings';

/** Stands for a spoken text that nobody has written yet. */
export const UNWRITTEN = '?';

/** Whether a widget with this text for its speech has anything to say. */
export function canSpeak(transcriptionTemplate: string): boolean {
  return !['', UNWRITTEN].includes(transcriptionTemplate.trim());
}

/** A new record each time: callers change theirs. */
export function createDefaultDateTimeTypeSettings(): DateTimeTypeSettings {
  return {
    imageSet: 'vandrelta.metacom',
    transcriptionTemplate: UNWRITTEN,
    daytimeHours: '666661112222344444555566',
    seasons: 'meterological',
    displaySeconds: true,
    format: 'DD.MM.YYYY - HH:mm:ss',
    color: '#000000',
    font: FontFamilies[0].value,
    scale: 1,
  };
}
