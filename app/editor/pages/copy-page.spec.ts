/*
 * Checks that a duplicated page has the same contents as its source but leads to no stored file of
 * it. Pages are read from samples, copied with duplicatePage and compared in the form that
 * writePage gives them. Stored files get their copies only later: copiesOf lists what is due, and
 * the tests call each store with the place of a new file.
 */
import { of } from 'rxjs';
import { contentSamples, sampleFiles, samplePage } from '../../../backend/testing/content-samples';
import type { UploadService } from '../../core/media/files/upload.service';
import { createMultipleChoiceAnswer } from '../../editing/content-kinds/multiple-choice/multiple-choice-kind';
import { createPicture } from '../../editing/content-kinds/picture/picture-kind';
import { copiesOf } from '../../editing/files/transfers';
import type { FileInformation } from '../../model/board/file-information';
import type { ContentPage } from '../../model/editor/content-page';
import { duplicatePage } from './copy-page';
import { readPage } from './read-page';
import { writePage } from '../../editing/pages/write-page';

/**
 * Answers at once, with an id that shows which one it was made from.
 */
const uploadService = { cloneH5pContent: (id: string) => of(`copy of ${id}`) } as UploadService;
const samples = Object.entries(contentSamples);
/**
 * Copies of these differ from their source in a name or an id, so comparing them whole would fail;
 * the test of surveys, exercises and open questions looks at them instead.
 */
const namedAnew = ['SurveyContent', 'H5pTaskContent', 'OpenEndedQuestionTaskContent'];

it.each(samples.filter(([name]) => !namedAnew.includes(name)))('copies %s whole', async (_, sample) => {
  const page = readPage(samplePage(sample));
  const copy = await duplicatePage(page, uploadService);
  // The copy starts from a new page and doesn't take over how long the source is shown, hence the
  // two exceptions.
  expect(writePage(copy, 1)).toEqual({ ...writePage(page, 1), interval: undefined, displayTime: null });
  // Contents keep their ids in the copy, so its count must go on where the source's stands, or a
  // new content could get an id that is taken.
  expect(copy.nextContentId).toBe(page.nextContentId);
});

it.each(samples)('gives the copy of %s files of its own', async (_, sample) => {
  const copy = await duplicatePage(readPage(samplePage(sample)), uploadService);
  for (const { store } of copiesOf([copy])) store('http://core/files/pictures/new');
  // Addresses of thumbnails may still name the old file, so they are cut out before the search.
  const saved = JSON.stringify({ ...writePage(copy, 1) }).replace(/"thumbnailUrl":"[^"]*"/g, '');
  expect(Object.values(sampleFiles).filter((file) => saved.includes(file))).toEqual([]);
});

it('gives the answers of a copied task their own pictures, also when somebody has changed the task since', async () => {
  const page = readPage(samplePage(contentSamples.MultipleChoiceContent));
  const taskOf = ({ layout }: ContentPage) => layout.cells[0].mainMultipleChoice!.content;
  taskOf(page).answers = ['one', 'two', 'three'].map((file) => ({ ...createMultipleChoiceAnswer(), pictureContent: createPicture(file) }));
  const copy = await duplicatePage(page, uploadService);
  const { answers } = taskOf(copy);
  // From here on the copy differs from what was noted when it was made: the first answer is gone,
  // and the third, now at index 1, has a picture that is still to be stored.
  answers.shift();
  answers[1].pictureContent!.file = 'blob:new';
  for (const { fileId, store } of copiesOf([copy])) store(`files/pictures/${fileId}-copy`);
  // The file noted for the third answer must not overwrite the picture chosen since.
  expect(answers.map(({ pictureContent }) => pictureContent?.file)).toEqual(['two-copy', 'blob:new']);
});

it('names copies of surveys, has exercises copied at once, and answers to open questions kept apart', async () => {
  const copyOf = async (name: keyof typeof contentSamples) => {
    const copy = await duplicatePage(readPage(samplePage(contentSamples[name])), uploadService);
    return copy.layout.cells[0].contents[0].content;
  };
  expect(await copyOf('SurveyContent')).toMatchObject({ name: 'Wie geht es dir? Kopie' });
  expect(await copyOf('H5pTaskContent')).toMatchObject({ h5pContentId: 'copy of 1234' });
  const { questions } = contentSamples.OpenEndedQuestionTaskContent.openEndedQuestionTaskContent!;
  const copies = questions.map(({ id, ...question }) => ({ ...question, id: expect.not.stringMatching(id) }));
  expect(await copyOf('OpenEndedQuestionTaskContent')).toMatchObject({ questions: copies });
});

it('takes along what is still to be stored, in place of the stored file that it replaces', async () => {
  const page = readPage(samplePage(contentSamples.AudioContent));
  const [cell] = page.layout.cells;
  cell.setFile(cell.contents[0], new File(['neu'], 'neu.mp3'));
  cell.fileInfos['2'] = { fileName: 'Amsel', fileExtension: 'mp3' } as FileInformation;
  const [copy] = (await duplicatePage(page, uploadService)).layout.cells;
  // The new file of content 1 pushes its stored one out of the files to be copied; content 2 still
  // relies on its stored file.
  expect([Object.keys(copy.newFiles), Object.keys(copy.cloneFiles)]).toEqual([['1'], ['2']]);
  expect(copy.cloneFiles['2'].filename).toBe('Amsel.mp3');
});
