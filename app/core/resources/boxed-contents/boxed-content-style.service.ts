/*
 * Builds new records field by field, down to the nested location, style and caption. Fields that
 * aren't named are dropped, except in a caption, which is spread. Frames also pass through
 * normalizeFrame, so a copied frame can differ from its original where a value was out of range.
 */
import { Injectable } from '@angular/core';
import { normalizeFrame } from '../../../model/boxed-contents/box-frame';
import type {
  BoxedContentStateStyleRecord,
  BoxedContentStyleRecord,
  CheckboxContentRequest,
  InputboxContentRequest,
  LocationRecord,
} from '../../../model/mappers/records/boxed-content.record';
import type {
  AudioContentRecord,
  PictureContentRecord,
  TextContentRecord,
  VideoContentRecord,
} from '../../../model/mappers/records/media.record';

/** Copies the records that editors work on, so that a style or content given to another box isn't shared with it. */
@Injectable({ providedIn: 'root' })
export class BoxedContentStyleService {
  /**
   * Both states are copied before normalizeFrame gets them, so whatever it does can't reach the
   * original's states.
   */
  clonePutBoxedContentStyleRequest(style: BoxedContentStyleRecord): BoxedContentStyleRecord {
    return normalizeFrame({
      borderRadius: style.borderRadius,
      normal: cloneState(style.normal),
      active: cloneState(style.active),
    });
  }

  /**
   * A missing style becomes null and a missing caption undefined. The caption's style is spread
   * separately, because a spread copies one level only and both captions would share it otherwise.
   */
  clonePutCheckboxContentRequest({ location, style, caption }: CheckboxContentRequest): CheckboxContentRequest {
    return {
      location: cloneLocation(location),
      style: style ? this.clonePutBoxedContentStyleRequest(style) : null,
      caption: caption ? { ...caption, style: { ...caption.style } } : undefined,
    };
  }

  clonePutInputboxContentRequest({ location, style, placeholder }: InputboxContentRequest): InputboxContentRequest {
    return {
      location: cloneLocation(location),
      style: style ? this.clonePutBoxedContentStyleRequest(style) : null,
      placeholder,
    };
  }

  /**
   * The style is a new object, while file is handed on as it is.
   */
  clonePutPictureContentRequest({ file, style }: PictureContentRecord): PictureContentRecord {
    return { file, style: { size: style.size, scaleType: style.scaleType } };
  }

  clonePutTextContentRequest({ text, style, position }: TextContentRecord): TextContentRecord {
    const { bold, italic, underline, fontFamily, scale, color } = style;
    return { text, style: { bold, italic, underline, fontFamily, scale, color }, position };
  }

  /**
   * Without transcription data the key stays, with the value undefined.
   */
  clonePutAudioContentRequest({ file, volume, startsAt, transcriptionData }: AudioContentRecord): AudioContentRecord {
    return {
      file,
      volume,
      startsAt,
      transcriptionData: transcriptionData
        ? { text: transcriptionData.text, voice: transcriptionData.voice, speed: transcriptionData.speed }
        : undefined,
    };
  }

  clonePutVideoContentRequest({ manifestFile, volume, startsAt }: VideoContentRecord): VideoContentRecord {
    return { manifestFile, volume, startsAt };
  }
}

function cloneLocation({ x, y, width, height }: LocationRecord): LocationRecord {
  return { x, y, width, height };
}

/**
 * An optional field added to the record has to be added here too, or copies lose it silently.
 */
function cloneState(state: BoxedContentStateStyleRecord): BoxedContentStateStyleRecord {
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
