/**
 * Describes the accessibility settings as they travel: the request carries the settings alone, and
 * the record read back extends it with the id.
 */
export interface AccessibilityConfigRequest {
  isAvailable: boolean;
  isAutoActivate: boolean;
  activationWord: string;
  /** Seconds. */
  disableTimeOut: number;
  voiceOutput: { ttsVoiceName: string; ttsVoiceSpeed: number; readAdditionalInfo: boolean };
  voiceControl: { enabled: boolean };
  gestureControl: { enabled: boolean };
  accessibleNavigation: { enabled: boolean; wheelchairModeVisible: boolean };
}

export interface AccessibilityConfigRecord extends AccessibilityConfigRequest {
  id: number;
}
