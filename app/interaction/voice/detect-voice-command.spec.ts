import { detectVoiceCommand, extractFirstNumberInRange } from './detect-voice-command';
import { VoiceCommand } from './voice-command';

const { Hello, Yes, No, Stop, ReadAll, Homepage, MoveBack, Open, NextPage, VolumeUp, VolumeDown, VolumeByNumber } = VoiceCommand;
const { VideoStart, VideoPause, ActivationWordNotProvided, Unknown, ServiceIsDisabled } = VoiceCommand;

it.each([
  ['Robo, lese alles vor!', ReadAll],
  ['Robo, lies alles vor!', Unknown],
  ['robo vorlesen', ReadAll],
  ['Robo abbrechen.', Stop],
  ['robo beende das', Stop],
  ['robo zur Startseite', Homepage],
  ['robo öffne Essen', Open],
  ['robo öffne Joghurt', Open],
  ['robo öffne Hauptspeisen', Open],
  ['robo öffne Vorlesen', Open],
  ['robo öffne die Startseite', Homepage],
  ['robo zurück', MoveBack],
  ['robo weiter', NextPage],
  ['robo lauter', VolumeUp],
  ['robo leiser', VolumeDown],
  ['robo Lautstärke 7', VolumeByNumber],
  ['robo Lautstärke 12', Unknown],
  ['robo spiele das Video', VideoStart],
  ['robo Pause', VideoPause],
  ['robo Jacke', Yes],
  ['Ja.', Yes],
  ['Nein!', No],
  ['Hallo, ich bin Anna', Hello],
  ['lese vor', ActivationWordNotProvided],
  ['ich sage robo lese vor', ActivationWordNotProvided],
  ['Roboter kommen vorher', ActivationWordNotProvided],
])('understands "%s" while the features are active', (text, command) => {
  expect(VoiceCommand[detectVoiceCommand(text, { activationWord: 'Robo', isActive: true })]).toBe(VoiceCommand[command]);
});

it.each([
  ['robo lese vor', ServiceIsDisabled],
  ['Moin, ich bin Jan', Hello],
  ['ja bitte', Yes],
  ['nö', No],
])('understands "%s" while they are not', (text, command) => {
  expect(VoiceCommand[detectVoiceCommand(text, { activationWord: 'Robo', isActive: false })]).toBe(VoiceCommand[command]);
});

it.each([
  ['auf 0', 0],
  ['10 oder 3', 10],
  ['11 oder 3', undefined],
  ['sieben', undefined],
])('finds the volume in "%s"', (text, volume) => {
  expect(extractFirstNumberInRange(text)).toBe(volume);
});
