/*
 * Checks the way of a page through the editor: readPage makes it from a stored request,
 * addContent, removeContent and changeLayout change it, and writePage turns it back into a
 * request. Some tests hold reading and writing together, so that opening and saving loses nothing;
 * others follow ids, the links between pictures and boxes, and files through single changes.
 */
import { contentSamples, samplePage } from '../../../backend/testing/content-samples';
import { EditorCell, createEditorPage } from '../../model/editor/content-page';
import type { ContentDescriptorRequest } from '../../model/mappers/records/content-descriptor.record';
import { createAudio } from '../../editing/content-kinds/audio/audio-kind';
import { createCheckbox } from '../../editing/content-kinds/checkbox/checkbox-kind';
import { createMultipleChoice } from '../../editing/content-kinds/multiple-choice/multiple-choice-kind';
import { createPicture } from '../../editing/content-kinds/picture/picture-kind';
import { createText } from '../../editing/content-kinds/text/text-kind';
import { addContent } from '../../model/editor/add-content';
import { changeLayout } from './change-layout';
import { readPage } from './read-page';
import { removeContent } from '../../model/editor/remove-content';
import { writePage } from '../../editing/pages/write-page';

/** As it goes over the wire. */
const sent = (request: ContentDescriptorRequest) => JSON.stringify(request);

it.each(Object.entries(contentSamples))('saves a page unchanged that was only opened: %s', (_, sample) => {
  const stored = samplePage(sample, 3);
  // Both sides go through JSON, so a property that is undefined counts as one that is missing.
  expect(JSON.parse(sent(writePage(readPage(stored), 3)))).toEqual(JSON.parse(sent(stored)));
});

it('refuses a page with contents that no kind reads: saving it would delete them', () => {
  // The record of a place is stored but not read, so readCell counts more stored contents than it
  // has added and throws.
  expect(() => readPage(samplePage({ mapContents: [{ place: 'Dresden' }] } as object))).toThrow('no kind reads');
});

it('counts contents in the order in which a page is read, boxes behind their picture', () => {
  const { pictureContents, textContents } = { ...contentSamples.PictureContent, ...contentSamples.TextContent };
  const page = readPage(samplePage({ ...contentSamples.boxes, pictureContents: pictureContents?.slice(0, 1), textContents }));
  const [cell] = page.layout.cells;
  expect(cell.contents.slice(0, 5).map(({ id, type }) => [id, type])).toEqual([
    ['1', 'PictureContent'],
    ['2', 'TextContent'],
    ['3', 'TextContent'],
    ['4', 'PictureContent'],
    ['5', 'BoxedAudioContent'],
  ]);
  // The picture that came first is the area's main one and has no boxes; the one with boxes,
  // number 4, is not.
  expect([cell.mainPicture?.id, cell.mainText?.id, cell.mainPicture?.childrenContents.length]).toEqual(['1', '2', 0]);
  const boxes = cell.contents.slice(4);
  expect(cell.contents[3].childrenContents).toEqual(boxes);
  expect(boxes.every(({ parentContent }) => parentContent === cell.contents[3])).toBe(true);
  // Ids start at 1 and have no gaps, so the next one is the number of contents plus one.
  expect(page.nextContentId).toBe(cell.contents.length + 1);
});

it('keeps an id that is given, and leaves the page’s own count alone', () => {
  const page = { ...createEditorPage(), nextContentId: 3 };
  const parentContent = addContent(page, 0, 'PictureContent', createPicture('a'), { id: 7 });
  addContent(page, 0, 'CheckboxContent', createCheckbox(), { parentContent });
  // The picture's 7 is given and doesn't touch the count, so the checkbox gets 3, where the count
  // stood.
  expect(page.layout.cells[0].contents.map(({ id }) => id)).toEqual(['7', '3']);
});

it('sends the later of two tasks of a kind, no box without a picture, and no thumbnail', () => {
  const page = createEditorPage();
  // Both tasks are added to the same area, but a request has one place for the kind; the task with
  // 5 points is expected there.
  for (const points of [1, 5]) {
    addContent(page, 0, 'MultipleChoiceContent', { ...createMultipleChoice(), points, thumbnailObject: new File([], 'thumbnail.png') });
  }
  addContent(page, 0, 'CheckboxContent', createCheckbox());
  addContent(page, 0, 'AudioContent', createAudio('a'));
  const { content } = writePage(page, 1).layoutContent.cells[0];
  expect(content.multipleChoiceContent).toMatchObject({ points: 5 });
  expect(content.multipleChoiceContent).not.toHaveProperty('thumbnailObject');
  expect([content.audioContents.length, content.pictureWithContents]).toEqual([1, []]);
});

it('removes a picture with its boxes, and a box alone', () => {
  const page = readPage(samplePage(contentSamples.boxes));
  const [cell] = page.layout.cells;
  const [picture, box] = cell.contents;
  const count = cell.contents.length;
  removeContent(page, box);
  // Of n contents one is the picture and n - 1 are its boxes. Taking one box away leaves n - 1
  // contents in the area and n - 2 boxes on the picture.
  expect([cell.contents.length, picture.childrenContents.length]).toEqual([count - 1, count - 2]);
  removeContent(page, picture);
  expect([cell.contents, cell.mainPicture]).toEqual([[], undefined]);
});

it('moves areas with all they hold when the layout changes; the page’s sound stays in the first one', () => {
  const page = createEditorPage();
  page.layout.cells.push(new EditorCell(), new EditorCell());
  const [first, second, third] = page.layout.cells;
  const sound = addContent(page, 0, 'AudioContent', createAudio('blob:1'));
  addContent(page, 0, 'TextContent', createText('a'));
  addContent(page, 1, 'TextContent', createText('b'));
  first.setFile(sound, new File([], 'a.mp3'));
  const bounds = { columnStart: 1, columnEnd: 2, rowStart: 3, rowEnd: 4 };
  // The second area goes first and the first one second. Index 3 names no area, as there are only
  // 0 to 2, so a new one is made; the third area, index 2, isn't named and goes.
  changeLayout(page, {
    columnTemplate: '1fr',
    rowTemplate: '1fr 1fr',
    cells: [
      { index: 1, ...bounds },
      { index: 0, ...bounds },
      { index: 3, ...bounds },
    ],
  });

  const { cells } = page.layout;
  expect([cells[0], cells[1], cells.includes(third)]).toEqual([second, first, false]);
  // Each content has the new index of its area. The sound has left its old area and stands behind
  // the text of the new first one.
  expect(cells.map(({ contents }) => contents.map(({ type, cellIndex }) => `${type} ${cellIndex}`))).toEqual([
    ['TextContent 0', 'AudioContent 0'],
    ['TextContent 1'],
    [],
  ]);
  // The file to be stored is kept under the sound's id and has to move along, or the new first
  // area would have a sound without its file.
  expect([Object.keys(second.newFiles), first.newFiles, cells[2].rowEnd]).toEqual([[sound.id], {}, 4]);
});
