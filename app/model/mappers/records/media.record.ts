/**
 * Contents of pages and tasks. Unless a record is called a request, the service answers with it and takes it back
 * in the same form. `file` and `manifestFile` are ids of stored files.
 */
export interface PictureContentRecord {
  file: string;
  style: {
    /** A `ScalingMode`. */
    scaleType: number;
    /** Percent. */
    size: number;
  };
}

export interface TranscriptionDataRecord {
  text: string;
  speed: number;
  voice: string;
}

export interface AudioContentRecord {
  file: string;
  volume: number;
  startsAt: number;
  transcriptionData?: TranscriptionDataRecord | null;
}

export interface VideoContentRecord {
  manifestFile: string;
  volume: number;
  startsAt: number;
}

export interface TextStyleRecord {
  bold: boolean;
  italic: boolean;
  underline: boolean;
  fontFamily: string;
  scale: number;
  color: string;
}

export interface TextContentRecord {
  text: string;
  position: string;
  style: TextStyleRecord;
}

export interface ContentStyleRecord {
  mainContentPosition: string;
  textContentPosition: string;
}

export interface PdfContentRecord {
  file: string;
}

export interface WebContentRecord {
  url?: string | null;
  file?: string | null;
  /** "CurrentSite", "Domain" or "Whitelist". */
  restrictionType?: string | null;
  whitelist?: string[] | null;
}

export interface GameContentRecord {
  url: string;
  name: string;
}

export interface ListContentRecord {
  listId: number;
  name: string;
}

export interface YouTubeContentRecord {
  videoId: string;
  enhancedPrivacyMode: boolean;
  autoplay: boolean;
  mute: boolean;
  showControls: boolean;
  forceClosedCaptions: boolean;
  closedCaptionsLanguage?: string | null;
}

export interface SurveyReferenceRecord {
  surveyId: number;
  name: string;
}

interface QuestionMediaRecord {
  pictureContent?: PictureContentRecord | null;
  textContent?: TextContentRecord | null;
  audioContent?: AudioContentRecord | null;
  style?: ContentStyleRecord | null;
}

/** A question or answer of a survey or an open-ended question; also a simple common content. */
export interface QuestionContentRecord extends QuestionMediaRecord {
  thumbnailURL?: string | null;
}

export interface QuestionContentRequest extends QuestionMediaRecord {
  thumbnailUrl?: string | null;
}
