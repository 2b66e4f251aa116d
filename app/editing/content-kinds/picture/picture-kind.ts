import { isLocalAddress } from '../../../model/mappers/file-reference';
import type { PictureContentRecord } from '../../../model/mappers/records/media.record';
import { ScalingMode } from '../../../model/options/scaling-mode';
import { slotIn } from '../../files/file-slot';
import { writeBox } from '../box-kinds';
import type { MainKind } from '../content-kind';
import { measurePictureSize } from './picture-size';

/** Its size is known once the browser has read the picture. */
export function createPicture(file: string): PictureContentRecord {
  const picture = { file, style: { size: 100, scaleType: ScalingMode.ScaleToFit } };
  // Others can't be read without their service. They are as large as their place allows.
  if (isLocalAddress(file)) {
    measurePictureSize(file).then(
      (size) => (picture.style.size = size),
      () => undefined, // no picture, such as a PDF
    );
  }
  return picture;
}

export const pictureKind: MainKind<'PictureContent'> = {
  name: 'Bild',
  icon: 'picture',
  files: (picture) => ({ main: slotIn('pictures', picture) }),
  read: (request) => request.pictureContents,
  write: (request, { content, childrenContents }) => {
    if (!childrenContents.length) {
      if (content.file) request.pictureContents.push(content);
      return;
    }
    const picture = {
      // The boxes outlive a picture that is gone.
      pictureContent: content.file ? content : undefined,
      boxedAudioContents: [],
      boxedVideoContents: [],
      boxedPictureContents: [],
      checkboxContents: [],
      inputboxContents: [],
      boxedWebVideoContents: [],
      boxedLinkContents: [],
    };
    for (const box of childrenContents) writeBox(picture, box);
    request.pictureWithContents.push(picture);
  },
};
