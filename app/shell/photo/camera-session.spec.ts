import { replaceMembers } from '../../testing/replace-members';
import { CameraSession, listCameras } from './camera-session';
import { photoName } from './photo-name';

function stubCameras(devices: Partial<MediaDeviceInfo>[]) {
  const stopped: string[] = [];
  const getUserMedia = async ({ video }: { video: true | { deviceId: { exact: string } } }) => {
    const name = video === true ? 'any' : video.deviceId.exact;
    return { getTracks: () => [{ stop: () => stopped.push(name) }] };
  };
  replaceMembers(navigator, { mediaDevices: { getUserMedia, enumerateDevices: async () => devices } });
  return stopped;
}

it.each([
  { saved: 'c', order: ['c', 'a', 'b'] },
  { saved: 'unplugged', order: ['a', 'b', 'c'] },
  { saved: null, order: ['a', 'b', 'c'] },
])('lists the cameras, the saved one ($saved) first', async ({ saved, order }) => {
  stubCameras([
    { kind: 'audioinput', deviceId: 'microphone' },
    ...['a', 'b', 'c'].map((deviceId) => ({ kind: 'videoinput' as const, deviceId })),
  ]);
  expect((await listCameras(saved)).map(({ deviceId }) => deviceId)).toEqual(order);
});

it('leaves no camera running, not even one that answers after the end', async () => {
  const stopped = stubCameras([]);
  const session = new CameraSession();
  await session.open();
  const late = session.open('slow');
  session.end();
  await late;
  expect(stopped).toEqual(['any', 'slow']);
});

it.each([
  ['', 'Aufnahme.png'],
  ['Hund', 'Hund.png'],
  ['Hund.jpg', 'Hund.jpg'],
])('names the photo: %j', (typed, name) => {
  expect(photoName(typed)).toBe(name);
});
