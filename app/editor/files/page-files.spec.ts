/*
 * Checks how files become pages and how they replace the picture or sound of existing contents.
 * The real FileService and FileChangeService run against a fake canvas, a fake picture loader and
 * fake object addresses, all of which derive their answers from file names or ids. Expected values
 * can therefore be read off the inputs. Besides the contents, the tests watch the cell's two
 * registers: newFiles for files still to be stored and cloneFiles for stored ones.
 */
import '../../testing/readable-blobs';
import { TestBed } from '@angular/core/testing';
import { CanvasPictures } from '../../canvas/canvas-pictures.service';
import { PictureService } from '../../core/media/pictures/picture.service';
import { createEditorPage } from '../../model/editor/content-page';
import type { EditorContent } from '../../model/editor/editor-content';
import { fakeServices } from '../../testing/core-service';
import { fakeCanvas } from '../../testing/fake-canvas';
import { replaceMembers } from '../../testing/replace-members';
import { createBoxedAudio } from '../../editing/content-kinds/boxed-audio/boxed-audio-kind';
import { createBoxedPicture } from '../../editing/content-kinds/boxed-picture/boxed-picture-kind';
import { createText } from '../../editing/content-kinds/text/text-kind';
import { addContent } from '../../model/editor/add-content';
import { FileChangeService } from './file-change.service';
import { FileService } from '../../editing/files/file.service';

/**
 * The name is also the file's text, so no file is empty.
 */
const file = (name: string) => new File([name], name);

beforeEach(() => {
  fakeCanvas();
  // Addresses repeat the file name, so 'zwei.mp3' becomes 'blob:zwei.mp3' and a test can tell
  // which file a content refers to.
  replaceMembers(URL, { createObjectURL: ({ name }: File) => `blob:${name}` });
  // Stands in for the conversion of pictures: 'Haus.JPG' comes back as 'Haus.webp', and names that
  // begin with 'kaputt' are rejected as unreadable.
  const loadPicture = async (_source: unknown, name: string) => {
    if (name.startsWith('kaputt')) throw new Error('No picture');
    return file(name.replace(/\.\w+$/, '.webp'));
  };
  // Stored pictures are as wide as their ids say.
  const sizeOf = async (id: string) => (Number(id) ? { width: Number(id), height: 1 } : undefined);
  // The fakes have to be in place before a test injects its service, since the service takes its
  // dependencies when it is created.
  fakeServices([
    { provide: PictureService, useValue: { loadPicture } },
    { provide: CanvasPictures, useValue: { sizeOf } },
  ]);
});

describe('FileService', () => {
  // Seven files give six pages. 'liste.txt' is incompatible and gets none, whereas 'kaputt.png' is
  // found unreadable and leaves an empty page, the '' in second place.
  it('makes a page of each file, whatever is wrong with the others', async () => {
    const fileService = TestBed.inject(FileService);
    const files = ['Haus.JPG', 'kaputt.png', 'liste.txt', 'lied.mp3', 'brief.pdf', 'film.webm', 'seite.html'].map(file);
    const { pages, incompatibleFiles, unreadableFiles } = await fileService.addMultipleFiles(files);
    const shown = pages.map(({ layout }) => layout.cells[0].contents.map(({ type }) => type).join());
    expect(shown).toEqual(['PictureContent', '', 'AudioContent', 'PdfContent', 'VideoContent', 'WebContent']);
    expect([incompatibleFiles, unreadableFiles].map(([{ name }]) => name)).toEqual(['liste.txt', 'kaputt.png']);
    // The file is registered under the id of its content, here '1', and it is the converted
    // picture rather than the one handed in.
    expect(pages[0].layout.cells[0].newFiles['1'].file.name).toBe('Haus.webp');
  });

  // The id '5' means a width of 5, small enough for a plain copy, while '4000' is too wide and
  // 'Telefon.HEIC' has an unsuitable format. '-' is no number, so its size is unknown.
  it('makes pages of stored files: copies, and new files of pictures that are too large or of no use to browsers', async () => {
    const picture = (fileId: string, filename: string) => ({ fileId, filename, type: 'picture' as const });
    const { pages, unreadableFiles } = await TestBed.inject(FileService).addMultipleCloneFiles([
      picture('5', 'Haus.png'),
      { fileId: '6', filename: 'Folien.pptx', type: 'document' },
      picture('4000', 'Foto.jpg'),
      picture('7', 'Telefon.HEIC'),
      picture('-', 'kaputt.jpg'),
    ]);
    // Five stored files give three pages. Unlike a new file that can't be read, 'kaputt.jpg'
    // leaves no empty page here.
    const [copy, ...others] = pages.map(({ layout }) => layout.cells[0]);
    expect(copy).toMatchObject({
      contents: [{ content: { file: '5' } }],
      cloneFiles: { 1: { type: 'PictureContent', fileId: '5', filename: 'Haus.png' } },
    });
    expect(others.map(({ newFiles }) => newFiles['1'].file.name)).toEqual(['Foto.webp', 'Telefon.webp']);
    // The array has to match in length too, so 'Folien.pptx', which gets no page either, isn't
    // reported as unreadable.
    expect(unreadableFiles).toMatchObject([{ name: 'kaputt.jpg' }]);
  });
});

