import { CAMERA_KEY } from '../../shell/photo/camera-session';

export type CaptureDevice = Pick<MediaDeviceInfo, 'deviceId' | 'label'>;

/** The machine's cameras, the one to begin with first. */
export async function listVideoCameras(): Promise<CaptureDevice[]> {
  const devices = await navigator.mediaDevices.enumerateDevices();
  const cameras = devices
    .filter(({ kind }) => kind === 'videoinput')
    .map(({ deviceId, label }, index) => ({ deviceId, label: label || `Webcam ${index + 1}` }));
  return preferredFirst(cameras, localStorage.getItem(CAMERA_KEY));
}

/** The saved device is preferred, then the system's own choice, then the first. */
export function preferredFirst<Device extends Pick<CaptureDevice, 'deviceId'>>(
  devices: readonly Device[],
  savedId: string | null,
): Device[] {
  const preferred = devices.find(({ deviceId }) => deviceId === savedId) ?? devices.find(({ deviceId }) => deviceId === 'default');
  return preferred ? [preferred, ...devices.filter((device) => device !== preferred)] : [...devices];
}

/** Why there is no picture: people have refused it, nothing is connected, or another program has the camera. */
export type Hindrance = 'refused' | 'missing' | 'taken';

export function hindranceOf(error: unknown): Hindrance {
  const name = error instanceof DOMException ? error.name : '';
  if (name === 'NotFoundError' || name === 'OverconstrainedError') return 'missing';
  return name === 'NotReadableError' || name === 'AbortError' ? 'taken' : 'refused';
}
