/*
 * Reads the boxes that lie on a picture, and their frames, from the service's records into model
 * objects, and writes frames back. Each kind of box has its own function, built from shared
 * helpers for order, place, own frame and timing. A missing sound, picture, video or web page
 * leaves its box in place with null. The constructors take their arguments by position, so the
 * order of the helpers' results counts.
 */
import { BoxedContentStateStyle, BoxedContentStyle } from '../boxed-contents/boxed-content-style';
import { BoxedAudioContent } from '../contents/boxed-audio-content';
import { BoxedLinkContent } from '../contents/boxed-link-content';
import { BoxedPictureContent } from '../contents/boxed-picture-content';
import { BoxedVideoContent } from '../contents/boxed-video-content';
import { BoxedWebVideoContent } from '../contents/boxed-web-video-content';
import { CheckboxContent } from '../contents/checkbox-content';
import { InputboxContent } from '../contents/inputbox-content';
import { TextContent } from '../contents/text-content';
import { DefaultBoxedContentStyle } from '../options/default-boxed-content-style';
import { Direction } from '../options/direction';
import { fromAudioContentDto } from './audio-content.mapper';
import { fromDrawnLocationDto, fromLocationDto } from './box-location.mapper';
import { fromPictureContentDto } from './picture-content.mapper';
import { type Incomplete, given } from './reading';
import type {
  BoxedAudioContentRecord,
  BoxedContentStateStyleRecord,
  BoxedContentStyleRecord,
  BoxedLinkContentRecord,
  BoxedPictureContentRecord,
  BoxedVideoContentRecord,
  BoxedWebVideoContentRecord,
  CheckboxContentRecord,
  InputboxContentRecord,
} from './records/boxed-content.record';
import { fromVideoContentDto } from './video-content.mapper';
import { fromWebContentDto } from './web-content.mapper';

/**
 * Reads a complete frame, for callers that need one in any case. The two states are filled up
 * separately, each from its own default. Boxes that may go without a frame come through
 * fromOwnStyleDto instead.
 */
export function fromBoxedContentStyleDto(record: Incomplete<BoxedContentStyleRecord>): BoxedContentStyle {
  return new BoxedContentStyle(
    fromStateStyleDto(record.normal, DefaultBoxedContentStyle.normal),
    fromStateStyleDto(record.active, DefaultBoxedContentStyle.active),
    record.borderRadius ?? 0,
  );
}

function fromStateStyleDto(
  record: Incomplete<BoxedContentStateStyleRecord> | null | undefined,
  substitute: BoxedContentStateStyleRecord,
): BoxedContentStateStyle {
  // A state that is missing altogether becomes the substitute, with its shadow and background too.
  // One that is there but incomplete takes just its border from the substitute: with only
  // borderSize 3 it keeps the 3, gets the default colour and border style, no shadow, and a white
  // background of opacity 0, which can't be seen.
  const state = given(record, substitute, 'frame of a box');
  return new BoxedContentStateStyle(
    given(state.borderColor, substitute.borderColor, 'border colour of a box'),
    given(state.borderSize, substitute.borderSize, 'border size of a box'),
    given(state.borderStyle, substitute.borderStyle, 'border style of a box'),
    state.hasShadow ?? false,
    // Frames made before boxes had a background and a loudspeaker lack the rest.
    state.backgroundColor ?? '#ffffff',
    state.backgroundOpacity ?? 0,
    state.showAudioIcon ?? false,
    state.audioIconPosition ?? 'bottom-right',
  );
}

/**
 * Writes every field, also those that reading filled in. An old frame without a background colour
 * therefore goes back with '#ffffff' once it is saved.
 */
export function toBoxedContentStyleRequest(style: BoxedContentStyle): BoxedContentStyleRecord {
  return {
    borderRadius: style.borderRadius,
    normal: toStateStyleRequest(style.normal),
    active: toStateStyleRequest(style.active),
  };
}

function toStateStyleRequest(state: BoxedContentStateStyle): BoxedContentStateStyleRecord {
  return {
    borderColor: state.borderColor,
    borderSize: state.borderSize,
    borderStyle: state.borderStyle,
    hasShadow: state.hasShadow,
    backgroundColor: state.backgroundColor,
    backgroundOpacity: state.backgroundOpacity,
    showAudioIcon: state.showAudioIcon,
    audioIconPosition: state.audioIconPosition,
  };
}

/** A box without a frame of its own has null here and takes its panel's. */
function fromOwnStyleDto(record: Incomplete<BoxedContentStyleRecord> | null | undefined): BoxedContentStyle | null {
  // The test must come before the reading, because fromBoxedContentStyleDto would make a full
  // default frame even of an empty record.
  return record ? fromBoxedContentStyleDto(record) : null;
}

export function fromBoxedAudioContentDto(record: Incomplete<BoxedAudioContentRecord>): BoxedAudioContent {
  return new BoxedAudioContent(...readBoxedAudio(record));
}

