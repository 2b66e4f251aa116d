/*
 * Makes a box for web content that the caller has already built, and links such boxes to their
 * list in the picture's request. The kind declares no files of its own.
 */
import type { BoxedWebVideoContentRecord } from '../../../model/mappers/records/boxed-content.record';
import type { WebContentRecord } from '../../../model/mappers/records/media.record';
import { type BoxSize, locationOf, playOrder } from '../shared/new-box';
import type { BoxKind } from '../content-kind';

export function createBoxedWebVideo(
  webContent: WebContentRecord,
  autoFullscreen: boolean,
  transparencyMode: boolean,
  { width, height }: BoxSize,
  order = 0,
  playWithPrevious?: boolean,
  playAfterDelay?: number,
): BoxedWebVideoContentRecord {
  // The web content is taken over as it is, not copied, so a later change to the caller's object
  // shows in the box too.
  return {
    location: locationOf(width, height),
    style: null,
    order,
    webContent,
    autoFullscreen,
    transparencyMode,
    ...playOrder(playWithPrevious, playAfterDelay),
  };
}

export const boxedWebVideoKind: BoxKind<'BoxedWebVideoContent'> = {
  name: 'Webvideobox',
  icon: 'boxed_video',
  read: (picture) => picture.boxedWebVideoContents,
  write: (picture, { content }) => picture.boxedWebVideoContents.push(content),
};
