import { TestBed } from '@angular/core/testing';
import { createEditorPage } from '../../../model/editor/content-page';
import type { EditorContent } from '../../../model/editor/editor-content';
import { UploadState } from '../../../model/options/upload-state';
import { fakeServices } from '../../../testing/core-service';
import { FileInfoService } from './file-info.service';
import { FileTypeService } from './file-type.service';
import { FormatService } from './format.service';

/** Answers each request by its path below the core service; an absent answer fails. */
function setup(answers: Record<string, object>) {
  const server = fakeServices();
  const asked: string[] = [];
  const service = TestBed.inject(FileInfoService);
  const page = createEditorPage();
  const run = async <T>(work: Promise<T>): Promise<T> => {
    let isDone = false;
    void work.finally(() => (isDone = true)).catch(() => undefined);
    for (let turn = 0; turn < 10 && !isDone; turn++) {
      for (const request of server.match(() => true)) {
        const path = request.request.url.replace('http://core/files/', '');
        asked.push(path);
        if (answers[path]) request.flush(answers[path]);
        else request.flush(null, { status: 404, statusText: 'Not Found' });
      }
      await new Promise((resolve) => setTimeout(resolve));
    }
    return work;
  };
  return { service, run, asked, page, cell: page.layout.cells[0] };
}

const edited = <Kind extends EditorContent>(id: string, content: object) => ({ id, content }) as Kind;
const video = edited<EditorContent<'VideoContent'>>('7', { manifestFile: 'mabc' });

it.each([
  ['still being converted', { progression: UploadState.Transcoding, percentage: 40 }, true],
  ['ready', { progression: UploadState.Finished, percentage: 100 }, false],
])('keeps an eye on a video that is %s', async (_case, status, isWatched) => {
  const { service, run, page, cell } = setup({ 'information/videos/mabc': { fileName: 'Film' }, 'videos/abc/status': status });
  await run(service.getVideoInfo(video, page, 0));
  expect(cell.fileInfos).toEqual({ 7: { fileName: 'Film' } });
  expect(cell.transcodingProgresses).toEqual(isWatched ? { 7: status } : {});
});

it('goes without what nobody knows of a video, but tells of a picture that is gone', async () => {
  const { service, run, page, cell } = setup({});
  await run(service.getVideoInfo(video, page, 0));
  await expect(run(service.getPictureInfo(edited('8', { file: 'p' }), page, 0))).rejects.toMatchObject({ status: 404 });
  expect(cell.fileInfos).toEqual({});
});

it('learns of the picture and the sound of a box, and asks nothing for an empty one', async () => {
  const { service, run, asked, page, cell } = setup({
    'information/pictures/p': { fileName: 'Haus', width: 3 },
    'information/audios/a': { fileName: 'Klingel' },
  });
  await run(service.getBoxedPictureInfo(edited('1', { pictureContent: { file: 'p' }, audioContent: { file: 'a' } }), page, 0));
  expect(cell.fileInfos['1']).toEqual({ fileName: 'Haus', width: 3, audioFileInformation: { fileName: 'Klingel' } });
  await run(service.getBoxedAudioInfo(edited('2', { audioContent: { file: '' } }), page, 0));
  await run(service.getPictureInfoByGuid('http://core/files/pictures/p'));
  expect(asked).toEqual(['information/pictures/p', 'information/audios/a', 'information/pictures/p']);
});

it('names the sound of a part of a task, whether it is stored or new', async () => {
  const { service, run } = setup({ 'information/audios/a': { fileName: 'Frage', fileExtension: 'mp3' } });
  const sound = (name: string) => ({ audioContentFile: new File([], name) });
  const files = {
    ...sound('alles.mp3'),
    answers: [{ answerIndex: 1, ...sound('A.mp3') }],
    categories: [{ categoryIndex: 1, ...sound('K.mp3') }],
  };
  const nameOf = (file: string | undefined, index?: number, kind?: string) =>
    run(service.getCurrentContentFileName({ audioContent: file ? { file } : null }, files, index, kind));
  expect(await nameOf('a', 1)).toBe('Frage.mp3');
  expect(await nameOf('blob:new', 1)).toBe('A.mp3');
  expect(await nameOf(undefined, 1, 'category')).toBe('K.mp3');
  expect(await nameOf(undefined, 5)).toBe('alles.mp3');
});

it('tells kinds of files by their names', () => {
  const service = new FileTypeService();
  const kindsOf = (name: string) => [
    service.checkImageFile(name) && 'picture',
    service.checkAudioFile(name) && 'audio',
    service.checkVideoFile(name) && 'video',
    service.checkDocumentFile(name) && 'presentation',
    service.checkKspFile(name) && 'panel',
  ];
  const cases: Record<string, string[]> = {
    'Foto.PNG': ['picture'],
    'a.tar.mp3': ['audio'],
    'Film.WEBM': ['audio', 'video'],
    'T.ksp': ['panel'],
    'T.zip': [],
    leer: [],
  };
  for (const [name, kinds] of Object.entries(cases)) expect([name, kindsOf(name).filter(Boolean)]).toEqual([name, kinds]);
});

it('writes sizes', () => {
  const format = (bytes: number, decimals?: number) => new FormatService().formatBytes(bytes, decimals);
  expect([format(0), format(1000), format(1536), format(1234567), format(1536, -1)]).toEqual([
    '0 Bytes',
    '1000 Bytes',
    '1.5 KB',
    '1.18 MB',
    '2 KB',
  ]);
});