describe('FileChangeService', () => {
  it('gives a picture box another picture or another sound, each beside the other', async () => {
    const service = TestBed.inject(FileChangeService);
    const page = createEditorPage();
    const [cell] = page.layout.cells;
    const box = addContent(page, 0, 'BoxedPictureContent', createBoxedPicture('1'));
    // Registers the picture as a stored file, so that the test can see when this entry goes.
    cell.setFile(box, { fileId: '1', filename: 'alt.png' });
    // The second sound has to push out the first: afterwards newFiles holds 'zwei.mp3' alone, and
    // the stored picture '1' is still in cloneFiles.
    for (const name of ['eins.mp3', 'zwei.mp3']) expect(await service.changeFile(file(name), box, page, undefined)).toBe(true);
    expect(box.content).toMatchObject({ pictureContent: { file: '1' }, audioContent: { file: 'blob:zwei.mp3' } });
    expect(Object.values(cell.newFiles).map((entry) => entry.file.name)).toEqual(['zwei.mp3']);
    expect(Object.values(cell.cloneFiles).map(({ fileId }) => fileId)).toEqual(['1']);

    await service.changeFile(file('neu.heic'), box, page, undefined);
    expect(box.content.pictureContent?.file).toBe('blob:neu.webp');
    // A sound from the pool is stored already, so it is registered in cloneFiles and the new file
    // of the former sound has to go.
    expect(await service.changeFileFromMediaPool({ fileId: '9', filename: 'laut.mp3', type: 'audio' }, box, page)).toBe(true);
    expect(box.content).toMatchObject({ pictureContent: { file: 'blob:neu.webp' }, audioContent: { file: '9' } });
    // What remains is the new picture under the id of the box and the stored sound '9'. The entry
    // of the first picture, '1', went when 'neu.heic' replaced it.
    expect([Object.keys(cell.newFiles), Object.values(cell.cloneFiles).map(({ fileId }) => fileId)]).toEqual([[box.id], ['9']]);
  });

  it('gives a sound the text from which it was spoken, and none to a recording in its place', async () => {
    const service = TestBed.inject(FileChangeService);
    const page = createEditorPage();
    const transcription = { text: 'Guten Tag', voice: 'de-DE-KatjaNeural', speed: 1 };
    const boxes = [
      addContent(page, 0, 'BoxedPictureContent', createBoxedPicture('1')),
      addContent(page, 0, 'BoxedAudioContent', createBoxedAudio('1')),
    ];
    // Both kinds of box keep their sound in audioContent and have to treat the transcription
    // alike.
    for (const box of boxes) {
      await service.changeFile(file('rede.mp3'), box as EditorContent, page, undefined, transcription);
      expect(box.content.audioContent?.transcriptionData).toEqual(transcription);
      // No transcription is passed this time, and the one from the former sound mustn't survive,
      // as it would describe words that the recording doesn't contain.
      await service.changeFile(file('aufnahme.mp3'), box as EditorContent, page);
      expect(box.content.audioContent?.transcriptionData).toBeUndefined();
    }
  });

  it('leaves a content as it is that can’t take the file', async () => {
    const service = TestBed.inject(FileChangeService);
    const page = createEditorPage();
    const sound = addContent(page, 0, 'BoxedAudioContent', createBoxedAudio('1')) as EditorContent;
    const text = addContent(page, 0, 'TextContent', createText()) as EditorContent;
    const picture = addContent(page, 0, 'BoxedPictureContent', createBoxedPicture('1')) as EditorContent;
    // A kind of file that the content has no place for is answered with false. A picture that
    // can't be read, as below, makes the promise reject instead.
    expect(await service.changeFile(file('Haus.jpg'), sound, page, undefined)).toBe(false);
    expect(await service.changeFile(file('Haus.jpg'), text, page, undefined)).toBe(false);
    await expect(service.changeFile(file('kaputt.jpg'), picture, page, undefined)).rejects.toThrow();
    // Comparing with freshly made contents shows that neither the refusal nor the failed picture
    // left traces, and that no file stayed registered.
    expect([page.layout.cells[0].newFiles, sound.content, picture.content]).toEqual([{}, createBoxedAudio('1'), createBoxedPicture('1')]);
  });
});
