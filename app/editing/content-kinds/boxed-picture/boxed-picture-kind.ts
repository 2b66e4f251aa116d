/*
 * Builds the record of a new picture box and tells the editor which files it names and where it
 * lies in the picture's request. The optional play settings go through `playOrder`, which other
 * boxes that are played use too.
 */
import type { BoxedPictureContentRecord } from '../../../model/mappers/records/boxed-content.record';
import { ScalingMode } from '../../../model/options/scaling-mode';
import { slotIn } from '../../files/file-slot';
import { locationOf, playOrder } from '../shared/new-box';
import type { BoxKind } from '../content-kind';

/** The canvas makes a box without a size of its own (-1) as large as its picture. */
export function createBoxedPicture(
  file: string,
  order = 0,
  location = locationOf(-1, -1),
  scaling = 0.25,
  transparencyMode = false,
  playWithPrevious?: boolean,
  playAfterDelay?: number,
): BoxedPictureContentRecord {
  // The outer `style` belongs to the box, the inner one to the picture in it; only the inner one
  // has values at first.
  return {
    order,
    scaling,
    pictureContent: { file, style: { scaleType: ScalingMode.ScaleToFit, size: 0 } },
    location,
    audioContent: null,
    style: null,
    transparencyMode,
    ...playOrder(playWithPrevious, playAfterDelay),
  };
}

export const boxedPictureKind: BoxKind<'BoxedPictureContent'> = {
  name: 'Bilderbox',
  icon: 'boxed_picture',
  // Unlike other boxes, this one may bring a sound beside its main file. A new box has none, so
  // the slot is then made from null.
  files: ({ pictureContent, audioContent }) => ({ main: slotIn('pictures', pictureContent), sound: slotIn('audios', audioContent) }),
  read: (picture) => picture.boxedPictureContents,
  write: (picture, { content }) => picture.boxedPictureContents.push(content),
};
