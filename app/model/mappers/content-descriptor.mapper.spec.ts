/*
 * Sends sample pages through the mappers and the backend's own storePages, to show what survives a
 * round trip. Intact pages have to come back unchanged. Damaged ones have to stay visible, and
 * they may be saved only if nothing the service holds would be lost by it.
 */
import { storePages } from '../../../backend/boards/contents';
import type { Store } from '../../../backend/store/store';
import { contentSamples, samplePage } from '../../../backend/testing/content-samples';
import { fromContentDescriptorDto, toContentDescriptorRequest } from './content-descriptor.mapper';
import type { ContentDescriptorRecord, ContentDescriptorRequest } from './records/content-descriptor.record';

const files = 'https://core/files';
const read = (record: ContentDescriptorRecord | null) =>
  fromContentDescriptorDto(record, `${files}/pictures/`, `${files}/videos/`, `${files}/pdfs/`, `${files}/htmls/`);

/** What the service answers once it has stored the page. */
function stored(page: ContentDescriptorRequest): ContentDescriptorRecord {
  // The counter starts over with each call, so ids don't depend on earlier tests. The fake store
  // finds nothing and returns what it is given, and all its collections share the counter.
  let lastId = 0;
  const records = { nextId: () => ++lastId, get: () => undefined, put: (record: unknown) => record };
  return storePages({ records: () => records } as unknown as Store, [page])[0];
}

/** As it arrives at the service; ids of layouts and cells are the service's own. */
const sent = (request: ContentDescriptorRequest) =>
  JSON.parse(JSON.stringify(request, (key, value) => (key === 'id' && typeof value === 'number' ? undefined : value)));

describe('pages', () => {
  it.each(Object.entries(contentSamples))('come back as they were saved with %s', (_, content) => {
    const request = samplePage(content);
    const page = read(stored(request));
    expect(page.isIncomplete).toBe(false);
    // Saving, reading and saving again has to settle: the second request equals the first, ids
    // aside.
    const again = toContentDescriptorRequest(page);
    expect(sent(again)).toEqual(sent(request));
    expect(read(stored(again))).toEqual(page);
  });

  it('say what nobody set by leaving it out', () => {
    // The service says null for what isn't set. Zoom and colour become undefined, whereas
    // displayTime goes back as null.
    const record = { ...stored(samplePage({})), enableTaskPictureZoom: null, overridePanelColor_Normal: null, displayTime: null };
    const page = read(record);
    expect(page.enableTaskPictureZoom).toBeUndefined();
    expect(page.overridePanelColor_Normal).toBeUndefined();
    expect(toContentDescriptorRequest(page).displayTime).toBeNull();
  });
});

describe('damaged pages', () => {
  beforeEach(() => vi.spyOn(console, 'warn').mockImplementation(() => undefined));

  // Damage is laid over a stored page with two texts, which then show whether the rest was still
  // read.
  const answered = (content: object) => {
    const record = stored(samplePage({ textContents: contentSamples.TextContent.textContents }));
    Object.assign(record.layoutContent.cells[0].content, content);
    return record;
  };
  const damaged = (value: unknown) => value as never;

  // None of these counts as a loss. The last one passes because neither name ends in Content or
  // Contents.
  it.each([
    ['a missing list', { pictureContents: undefined, listContents: undefined }],
    ['an empty entry', { audioContents: [null] }],
    ['a picture without a style', { pictureContents: [{ file: 'a' }] }],
    ['a picture that was never uploaded', { pictureContents: [{ file: 'blob:x', style: {} }] }],
    ['a box without a place', { pictureWithContents: [{ boxedAudioContents: [{ order: 1 }] }] }],
    ['an unknown field', { colour: 'red', holograms: [] }],
  ])('with %s are shown and can be saved', (_, content) => {
    const page = read(answered(content));
    expect(page.layoutContent.cells[0].content.textContents).toHaveLength(2);
    expect(read(stored(toContentDescriptorRequest(page))).isIncomplete).toBe(false);
  });

  // Here something would be deleted by saving, so the page is marked and the request refused.
  it.each([
    ['a list that is none', { pictureContents: 'a' }],
    ['a task with an unreadable answer', { multipleChoiceContent: { points: 1, answers: [{ correct: true }, null] } }],
    ['a kind of content that came later', { hologramContents: [{ file: 'a' }] }],
    ['a kind of box that came later', { pictureWithContents: [{ boxedHologramContents: [{}] }] }],
  ])('with %s are shown, but never saved over', (_, content) => {
    const page = read(answered(content));
    expect(page.layoutContent.cells[0].content.textContents).toHaveLength(2);
    expect(() => toContentDescriptorRequest(page)).toThrow('could not be read');
    // A cell copied with other surveys has to keep the mark, or the copy could be saved.
    const withoutSurveys = page.layoutContent.cells.map((cell) => cell.withSurveyContents(undefined));
    expect(withoutSurveys[0].content.isIncomplete).toBe(true);
    expect(console.warn).toHaveBeenCalled();
  });

  it('keep their place without any layout', () => {
    // A cells value of 5 fails the list check in readLayout, and 'a' fails the type check in
    // readContent; null is read as an empty page without cells.
    const layouts = [undefined, { cells: 5 }, { cells: [{ content: 'a' }] }];
    for (const record of [null, ...layouts.map((layoutContent) => damaged({ order: 1, layoutContent }))]) {
      expect(() => toContentDescriptorRequest(read(record))).toThrow('could not be read');
    }
  });
});
