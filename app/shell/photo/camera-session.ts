import { announceMicrophone } from '../../core/media/sound/audio-session';

/** Under which this machine's browser keeps the id of the camera that was chosen last. */
export const CAMERA_KEY = 'savedCam';

/** The camera streams of one opened dialog. Ending it also stops streams that arrive later. */
export class CameraSession {
  private readonly streams = new Set<MediaStream>();
  private isEnded = false;

  /** Any camera when no device id is given. Fails when people refuse or there is no such camera. */
  async open(deviceId?: string, audio: boolean | MediaTrackConstraints = false): Promise<MediaStream> {
    const video = deviceId === undefined || { deviceId: { exact: deviceId } };
    if (audio) announceMicrophone();
    const stream = await navigator.mediaDevices.getUserMedia({ video, audio });
    this.streams.add(stream);
    if (this.isEnded) this.stop(stream);
    return stream;
  }

  stop(stream: MediaStream): void {
    for (const track of stream.getTracks()) track.stop();
    this.streams.delete(stream);
  }

  end(): void {
    this.isEnded = true;
    for (const stream of this.streams) this.stop(stream);
  }
}

/** All cameras; the saved one, or else the first, stands in front. */
export async function listCameras(savedDeviceId: string | null): Promise<MediaDeviceInfo[]> {
  const devices = await navigator.mediaDevices.enumerateDevices();
  const cameras = devices.filter(({ kind }) => kind === 'videoinput');
  const isSaved = ({ deviceId }: MediaDeviceInfo) => deviceId === savedDeviceId;
  return [...cameras.filter(isSaved), ...cameras.filter((camera) => !isSaved(camera))];
}
