import type { AudioContent } from '../model/contents/audio-content';
import { BoxedVideoContent } from '../model/contents/boxed-video-content';
import { BoxedWebVideoContent } from '../model/contents/boxed-web-video-content';
import type { PictureWithSubContent } from '../model/contents/picture-with-sub-content';

/** Boxes that start at the same moment. */
export interface BoxStart {
  /** Milliseconds after the start of the group. */
  delay: number;
  sounds: AudioContent[];
  /** Manifest URLs. */
  videos: string[];
  webVideos: BoxedWebVideoContent[];
}

/** What the boxes of a picture play, in their order: one group after the other, the boxes of a group side by side. */
export function groupBoxes(picture: PictureWithSubContent): BoxStart[][] {
  const boxes = [
    ...picture.boxedAudioContents,
    ...picture.boxedPictureContents.filter(({ audioContent }) => !!audioContent),
    ...picture.boxedVideoContents,
    ...picture.boxedWebVideoContents,
  ].sort((a, b) => a.order - b.order);
  const groups: BoxStart[][] = [];
  /** People write one text into several boxes that belong together; it is spoken once. */
  let lastText: string | undefined;
  for (const box of boxes) {
    const isCompanion = groups.length > 0 && box.playWithPreviousSimultaneously;
    if (!isCompanion) groups.push([]);
    const start = startAfter(groups[groups.length - 1], isCompanion ? Math.max(0, box.playAfterDelay || 0) * 1000 : 0);
    if (box instanceof BoxedVideoContent) {
      if (box.videoContent?.manifestUrl) start.videos.push(box.videoContent.manifestUrl);
    } else if (box instanceof BoxedWebVideoContent) {
      start.webVideos.push(box);
    } else if (box.audioContent) {
      const text = box.audioContent.transcriptionData?.text;
      if (!text || text !== lastText) start.sounds.push(box.audioContent);
      lastText = text;
    }
  }
  return groups;
}

function startAfter(group: BoxStart[], delay: number): BoxStart {
  let start = group.find((other) => other.delay === delay);
  if (!start) group.push((start = { delay, sounds: [], videos: [], webVideos: [] }));
  return start;
}
