export class VoiceOutput {
  constructor(
    readonly ttsVoiceName: string,
    readonly ttsVoiceSpeed: number,
    /** Speak row, column and the like, too. */
    readonly readAdditionalInfo: boolean,
  ) {}
}

export class VoiceControl {
  constructor(readonly enabled: boolean) {}
}

export class GestureControl {
  constructor(readonly enabled: boolean) {}
}

/** Steering by switches and scanning. */
export class AccessibleNavigation {
  constructor(
    readonly enabled: boolean,
    /** The wheelchair mode can be chosen. */
    readonly wheelchairModeVisible: boolean,
  ) {}
}

/** The accessibility functions of a user or terminal. */
export class AccessibilityConfig {
  constructor(
    readonly id: number,
    readonly isAvailable: boolean,
    /** On as soon as the configuration has loaded. */
    readonly isAutoActivate: boolean,
    /** Spoken word that switches voice control on. */
    readonly activationWord: string,
    /** Seconds without input until the functions switch off; 0: never. */
    readonly disableTimeOut: number,
    readonly voiceOutput: VoiceOutput,
    readonly voiceControl: VoiceControl,
    readonly gestureControl: GestureControl,
    readonly accessibleNavigation: AccessibleNavigation,
  ) {}
}