/** The fields of a box with a sound, for the classes built like it. */
export function readBoxedAudio(record: Incomplete<BoxedAudioContentRecord>): ConstructorParameters<typeof BoxedAudioContent> {
  // The tuple has to follow the constructor of BoxedAudioContent; the return type makes the
  // compiler check this. The sound reader gives undefined for no sound, while the model holds
  // null.
  return [
    readOrder(record),
    fromDrawnLocationDto(record.location),
    fromAudioContentDto(record.audioContent) ?? null,
    fromOwnStyleDto(record.style),
    ...readTiming(record),
  ];
}

/**
 * The prefix is passed on to the video's mapper; nothing else in the box needs it.
 */
export function fromBoxedVideoContentDto(record: Incomplete<BoxedVideoContentRecord>, videoPrefix: string): BoxedVideoContent {
  return new BoxedVideoContent(
    readOrder(record),
    fromDrawnLocationDto(record.location),
    record.videoContent ? fromVideoContentDto(record.videoContent, videoPrefix) : null,
    fromOwnStyleDto(record.style),
    record.transparencyMode ?? false,
    ...readTiming(record),
  );
}

export function fromBoxedPictureContentDto(record: Incomplete<BoxedPictureContentRecord>, picturePrefix: string): BoxedPictureContent {
  // Both a sound and a picture can be absent, independently of each other. The timing pair is
  // spread last, as with the other boxes that play.
  return new BoxedPictureContent(
    readOrder(record),
    fromDrawnLocationDto(record.location),
    given(record.scaling, 0.25, 'growth of a picture in a box'),
    fromAudioContentDto(record.audioContent) ?? null,
    record.pictureContent ? fromPictureContentDto(record.pictureContent, picturePrefix) : null,
    fromOwnStyleDto(record.style),
    record.transparencyMode ?? false,
    ...readTiming(record),
  );
}

/** Its web page keeps the bare id of a stored document, and its place stays as it was drawn. */
export function fromBoxedWebVideoContentDto(record: Incomplete<BoxedWebVideoContentRecord>): BoxedWebVideoContent {
  return new BoxedWebVideoContent(
    readOrder(record),
    fromLocationDto(record.location),
    record.webContent ? fromWebContentDto(record.webContent, '') : null,
    fromOwnStyleDto(record.style),
    record.autoFullscreen ?? false,
    record.transparencyMode ?? false,
    ...readTiming(record),
  );
}

export function fromBoxedLinkContentDto(record: Incomplete<BoxedLinkContentRecord>): BoxedLinkContent {
  // The place isn't normalized: a width of -20 stays -20, where a checkbox at x 80 would become
  // one at x 60 with width 20. Absent targets and an absent frame are undefined here, not null as
  // in the other boxes, and the request mapper turns them back.
  return new BoxedLinkContent(
    readOrder(record),
    fromLocationDto(record.location),
    record.attachmentId ?? undefined,
    record.externalLink ?? undefined,
    given(record.text, '', 'text of a link'),
    fromOwnStyleDto(record.style) ?? undefined,
  );
}

export function fromCheckboxContentDto(record: Incomplete<CheckboxContentRecord>): CheckboxContent {
  // Without a caption the empty object makes all three undefined, and each then gets its own
  // default below. A caption with nothing but the text 'Ja' stands to the east in black Arial at
  // scale 1.
  const { text, position, style } = record.caption ?? {};
  return new CheckboxContent(
    given(record.id, 0, 'id of a checkbox'),
    fromDrawnLocationDto(record.location),
    fromOwnStyleDto(record.style),
    new TextContent(text ?? '', position ?? Direction.East, {
      fontFamily: style?.fontFamily ?? 'Arial',
      color: style?.color ?? 'black',
      scale: style?.scale ?? 1,
    }),
  );
}

/**
 * The id is read but isn't part of the request that stores the picture.
 */
export function fromInputboxContentDto(record: Incomplete<InputboxContentRecord>): InputboxContent {
  return new InputboxContent(
    given(record.id, 0, 'id of an inputbox'),
    fromDrawnLocationDto(record.location),
    fromOwnStyleDto(record.style),
    record.placeholder ?? '',
  );
}

function readOrder(record: { order?: number | null }): number {
  // Boxes that lack an order all get 0, so the number alone doesn't tell them apart.
  return given(record.order, 0, 'order of a box');
}

/**
 * Asks for no more than the two fields, so that records of different kinds of boxes fit. The
 * result is spread into constructors as their last two arguments; changing its order means
 * changing those classes.
 */
function readTiming(record: {
  playWithPreviousSimultaneously?: boolean | null;
  playAfterDelay?: number | null;
}): [playWithPreviousSimultaneously: boolean, playAfterDelay: number] {
  return [record.playWithPreviousSimultaneously ?? false, record.playAfterDelay ?? 0];
}
