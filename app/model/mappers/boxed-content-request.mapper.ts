/*
 * Builds the request that stores a picture together with the boxes lying on it. One function walks
 * through the lists of boxes by kind and hands places, frames, sounds, pictures, videos and web
 * pages to the mappers for those parts. It is the counterpart of the functions that read boxes,
 * and it leaves out what the service isn't sent, such as the ids of checkboxes and inputboxes.
 */
import type { BoxedAudioContent } from '../contents/boxed-audio-content';
import type { BoxedContentStyle } from '../boxed-contents/boxed-content-style';
import type { PictureWithSubContent } from '../contents/picture-with-sub-content';
import { toAudioContentRequest } from './audio-content.mapper';
import { toLocationRequest } from './box-location.mapper';
import { toBoxedContentStyleRequest } from './boxed-content.mapper';
import { toPictureContentRequest } from './picture-content.mapper';
import type { BoxedAudioContentRecord, PictureWithContentsRequest } from './records/boxed-content.record';
import { toVideoContentRequest } from './video-content.mapper';
import { toWebContentRequest } from './web-content.mapper';

/**
 * Used for each sound box of a picture below. A box whose sound is still missing passes its null
 * on, so the box itself isn't lost.
 */
export function toBoxedAudioContentRequest(box: BoxedAudioContent): BoxedAudioContentRecord {
  return {
    order: box.order,
    location: toLocationRequest(box.location),
    audioContent: box.audioContent && toAudioContentRequest(box.audioContent),
    style: toOwnStyleRequest(box.style),
    playWithPreviousSimultaneously: box.playWithPreviousSimultaneously,
    playAfterDelay: box.playAfterDelay,
  };
}

export function toPictureWithContentsRequest(picture: PictureWithSubContent): PictureWithContentsRequest {
  // Each list keeps its order, and an empty list is sent as an empty one. Checkboxes and
  // inputboxes have neither order nor timing in the request, and links have an order but no
  // timing. A link's target is undefined in the model where it is absent, and is turned back into
  // null here: a link with just an externalLink goes out with attachmentId null.
  return {
    pictureContent: picture.pictureContent && toPictureContentRequest(picture.pictureContent),
    boxedAudioContents: picture.boxedAudioContents.map(toBoxedAudioContentRequest),
    boxedVideoContents: picture.boxedVideoContents.map((box) => ({
      order: box.order,
      location: toLocationRequest(box.location),
      videoContent: box.videoContent && toVideoContentRequest(box.videoContent),
      style: toOwnStyleRequest(box.style),
      transparencyMode: box.transparencyMode,
      playWithPreviousSimultaneously: box.playWithPreviousSimultaneously,
      playAfterDelay: box.playAfterDelay,
    })),
    boxedPictureContents: picture.boxedPictureContents.map((box) => ({
      order: box.order,
      location: toLocationRequest(box.location),
      scaling: box.scaling,
      audioContent: box.audioContent && toAudioContentRequest(box.audioContent),
      pictureContent: box.pictureContent ? toPictureContentRequest(box.pictureContent) : null,
      style: toOwnStyleRequest(box.style),
      transparencyMode: box.transparencyMode,
      playWithPreviousSimultaneously: box.playWithPreviousSimultaneously,
      playAfterDelay: box.playAfterDelay,
    })),
    checkboxContents: picture.checkboxContents.map(({ location, style, caption }) => ({
      location: toLocationRequest(location),
      style: toOwnStyleRequest(style),
      caption: {
        text: caption.text,
        position: caption.position,
        style: { color: caption.style.color, fontFamily: caption.style.fontFamily, scale: caption.style.scale },
      },
    })),
    inputboxContents: picture.inputboxContents.map(({ location, style, placeholder }) => ({
      location: toLocationRequest(location),
      style: toOwnStyleRequest(style),
      placeholder,
    })),
    boxedWebVideoContents: picture.boxedWebVideoContents.map((box) => ({
      order: box.order,
      location: toLocationRequest(box.location),
      style: toOwnStyleRequest(box.style),
      webContent: box.webContent && toWebContentRequest(box.webContent),
      autoFullscreen: box.autoFullscreen,
      transparencyMode: box.transparencyMode,
      playWithPreviousSimultaneously: box.playWithPreviousSimultaneously,
      playAfterDelay: box.playAfterDelay,
    })),
    boxedLinkContents: picture.boxedLinkContents.map((box) => ({
      attachmentId: box.attachmentId ?? null,
      externalLink: box.externalLink ?? null,
      location: toLocationRequest(box.location),
      order: box.order,
      text: box.text,
      style: toOwnStyleRequest(box.style),
    })),
  };
}

function toOwnStyleRequest(style: BoxedContentStyle | null | undefined) {
  // Null has to stay null: a default frame sent in its place would be stored as the box's own, and
  // the box would no longer take its panel's. Links hold undefined instead of null for this, hence
  // both are accepted.
  return style ? toBoxedContentStyleRequest(style) : null;
}
