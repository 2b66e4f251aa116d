/** What a page uses sound for: only Safari asks, and TypeScript doesn't know it yet. */
type SoundUse = 'auto' | 'playback' | 'play-and-record';

/** Asked for on use: this file is also read where there is no browser. */
const findAudioSession = () => (navigator as Navigator & { audioSession?: { type: SoundUse } }).audioSession;

/** iPads and iPhones that are set to silent would hush tiles, too, and with them whoever speaks through a board. */
export function playThoughSilenced(): void {
  const audioSession = findAudioSession();
  // Whoever listens, such as the voice control, would lose the microphone.
  if (audioSession?.type === 'auto') audioSession.type = 'playback';
}

/** To be called before a microphone is opened: Safari refuses it to pages that only play. */
export function announceMicrophone(): void {
  const audioSession = findAudioSession();
  if (audioSession) audioSession.type = 'play-and-record';
}
