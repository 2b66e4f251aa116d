import type { PictureContent } from '../contents/picture-content';
import { ScalingMode } from '../options/scaling-mode';
import { fileReference, prefixFileReference } from './file-reference';
import { type Incomplete, given } from './reading';
import type { PictureContentRecord } from './records/media.record';

/**
 * No picture for a record without one and for the address of a local file: such an address was stored by accident
 * and means nothing on any other day or machine.
 */
export function fromPictureContentDto(
  record: Incomplete<PictureContentRecord> | null | undefined,
  prefix: string,
): PictureContent | undefined {
  if (!record || record.file?.startsWith('blob')) return undefined;
  return {
    filePath: prefixFileReference(record.file, prefix),
    style: {
      scaleType: given(record.style?.scaleType, ScalingMode.ScaleToFit, 'picture scale type'),
      size: given(record.style?.size, 100, 'picture size'),
    },
  };
}

export function toPictureContentRequest(picture: PictureContent): PictureContentRecord {
  const { size, scaleType } = picture.style;
  return { file: fileReference(picture.filePath), style: { size, scaleType } };
}
