/** What somebody has said, as far as the application understands it. */
export enum VoiceCommand {
  Hello = 0,
  Yes = 1,
  No = 2,
  Stop = 3,
  ReadAll = 4,
  Homepage = 5,
  MoveBack = 6,
  Open = 7,
  NextPage = 8,
  PreviousPage = 9,
  VolumeUp = 10,
  VolumeDown = 11,
  VolumeByNumber = 12,
  VideoStart = 13,
  VideoPause = 14,
  /** A command without the word that makes the application listen. */
  ActivationWordNotProvided = 15,
  /** The application was addressed, but doesn't know what to do. */
  Unknown = 16,
  /** Something was said while nobody is listened to. */
  ServiceIsDisabled = 17,
}

export interface VoiceCommandResult {
  detectedCommand: VoiceCommand;
  /** As it was recognised. */
  recognizedText: string;
}
