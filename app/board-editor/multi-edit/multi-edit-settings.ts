/*
 * Builds the starting state of the multi-edit dialog as two parallel records: values to write, and
 * switches that decide which of them are written. A value with its switch off is only shown. Both
 * builders return fresh objects on each call, so a holder can tell by identity whether a part was
 * replaced.
 */
import type { BulkTextStyle, BulkTextSwitches, BulkVoice, BulkVoiceSwitches } from '../../core/boards/bulk-changes';
import type { BulkSettings, BulkSettingsSwitches } from '../../core/boards/selected-panels.service';
import type { DefaultFontStyle } from '../../core/resources/system-variables/system-variables.service';
import { defaultTtsVoice } from '../../model/options/defaults';

/** What the chosen panels are to have. */
export interface MultiEditSettings {
  style: BulkTextStyle;
  audio: BulkVoice;
  panelSettings: BulkSettings;
}

/** Which of it is written at all. */
export interface MultiEditSwitches {
  style: BulkTextSwitches;
  audio: BulkVoiceSwitches;
  panelSettings: BulkSettingsSwitches;
}

export function defaultSettings(): MultiEditSettings {
  return {
    style: {
      bold: false,
      italic: false,
      underline: false,
      position: 'Bottom',
      color: '#000000',
      fontFamily: 'Arial, sans-serif',
      scale: 1,
    },
    audio: { voice: localStorage.getItem('ttsVoice') || defaultTtsVoice, speed: 1 },
    panelSettings: { logActivity: false, showEachResultImmediately: false, enableZooming: false },
  };
}

/** The system's own text style, as far as it has one. */
export function withFontStyle(style: BulkTextStyle, { color, family, scale }: DefaultFontStyle): BulkTextStyle {
  // An empty or zero value counts as not set: with scale 0 and color '' the style keeps its 1 and
  // '#000000'.
  return { ...style, color: color || style.color, fontFamily: family || style.fontFamily, scale: scale || style.scale };
}

export function nothingSwitchedOn(): MultiEditSwitches {
  // Keys don't match the settings throughout: logActivity is switched by logUserActivity.
  return {
    style: { style: false, position: false, color: false, font: false, size: false },
    audio: { voice: false, speed: false },
    panelSettings: { logUserActivity: false, showEachResultImmediately: false, enableZooming: false },
  };
}
