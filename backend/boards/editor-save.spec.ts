/*
 * Builds one page with a picture, a boxed picture, a sound, a film and a multiple choice task,
 * saves it with the application's own services against a test backend and reads it back. Files are
 * first attached to the page's cell, then uploaded or cloned, and only then is the page itself
 * sent. The checks follow each file id in the stored page to the file's body, so a file that
 * landed at the wrong content shows up.
 */
import { servicesOf } from '../testing/app-services'; // before all that belongs to the application
import { firstValueFrom } from 'rxjs';
import { expect, it } from 'vitest';
import { PanelService } from '../../app/core/boards/panel.service';
import { UploadService } from '../../app/core/media/files/upload.service';
import { createAudio } from '../../app/editing/content-kinds/audio/audio-kind';
import { createBoxedPicture } from '../../app/editing/content-kinds/boxed-picture/boxed-picture-kind';
import { createMultipleChoice } from '../../app/editing/content-kinds/multiple-choice/multiple-choice-kind';
import { createPicture } from '../../app/editing/content-kinds/picture/picture-kind';
import { createVideo } from '../../app/editing/content-kinds/video/video-kind';
import { createTaskFiles, setTaskFile } from '../../app/editing/files/task-files';
import { addContent } from '../../app/model/editor/add-content';
import { PageUploadService } from '../../app/editing/pages/page-upload.service';
import { createEditorPage } from '../../app/model/editor/content-page';
import { logIn } from '../testing/person';
import { startTestBackend } from '../testing/test-backend';

const backend = await startTestBackend();
const anna = await logIn(backend, 'Anna Berg');

/**
 * The text in each file is its own name, so a body that is read back tells which file it was.
 */
const file = (name: string, type: string) => new File([name], name, { type });

it('stores every file of a page where its content names it, and gives copies files of their own', async () => {
  const services = await servicesOf(backend, anna);
  const uploads = services.get(UploadService);
  // Uploaded ahead of the page, so that the box below can refer to a file that is already stored.
  const pool = await firstValueFrom(uploads.tryPostFile('PictureContent', file('pool.svg', 'image/svg+xml')));

  const page = createEditorPage();
  const [cell] = page.layout.cells;
  const picture = addContent(page, 0, 'PictureContent', createPicture('blob:1'));
  const box = addContent(page, 0, 'BoxedPictureContent', createBoxedPicture(pool!), { parentContent: picture });
  const sound = addContent(page, 0, 'AudioContent', createAudio('blob:2'));
  const film = addContent(page, 0, 'VideoContent', createVideo('blob:3'));
  const task = addContent(page, 0, 'MultipleChoiceContent', {
    ...createMultipleChoice(),
    thumbnailObject: file('thumbnail.png', 'image/png'),
  });
  task.content.answers[1].pictureContent = createPicture('blob:4');
  const taskFiles = createTaskFiles();
  // The index has to match the answer that got a picture above: 1 is the second answer, and its
  // file is looked for there again at the end.
  setTaskFile(taskFiles, 'pictureContentFile', file('answer.svg', 'image/svg+xml'), { answerIndex: 1 });
  // Files of a task are kept by the id of its content, so the task must have been added before.
  cell.newTaskContentFiles[task.id] = { type: task.type, files: taskFiles };

  cell.setFile(picture, file('own.svg', 'image/svg+xml'));
  cell.setFile(box, { fileId: pool!, filename: 'pool.svg' });
  cell.setFile(box, file('bell.webm', 'video/webm'), true); // browsers take sounds in this format for videos
  cell.setFile(sound, file('speech.mp3', 'audio/mpeg'));
  cell.setFile(film, file('film.mp4', 'video/mp4'));

  const saving = services.get(PageUploadService);
  // Both must be done before the descriptors are sent, since the stored page names the files by
  // the ids they got here.
  await Promise.all([firstValueFrom(saving.uploadNewContentFiles([page])), firstValueFrom(saving.cloneContentFiles([page]))]);
  const request = { panelId: 1, contentPages: [page], pageMode: true, hasSignificantChange: false };
  await firstValueFrom(saving.uploadDescriptors(request));

  const [stored] = await firstValueFrom((await servicesOf(backend, anna)).get(PanelService).getPageContentById(1));
  const { content } = stored.layoutContent.cells[0];
  const [{ pictureContent, boxedPictureContents }] = content.pictureWithContents;
  const [storedBox] = boxedPictureContents;
  const read = async (path: string) => (await anna.ask('GET', `core/files/${path}`)).body;
  expect(await read(`pictures/${pictureContent?.file}`)).toBe('own.svg');
  // The same body under another id: the box got a copy, not the pool's file itself.
  expect([await read(`pictures/${storedBox.pictureContent?.file}`), storedBox.pictureContent?.file === pool]).toEqual(['pool.svg', false]);
  expect(await read(`audios/${storedBox.audioContent?.file}`)).toBe('bell.webm');
  expect(await read(`audios/${content.audioContents[0].file}`)).toBe('speech.mp3');
  expect(await read(`pictures/${content.multipleChoiceContent?.answers[1].pictureContent?.file}`)).toBe('answer.svg');
  // Takes what follows the last slash, so a bare id works as well as a path.
  expect(await read(`pictures/${content.multipleChoiceContent?.thumbnailURL?.split('/').at(-1)}`)).toBe('thumbnail.png');
  expect(content.videoContents[0].manifestFile).toMatch(/^m\w{24}$/);
  // A film is checked by its information instead of its body; film.mp4 is listed there without its
  // ending.
  expect(await read(`information/videos/${content.videoContents[0].manifestFile}`)).toMatchObject({ fileName: 'film' });
});
