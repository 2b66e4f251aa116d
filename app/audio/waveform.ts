/*
 * Gives waveforms one look, with the wave colour taken from the element's CSS.
 */
import type { WaveSurferOptions } from 'wavesurfer.js';

/** How sounds are drawn here. */
export function waveformLook(element: HTMLElement): Omit<WaveSurferOptions, 'container'> {
  // Only hex notation is accepted; a value such as "rgb(0, 0, 255)" gives way to the fixed colour.
  const blue = getComputedStyle(element).getPropertyValue('--dadez-blue').trim();
  return {
    waveColor: blue.startsWith('#') ? blue : '#0f70b7',
    cursorColor: '#000000',
    cursorWidth: 2,
    barWidth: 2,
    barGap: 1,
    barRadius: 1,
  };
}
