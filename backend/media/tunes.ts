import { Refusal } from '../store/refusal';
import { toMp3 } from './speech';

const sampleRate = 22_050;
/** Minutes. Tunes come with the panels of others, too, and a long one would keep everybody waiting. */
const longestTune = 2;
const steps: Record<string, number> = { c: -9, d: -7, e: -5, f: -4, g: -2, a: 0, b: 2 };

/** A tune in one voice, as MP3. @param notes such as "c4 e4-2": a letter, the octave and, unless it is one, the beats */
export async function playTune(notes: string, beatsPerMinute = 120): Promise<Buffer> {
  const beat = (60 / beatsPerMinute) * sampleRate;
  const tones = notes.split(' ').map((note) => {
    const [, letter = 'a', octave = '4', beats = '1'] = /^([a-g])(\d)(?:-([\d.]+))?$/.exec(note) ?? [];
    return { pitch: 440 * 2 ** ((steps[letter] ?? 0) / 12 + Number(octave) - 4), beats: Number(beats) };
  });
  const length = tones.reduce((sum, { beats }) => sum + beats, 0);
  if (!(length <= longestTune * beatsPerMinute)) throw new Refusal(413, 'Die Melodie ist zu lang.');
  const samples = tones.flatMap(({ pitch, beats }) =>
    Array.from({ length: Math.round(beat * beats) }, (_, index) => {
      const seconds = index / sampleRate;
      const wave = Math.sin(2 * Math.PI * pitch * seconds) + 0.3 * Math.sin(4 * Math.PI * pitch * seconds);
      return 7000 * wave * Math.min(1, seconds * 200) * Math.exp(-3 * seconds);
    }),
  );
  return toMp3(Int16Array.from(samples), sampleRate);
}
