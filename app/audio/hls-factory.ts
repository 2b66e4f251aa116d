import Hls, { ErrorDetails, Events } from 'hls.js';

/** Makes players of streamed videos. To be imported on first use only: the player is large. */
export class HlsFactory {
  /** @param getToken the access token for a request to this address, nothing for foreign ones */
  static create(getToken: (url: string) => string | undefined): Hls {
    return new Hls({
      // Terminals play for weeks; what has been seen needn't stay.
      backBufferLength: 30,
      xhrSetup: (request, url) => {
        const token = getToken(url);
        if (!token) return;
        request.open('GET', url);
        request.setRequestHeader('Authorization', `Bearer ${token}`);
      },
    });
  }

  /**
   * Shows the stream in the element, which also hears of the player's failures, as of its own.
   *
   * @param loadFile gives what else may lie at the address: a video that the service couldn't make a stream of
   */
  static connect(player: Hls, element: HTMLVideoElement, manifestUrl: string, loadFile: () => Promise<Blob>): void {
    const fail = (reason: unknown) => {
      console.error(`The video ${manifestUrl} can't be played:`, reason);
      element.dispatchEvent(new Event('error'));
    };
    let isGone = false;
    player.once(Events.DESTROYING, () => (isGone = true));
    const showFile = async () => {
      const file = await loadFile();
      if (isGone) return;
      if (!file.type.startsWith('video/')) return fail('It is no video');
      const address = URL.createObjectURL(file);
      player.once(Events.DESTROYING, () => URL.revokeObjectURL(address));
      player.detachMedia();
      element.src = address;
    };
    player.on(Events.ERROR, (_event, { fatal, details }) => {
      if (!fatal) return;
      if (details === ErrorDetails.MANIFEST_PARSING_ERROR) showFile().catch(fail);
      else fail(details);
    });
    player.loadSource(manifestUrl);
    player.attachMedia(element);
  }
}
