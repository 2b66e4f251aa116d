/*
 * Runs forEachAudioContent over one made-up cell and compares the files it visits.
 */
import { forEachAudioContent } from './content-audio-walker';
import type { ContentDescriptorRequest } from './records/content-descriptor.record';

it('visits the sounds of boxes and tasks, and skips what has none', () => {
  const sound = (file: string) => ({ audioContent: { file, volume: 1, startsAt: 0 } });
  // A null sound, an answer without one and the absent tasks must be passed over without an error.
  const content = {
    audioContents: [sound('page').audioContent],
    pictureWithContents: [{ boxedAudioContents: [sound('box')], boxedPictureContents: [{ audioContent: null }, sound('picture')] }],
    multipleChoiceContent: { answers: [sound('answer 1'), {}, sound('answer 2')] },
    spotTheErrorsTaskContent: { ...sound('task'), errors: [sound('error')] },
  };
  const descriptor = { layoutContent: { cells: [{ content }] } } as unknown as ContentDescriptorRequest;
  const visited: string[] = [];
  forEachAudioContent(descriptor, (audio) => visited.push(audio.file));
  // The order matters as well: a task's own sound comes before those of its parts.
  expect(visited).toEqual(['page', 'box', 'picture', 'answer 1', 'answer 2', 'task', 'error']);
});
