/*
 * Turns the service's record of accessibility settings into the model's config object, and that
 * object back into the request that stores it. Reading fills every gap, so the way back can copy
 * field by field without checking for missing parts.
 */
import { defaultTtsVoice } from '../options/defaults';
import { AccessibilityConfig, AccessibleNavigation, GestureControl, VoiceControl, VoiceOutput } from '../users/accessibility-config';
import { type Incomplete, given } from './reading';
import type { AccessibilityConfigRecord, AccessibilityConfigRequest } from './records/accessibility-config.record';

/** What an answer lacks counts as switched off. */
export function fromAccessibilityConfigDto(record: Incomplete<AccessibilityConfigRecord>): AccessibilityConfig {
  // The empty object stands in for a missing part, so that the reads below find undefined there
  // and fall back to their own defaults instead of failing.
  const voiceOutput = given(record.voiceOutput, {}, 'voice output of an accessibility configuration');
  const voiceControl = given(record.voiceControl, {}, 'voice control of an accessibility configuration');
  const gestureControl = given(record.gestureControl, {}, 'gesture control of an accessibility configuration');
  const navigation = given(record.accessibleNavigation, {}, 'navigation of an accessibility configuration');
  // The arguments go by position, and the first two flags are both booleans: swapped, they would
  // still compile. The ?? keeps a stored false, 0 or empty text. A record with nothing but
  // voiceControl.enabled = true gives id 0, voice control on, the default voice at speed 1 and the
  // other switches off.
  return new AccessibilityConfig(
    // Defaults for people and terminals that aren't stored yet have no id.
    record.id ?? 0,
    record.isAvailable ?? false,
    record.isAutoActivate ?? false,
    record.activationWord ?? '',
    record.disableTimeOut ?? 0,
    new VoiceOutput(voiceOutput.ttsVoiceName ?? defaultTtsVoice, voiceOutput.ttsVoiceSpeed ?? 1, voiceOutput.readAdditionalInfo ?? false),
    new VoiceControl(voiceControl.enabled ?? false),
    new GestureControl(gestureControl.enabled ?? false),
    new AccessibleNavigation(navigation.enabled ?? false, navigation.wheelchairModeVisible ?? false),
  );
}

/** Also the form that the settings screens edit. */
export function toAccessibilityConfigRequest(config: AccessibilityConfig): AccessibilityConfigRequest {
  const { voiceOutput, voiceControl, gestureControl, accessibleNavigation } = config;
  // The id stays behind, as the request has no field for it.
  return {
    isAvailable: config.isAvailable,
    isAutoActivate: config.isAutoActivate,
    activationWord: config.activationWord,
    disableTimeOut: config.disableTimeOut,
    voiceOutput: {
      ttsVoiceName: voiceOutput.ttsVoiceName,
      ttsVoiceSpeed: voiceOutput.ttsVoiceSpeed,
      readAdditionalInfo: voiceOutput.readAdditionalInfo,
    },
    voiceControl: { enabled: voiceControl.enabled },
    gestureControl: { enabled: gestureControl.enabled },
    accessibleNavigation: {
      enabled: accessibleNavigation.enabled,
      wheelchairModeVisible: accessibleNavigation.wheelchairModeVisible,
    },
  };
}
