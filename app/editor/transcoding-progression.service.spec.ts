/*
 * Runs the progress updater on fake timers with queued answers, from the first look until no video
 * is left to ask about.
 */
import { TestBed } from '@angular/core/testing';
import { of, throwError } from 'rxjs';
import { createEditorPage } from '../model/editor/content-page';
import { UploadState } from '../model/options/upload-state';
import { fakeServices } from '../testing/core-service';
import { createBoxedVideo } from '../editing/content-kinds/boxed-video/boxed-video-kind';
import { createPicture } from '../editing/content-kinds/picture/picture-kind';
import { createVideo } from '../editing/content-kinds/video/video-kind';
import { EditorSession } from './editor-session';
import { EditorService } from './editor.service';
import { addContent } from '../model/editor/add-content';
import { TranscodingProgressionService } from './transcoding-progression.service';

it('follows videos until all are ready, also when one answer fails, and asks about no file that is still to be stored', async () => {
  vi.useFakeTimers();
  const getTranscodingStatus = vi.fn();
  const answer = (progression: UploadState) => getTranscodingStatus.mockReturnValueOnce(of({ progression, percentage: 40 }));
  fakeServices([EditorSession, TranscodingProgressionService, { provide: EditorService, useValue: { getTranscodingStatus } }]);
  const page = createEditorPage();
  const [cell] = page.layout.cells;
  const parentContent = addContent(page, 0, 'PictureContent', createPicture('a'));
  // Neither box has a progress entry, so only the first look considers them. `m7` is asked about
  // as `7`; `blob:1` is local and must never be asked about.
  for (const file of ['m7', 'blob:1']) {
    addContent(page, 0, 'BoxedVideoContent', createBoxedVideo(file, { width: 1, height: 1 }), { parentContent });
  }
  const video = addContent(page, 0, 'VideoContent', createVideo('m8'));
  cell.transcodingProgresses[video.id] = { progression: UploadState.Transcoding, percentage: 10 };
  TestBed.inject(EditorSession).open([page]);

  // Answers are used up in this order: the box is ready, the video has come to 40 percent.
  answer(UploadState.Finished);
  answer(UploadState.Transcoding);
  TestBed.inject(TranscodingProgressionService).setupProgressUpdater();
  // Zero milliseconds let the first look finish without reaching the next one.
  await vi.advanceTimersByTimeAsync(0);
  expect(getTranscodingStatus.mock.calls).toEqual([['7'], ['8']]);
  expect(cell.transcodingProgresses).toMatchObject({ [video.id]: { percentage: 40 } });

  // The looks come at 2000 and 4000 milliseconds. The first fails and leaves the entry as it was,
  // so the second asks again and deletes it.
  getTranscodingStatus.mockReturnValueOnce(throwError(() => new Error('offline')));
  answer(UploadState.Finished);
  await vi.advanceTimersByTimeAsync(4000);
  expect(cell.transcodingProgresses).toEqual({});
  // Two calls at the start and two since make four; later looks find no entry and ask nothing.
  await vi.advanceTimersByTimeAsync(10_000);
  expect(getTranscodingStatus).toHaveBeenCalledTimes(4);
});
