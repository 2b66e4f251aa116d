import type { PanelContentDescriptor } from '../model/board/panel-content-descriptor';
import type { PanelSettings } from '../model/board/panel-settings';
import type { CompositionContent } from '../model/contents/composition-content';
import type { PictureWithSubContent } from '../model/contents/picture-with-sub-content';
import { isTaskContent } from '../model/tasks/is-task-content';

/** What the play button, the timers and the zoom need to know of a page. */
export interface PageTraits {
  /** Seconds until the next page follows by itself; 0: never, as on pages with a task or a game. */
  interval: number;
  /** Some picture has boxes that can be played. */
  hasBoxes: boolean;
  /** Something can be heard: a sound, a video or the boxes on a picture. */
  hasSound: boolean;
  hasVideo: boolean;
  /** A stored document. */
  hasDocument: boolean;
  hasGame: boolean;
  /** H5P contents count as films and games, which take care of themselves. */
  hasTask: boolean;
  hasText: boolean;
  /** Something is worth looking at closely. */
  isZoomable: boolean;
}

export function pageTraits(page: PanelContentDescriptor, { pageInterval }: Pick<PanelSettings, 'pageInterval'>): PageTraits {
  const contents = page.layoutContent.cells.map(({ content }) => content);
  const first: CompositionContent | undefined = contents[0];
  const hasBoxes = contents.some(({ pictureWithSubContents }) => pictureWithSubContents.some(canPlay));
  const hasVideo = contents.some(({ videoContents }) => videoContents.length > 0);
  const hasGame = !!first && first.gameContents.length > 0;
  const hasTask = isTaskContent(first) && !first?.h5pTaskContent;
  return {
    interval: hasGame || hasTask ? 0 : (page.interval ?? pageInterval ?? 0),
    hasBoxes,
    hasSound: hasBoxes || hasVideo || contents.some(({ audioContents }) => audioContents.length > 0),
    hasVideo,
    hasDocument: !!first?.webContents.some(({ filePath }) => filePath),
    hasGame,
    hasTask,
    hasText: !!first && first.textContents.length > 0,
    isZoomable: !!first && first.pictureContents.length + first.pictureWithSubContents.length + first.pdfContents.length > 0,
  };
}

/** Boxes to tick, to fill in or to follow are silent. */
function canPlay(picture: PictureWithSubContent): boolean {
  const { boxedAudioContents, boxedPictureContents, boxedVideoContents, boxedWebVideoContents } = picture;
  return (
    boxedAudioContents.length + boxedVideoContents.length + boxedWebVideoContents.length > 0 ||
    boxedPictureContents.some(({ audioContent }) => audioContent)
  );
}
