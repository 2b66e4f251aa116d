/** What a page uses sound for: only Safari asks, and TypeScript doesn't know it yet. */
type SoundUse = 'auto' | 'playback' | 'play-and-record';

const { audioSession } = navigator as Navigator & { audioSession?: { type: SoundUse } };

/** iPads and iPhones that are set to silent would hush tiles, too, and with them whoever speaks through a board. */
export function playThoughSilenced(): void {
  // Whoever listens, such as the voice control, would lose the microphone.
  if (audioSession?.type === 'auto') audioSession.type = 'playback';
}

/** To be called before a microphone is opened: Safari refuses it to pages that only play. */
export function announceMicrophone(): void {
  if (audioSession) audioSession.type = 'play-and-record';
}
