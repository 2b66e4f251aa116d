/*
 * Checks BoxedAudioService without Angular: how places and texts of two boxes are joined, and
 * which boxes may be merged at all.
 */
import { createBoxedAudio } from '../../../editing/content-kinds/boxed-audio/boxed-audio-kind';
import { BoxedAudioService } from './boxed-audio.service';

it.each([
  { texts: ['Hallo', 'Welt'], merged: 'Hallo Welt' },
  { texts: ['Hallo', ' Hallo\n'], merged: 'Hallo' },
  { texts: ['Hallo', undefined], merged: 'Hallo' },
])('has one box cover two, and say $merged', ({ texts, merged }) => {
  const [target, other] = texts.map((text, index) => {
    // The second box lies further left and lower, so neither holds the whole result. Together they
    // reach from x 10 to 80 and from y 20 to 40, hence 70 by 20.
    const location = { x: 50 - 40 * index, y: 20 + 10 * index, width: 30, height: 10 };
    return createBoxedAudio('', index, text === undefined ? undefined : { text, voice: '', speed: 1 }, location);
  });
  new BoxedAudioService().merge(target, other);
  expect(target.location).toEqual({ x: 10, y: 20, width: 70, height: 20 });
  expect(target.audioContent?.transcriptionData?.text).toBe(merged);
});

it('merges no box whose sound nobody can speak anew', () => {
  const spoken = { text: 'Hallo', voice: '', speed: 1 };
  const boxes = [createBoxedAudio('1', 0, spoken), createBoxedAudio('2', 1), createBoxedAudio('', 2)];
  expect(boxes.map((box) => new BoxedAudioService().canBeMerged(box))).toEqual([true, false, true]);
});
