/*
 * Checks which picture paths are collected from a cell, and in which order.
 */
import { CompositionContent } from './composition-content';
import { picturesIn } from './pictures-in';

it('finds the pictures in boxes and those of questions', () => {
  const shown = (filePath: string) => ({ pictureContent: { filePath } });
  // A real instance supplies the fields not set here; the null picture and the entry without a
  // question must add nothing.
  const content = Object.assign(new CompositionContent(1), {
    pictureWithSubContents: [{ ...shown('room'), boxedPictureContents: [shown('lamp'), { pictureContent: null }] }],
    openEndedQuestion: { questions: [{ question: shown('holiday') }, {}] },
  });
  expect(picturesIn(content)).toEqual(['room', 'lamp', 'holiday']);
});
