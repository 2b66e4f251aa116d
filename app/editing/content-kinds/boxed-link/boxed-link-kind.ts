/*
 * Builds the record of a new link box, with a caption and an address to start from, and finds such
 * boxes in a picture's request.
 */
import type { BoxedLinkContentRecord } from '../../../model/mappers/records/boxed-content.record';
import { locationOf } from '../shared/new-box';
import type { BoxKind } from '../content-kind';

export function createBoxedLink(
  location = locationOf(30, 10),
  text = 'Externer Link',
  externalLink = 'https://www.example.org',
): BoxedLinkContentRecord {
  return { location, style: null, text, externalLink, attachmentId: null, order: 0 };
}

/**
 * Declares no `files`: the record can refer to an attachment, but by its id.
 */
export const boxedLinkKind: BoxKind<'BoxedLinkContent'> = {
  name: 'Linkbox',
  icon: 'link',
  read: (picture) => picture.boxedLinkContents,
  write: (picture, { content }) => picture.boxedLinkContents.push(content),
};
