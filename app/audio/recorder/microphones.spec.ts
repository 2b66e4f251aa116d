/*
 * Checks which microphone heads the list, and how recordings get their names and formats. Small
 * fakes stand in for the browser's mediaDevices and MediaRecorder, so each case decides which
 * devices and types exist.
 */
import { replaceMembers } from '../../testing/replace-members';
import { listMicrophones, rememberMicrophone } from './microphones';
import { filmFormat, recordingName, voiceFormat } from './recording-format';

it.each([
  ['saved', 'b', ['b', 'a', 'default']],
  ['default, as the saved one is gone', 'unplugged', ['default', 'a', 'b']],
])('begins with the microphone that is %s', async (_, saved, order) => {
  // Neither of the expected ones stands first here, so the order must come from the sorting.
  const ids = ['a', 'default', 'b'];
  const devices = [{ kind: 'videoinput' }, ...ids.map((deviceId) => ({ kind: 'audioinput', deviceId, label: '' }))];
  replaceMembers(navigator, { mediaDevices: { enumerateDevices: async () => devices } });
  rememberMicrophone(saved);
  const microphones = await listMicrophones();
  expect(microphones.map(({ deviceId }) => deviceId)).toEqual(order);
  // It is number 1 even where it ends up second: numbers are given after the camera is left out
  // and before the preferred one moves to the front.
  expect(microphones.find(({ deviceId }) => deviceId === 'a')?.label).toBe('Mikrofon 1');
});

describe('a recording', () => {
  // Compares whole strings: "video/webm" doesn't stand for the one with codecs.
  const record = (...types: string[]) => vi.stubGlobal('MediaRecorder', { isTypeSupported: (type: string) => types.includes(type) });

  it.each([
    ['', 'Aufnahme.webm'],
    ['Gruß', 'Gruß.webm'],
    ['Gruß.mp3', 'Gruß.mp3'],
    ['Gruß vom 3.Juli', 'Gruß vom 3.Juli.webm'],
  ])('is named %j', (typed, name) => {
    record('audio/webm', 'audio/mp4');
    expect(recordingName(typed, voiceFormat())).toBe(name);
  });

  it.each([
    ['older iPads', ['audio/mp4', 'video/mp4'], 'Aufnahme.m4a', 'video/mp4'],
    ['Firefox', ['audio/webm', 'video/webm'], 'Aufnahme.webm', 'video/webm'],
    ['Chrome', ['audio/webm', 'video/webm', 'video/mp4', 'video/webm;codecs=vp9,opus'], 'Aufnahme.webm', 'video/webm;codecs=vp9,opus'],
  ])('has a format that %s can record', (_, types, name, recorded) => {
    record(...types);
    expect([recordingName('', voiceFormat()), filmFormat().recorded]).toEqual([name, recorded]);
  });
});
