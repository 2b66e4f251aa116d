import type { AudioContentRecord, PictureContentRecord, TextStyleRecord, VideoContentRecord, WebContentRecord } from './media.record';

/** Percent of the picture below. Width and height are negative where a box was drawn backwards. */
export interface LocationRecord {
  x: number;
  y: number;
  width: number;
  height: number;
}

export interface BoxedContentStateStyleRecord {
  borderColor: string;
  borderSize: number;
  borderStyle: string;
  hasShadow: boolean;
  /** The last four may be missing in answers. */
  backgroundColor: string;
  backgroundOpacity: number;
  showAudioIcon: boolean;
  audioIconPosition: string;
}

export interface BoxedContentStyleRecord {
  normal: BoxedContentStateStyleRecord;
  active: BoxedContentStateStyleRecord;
  borderRadius: number;
}

interface BoxRecord {
  location: LocationRecord;
  /** Null: the panel's frame. */
  style?: BoxedContentStyleRecord | null;
}

interface PlayableBoxRecord extends BoxRecord {
  order: number;
  playWithPreviousSimultaneously: boolean;
  /** Seconds. */
  playAfterDelay: number;
}

/** Also an error of a spot-the-errors task. */
export interface BoxedAudioContentRecord extends PlayableBoxRecord {
  audioContent?: AudioContentRecord | null;
}

export interface BoxedVideoContentRecord extends PlayableBoxRecord {
  videoContent?: VideoContentRecord | null;
  transparencyMode: boolean;
}

export interface BoxedPictureContentRecord extends PlayableBoxRecord {
  scaling: number;
  audioContent?: AudioContentRecord | null;
  pictureContent?: PictureContentRecord | null;
  transparencyMode: boolean;
}

export interface BoxedWebVideoContentRecord extends PlayableBoxRecord {
  webContent?: WebContentRecord | null;
  autoFullscreen: boolean;
  transparencyMode: boolean;
}

export interface BoxedLinkContentRecord extends BoxRecord {
  order: number;
  attachmentId?: number | null;
  externalLink?: string | null;
  text: string;
}

export interface CheckboxCaptionRecord {
  text: string;
  /** A `Direction`. */
  position: number;
  style: Pick<TextStyleRecord, 'fontFamily' | 'color' | 'scale'>;
}

export interface CheckboxContentRequest extends BoxRecord {
  caption?: CheckboxCaptionRecord | null;
}

/** The service gives every checkbox its id when a page is saved. */
export interface CheckboxContentRecord extends CheckboxContentRequest {
  id: number;
}

export interface InputboxContentRequest extends BoxRecord {
  placeholder: string;
}

/** The service gives every inputbox its id when a page is saved. */
export interface InputboxContentRecord extends InputboxContentRequest {
  id: number;
}

interface PictureWithBoxes<Checkbox, Inputbox> {
  pictureContent?: PictureContentRecord | null;
  boxedAudioContents: BoxedAudioContentRecord[];
  boxedVideoContents: BoxedVideoContentRecord[];
  boxedPictureContents: BoxedPictureContentRecord[];
  checkboxContents: Checkbox[];
  inputboxContents: Inputbox[];
  boxedWebVideoContents: BoxedWebVideoContentRecord[];
  boxedLinkContents: BoxedLinkContentRecord[];
}

export type PictureWithContentsRecord = PictureWithBoxes<CheckboxContentRecord, InputboxContentRecord>;
export type PictureWithContentsRequest = PictureWithBoxes<CheckboxContentRequest, InputboxContentRequest>;
