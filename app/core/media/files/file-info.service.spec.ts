/*
 * Plays the server for `FileInfoService` and checks what ends up in the areas of a page. The
 * service sends its requests one after the other, so each test starts a call, answers the requests
 * in their order and only then awaits the result. After each test, a request that nobody answered
 * makes it fail.
 */
import type { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { type ContentPage, EditorCell, createEditorPage } from '../../../model/editor/content-page';
import type { EditorContent } from '../../../model/editor/editor-content';
import { UploadState } from '../../../model/options/upload-state';
import { fakeServices } from '../../../testing/core-service';
import { FileInfoService } from './file-info.service';

const audio = (file: string) => ({ file, volume: 1, startsAt: 0 });
/**
 * `never` fits any parameter type, so the tests can pass records that hold just the fields they
 * need.
 */
const content = <Type extends EditorContent['type']>(type: Type, record: object) => ({ id: '4', type, content: record }) as never;

describe('FileInfoService', () => {
  let http: HttpTestingController;
  let files: FileInfoService;
  let page: ContentPage;
  // Answers the one open request for this path; `null` stands for a file that the server doesn't
  // know.
  const answer = (path: string, body: object | null) => {
    const request = http.expectOne(`http://core/files/${path}`);
    if (body) request.flush(body);
    else request.flush('', { status: 404, statusText: 'Not Found' });
    return new Promise((resolve) => setTimeout(resolve)); // the next request follows the answer
  };

  beforeEach(() => {
    http = fakeServices();
    files = TestBed.inject(FileInfoService);
    page = createEditorPage();
    // The video test writes to the area at index 1, the box test to the one at 0.
    page.layout.cells.push(new EditorCell());
  });
  afterEach(() => http.verify());

  it('notes how far a video is until it has been converted', async () => {
    const note = async (progression: UploadState, information: object | null) => {
      // Not awaited here, since it can't finish before the answers below have come.
      const noted = files.getVideoInfo(content('VideoContent', { manifestFile: 'm12' }), page, 1);
      await answer('information/videos/m12', information);
      // The manifest "m12" belongs to the video "12", whose status is asked for under that id.
      await answer('videos/12/status', { progression, percentage: 40 });
      await noted;
    };
    await note(UploadState.Finished, { fileName: 'Film' });
    expect(page.layout.cells[1]).toMatchObject({ fileInfos: { 4: { fileName: 'Film' } }, transcodingProgresses: {} });
    // The information fails with a 404, yet the status is still requested and noted.
    await note(UploadState.Transcoding, null);
    expect(page.layout.cells[1].transcodingProgresses).toMatchObject({ 4: { percentage: 40 } });
  });

  it('notes the picture of a box together with its sound, and asks for nothing that a box doesn’t have', async () => {
    // An empty file name leads to no request, so this can be awaited without an answer.
    await files.getBoxedAudioInfo(content('BoxedAudioContent', { audioContent: audio('') }), page, 0);
    const noted = files.getBoxedPictureInfo(
      content('BoxedPictureContent', { pictureContent: { file: 'p' }, audioContent: audio('a') }),
      page,
      0,
    );
    await answer('information/pictures/p', { fileName: 'Haus', width: 20 });
    await answer('information/audios/a', { fileName: 'Klingel' });
    await noted;
    expect(page.layout.cells[0].fileInfos).toEqual({ 4: { fileName: 'Haus', width: 20, audioFileInformation: { fileName: 'Klingel' } } });
  });

  it('names the sound of a task’s part: the stored one, else the one chosen for it, else the task’s', async () => {
    const sound = (name: string) => new File([], name);
    const chosen = {
      audioContentFile: sound('Aufgabe.mp3'),
      answers: [],
      categories: [{ categoryIndex: 1, audioContentFile: sound('Tiere.mp3') }],
    };
    // The stored sound wins although the category has a chosen file of its own.
    const stored = files.getCurrentContentFileName({ audioContent: audio('a') }, chosen, 1, 'category');
    await answer('information/audios/a', { fileName: 'Klingel', fileExtension: 'wav' });
    expect(await stored).toBe('Klingel.wav');
    // A `blob:` address is local, so no request is due and the file of category 1 gives the name.
    expect(await files.getCurrentContentFileName({ audioContent: audio('blob:1') }, chosen, 1, 'category')).toBe('Tiere.mp3');
    // There is no answer with index 1, which leaves the sound of the task itself.
    expect(await files.getCurrentContentFileName({}, chosen, 1, 'answer')).toBe('Aufgabe.mp3');
    expect(await files.getCurrentContentFileName({}, { answers: [], categories: [] })).toBe('');
  });
});
