import { contentSamples, samplePage } from '../../../backend/world/content-samples';
import { createEditorPage } from '../../model/editor/content-page';
import type { ContentDescriptorRequest } from '../../model/mappers/records/content-descriptor.record';
import { createAudio } from '../content-kinds/audio/audio-kind';
import { createCheckbox } from '../content-kinds/checkbox/checkbox-kind';
import { createMultipleChoice } from '../content-kinds/multiple-choice/multiple-choice-kind';
import { createPicture } from '../content-kinds/picture/picture-kind';
import { addContent } from './add-content';
import { readPage } from './read-page';
import { writePage } from './write-page';

/** As it goes over the wire. */
const sent = (request: ContentDescriptorRequest) => JSON.stringify(request);

it.each(Object.entries(contentSamples))('saves a page unchanged that was only opened: %s', (_, sample) => {
  const stored = samplePage(sample, 3);
  expect(JSON.parse(sent(writePage(readPage(stored), 3)))).toEqual(JSON.parse(sent(stored)));
});

it('counts contents in the order in which a page is read, boxes behind their picture', () => {
  const { pictureContents, textContents } = { ...contentSamples['pictures'], ...contentSamples['texts'] };
  const page = readPage(
    samplePage({ ...contentSamples['picture with boxes'], pictureContents: pictureContents?.slice(0, 1), textContents }),
  );
  const [cell] = page.layout.cells;
  expect(cell.contents.slice(0, 5).map(({ id, type }) => [id, type])).toEqual([
    ['1', 'PictureContent'],
    ['2', 'TextContent'],
    ['3', 'TextContent'],
    ['4', 'PictureContent'],
    ['5', 'BoxedAudioContent'],
  ]);
  expect([cell.mainPicture?.id, cell.mainText?.id, cell.mainPicture?.childrenContents.length]).toEqual(['1', '2', 0]);
  const boxes = cell.contents.slice(4);
  expect(cell.contents[3].childrenContents).toEqual(boxes);
  expect(boxes.every(({ parentContent }) => parentContent === cell.contents[3])).toBe(true);
  expect(page.nextContentId).toBe(cell.contents.length + 1);
});

it('keeps an id that is given, and leaves the page’s own count alone', () => {
  const page = { ...createEditorPage(), nextContentId: 3 };
  const parentContent = addContent(page, 0, 'PictureContent', createPicture('a'), { id: 7 });
  addContent(page, 0, 'CheckboxContent', createCheckbox(), { parentContent });
  expect(page.layout.cells[0].contents.map(({ id }) => id)).toEqual(['7', '3']);
});

it('sends the later of two tasks of a kind, no box without a picture, and no thumbnail', () => {
  const page = createEditorPage();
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
