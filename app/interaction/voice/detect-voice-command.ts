import { normalise } from './spoken-text';
import { VoiceCommand } from './voice-command';

/** The words that select a command, also inside of longer words. The first command in this order wins. */
const commandWords: readonly (readonly [VoiceCommand, RegExp])[] = [
  // Tiles are called "Hauptspeisen" and "Vorlesen", too.
  [VoiceCommand.Open, /^(?!.*(start|haupt)(seite|ebene|menü)).*öffne/],
  [VoiceCommand.Stop, /stop|breche|beende/],
  [VoiceCommand.ReadAll, /(lese|liege|liehe|liese).*vor|vor.*(lese|liege|liehe|liese)/],
  [VoiceCommand.Homepage, /start|haupt/],
  [VoiceCommand.MoveBack, /zurück|vorher/],
  [VoiceCommand.NextPage, /weiter|nächste/],
  [VoiceCommand.VolumeUp, /laute/],
  [VoiceCommand.VolumeDown, /leise/],
  [VoiceCommand.VolumeByNumber, /lautstärke/],
  [VoiceCommand.VideoStart, /spiele|fort/],
  [VoiceCommand.VideoPause, /paus|brechen|ende/],
];

interface Listening {
  /** An utterance that begins with it is addressed to the application. */
  activationWord: string;
  /** The accessibility features are active. */
  isActive: boolean;
}

/** What a recognised German text asks for. */
export function detectVoiceCommand(recognizedText: string, { activationWord, isActive }: Listening): VoiceCommand {
  const text = normalise(recognizedText);
  const isAddressed = `${text} `.startsWith(`${normalise(activationWord)} `);
  const commands = isAddressed && isActive ? commandWords.filter(([, words]) => words.test(text)) : [];
  const hasVolume = extractFirstNumberInRange(text) !== undefined;
  const command = commands.find(([each]) => each !== VoiceCommand.VolumeByNumber || hasVolume);
  // Ahead of the answers: "öffne Joghurt" holds a "jo", and no question waits while commands are listened to.
  if (command) return command[0];

  if (/hallo|servus|moin/.test(text) && text.includes('bin')) return VoiceCommand.Hello;
  if (/ja|jo|yo/.test(text)) return VoiceCommand.Yes;
  if (/nein|nö/.test(text)) return VoiceCommand.No;
  if (!isActive) return VoiceCommand.ServiceIsDisabled;
  return isAddressed ? VoiceCommand.Unknown : VoiceCommand.ActivationWordNotProvided;
}

/** The first number of the text, if it is a volume: 0 to 10. */
export function extractFirstNumberInRange(text: string): number | undefined {
  const digits = /\d+/.exec(text)?.[0];
  return digits !== undefined && Number(digits) <= 10 ? Number(digits) : undefined;
}
