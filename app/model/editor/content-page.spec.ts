/*
 * Tests a new page's independence, the lookup of main contents and the bookkeeping of pending
 * files, where one key may be in the new or the copied files, but not in both.
 */
import { createEditorPage, hasAnyContent } from './content-page';
import type { EditorContent } from './editor-content';

/**
 * Id and type are enough here, as the lookups and setFile read nothing else.
 */
const content = (id: string, type: EditorContent['type']) => ({ id, type }) as EditorContent;

it('makes independent pages, whose areas know their first content of each kind', () => {
  const [page, other] = [createEditorPage(), createEditorPage()];
  const [cell] = page.layout.cells;
  cell.contents.push(content('1', 'TextContent'), content('2', 'TextContent'), content('3', 'PictureContent'));
  expect([hasAnyContent(page.layout), hasAnyContent(other.layout)]).toEqual([true, false]);
  expect([cell.mainText?.id, cell.mainPicture?.id, cell.mainAudio]).toEqual(['1', '3', undefined]);
  // Main contents are looked up at each access, so removing the first text makes the second one
  // the main text.
  cell.contents.shift();
  expect(cell.mainText?.id).toBe('2');
});

it('keeps one file for each place in a content: the one that was chosen last', () => {
  const [cell] = createEditorPage().layout.cells;
  const box = content('4', 'BoxedPictureContent');
  const file = new File([], 'Haus.png');
  cell.setFile(box, { fileId: 'p', filename: 'alt.png' });
  cell.setFile(box, { fileId: 's', filename: 'Klingel.mp3' }, true);
  // Replaces the stored picture under '4' but leaves the sound, which has its own key '4_audio'.
  cell.setFile(box, file);
  expect([cell.newFiles, cell.cloneFiles]).toEqual([
    { 4: { type: 'BoxedPictureContent', file } },
    { '4_audio': { type: 'BoxedAudioContent', referenceId: '4', fileId: 's', filename: 'Klingel.mp3' } },
  ]);
  cell.setFile(box, file, true);
  expect([Object.keys(cell.newFiles), cell.cloneFiles]).toEqual([['4', '4_audio'], {}]);
});
