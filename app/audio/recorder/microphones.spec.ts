import { replaceMembers } from '../../testing/replace-members';
import { listMicrophones, recordingName, rememberMicrophone } from './microphones';

it.each([
  ['saved', 'b', ['b', 'a', 'default']],
  ['default, as the saved one is gone', 'unplugged', ['default', 'a', 'b']],
])('begins with the microphone that is %s', async (_, saved, order) => {
  const ids = ['a', 'default', 'b'];
  const devices = [{ kind: 'videoinput' }, ...ids.map((deviceId) => ({ kind: 'audioinput', deviceId, label: '' }))];
  replaceMembers(navigator, { mediaDevices: { enumerateDevices: async () => devices } });
  rememberMicrophone(saved);
  const microphones = await listMicrophones();
  expect(microphones.map(({ deviceId }) => deviceId)).toEqual(order);
  expect(microphones.find(({ deviceId }) => deviceId === 'a')?.label).toBe('Mikrofon 1');
});

it.each([
  ['', 'Aufnahme.webm'],
  ['Gruß', 'Gruß.webm'],
  ['Gruß.ton', 'Gruß.ton'],
])('names a recording: %j', (typed, name) => {
  expect(recordingName(typed)).toBe(name);
});
