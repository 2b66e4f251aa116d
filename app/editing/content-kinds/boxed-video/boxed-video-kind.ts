/*
 * Puts a new video into a box of the given size and links such boxes to their list in the
 * picture's request.
 */
import type { BoxedVideoContentRecord } from '../../../model/mappers/records/boxed-content.record';
import { slotIn } from '../../files/file-slot';
import { type BoxSize, locationOf, playOrder } from '../shared/new-box';
import type { BoxKind } from '../content-kind';
import { createVideo } from '../video/video-kind';

/**
 * The size has no default, unlike that of a boxed picture, so the caller must know it before the
 * box is made. `order` is 0 unless told otherwise.
 */
export function createBoxedVideo(manifestFile: string, { width, height }: BoxSize, order = 0): BoxedVideoContentRecord {
  return {
    order,
    location: locationOf(width, height),
    videoContent: createVideo(manifestFile),
    style: null,
    transparencyMode: false,
    ...playOrder(),
  };
}

export const boxedVideoKind: BoxKind<'BoxedVideoContent'> = {
  name: 'Videobox',
  icon: 'boxed_video',
  files: ({ videoContent }) => ({ main: slotIn('videos', videoContent) }),
  read: (picture) => picture.boxedVideoContents,
  write: (picture, { content }) => picture.boxedVideoContents.push(content),
};
