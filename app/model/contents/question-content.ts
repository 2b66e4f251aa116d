import { defaultFontFamily } from '../options/defaults';
import type { AudioContent } from './audio-content';
import type { ContentStyle } from './content-style';
import type { PictureContent } from './picture-content';
import type { TextContent } from './text-content';

/** A question or an answer of a survey or of an open-ended question; also the tile of a learning path. */
export interface QuestionContent {
  pictureContent?: PictureContent;
  textContent?: TextContent;
  audioContent?: AudioContent;
  style?: ContentStyle;
  thumbnailUrl?: string;
}

export function createTextQuestionContent(text: string): QuestionContent {
  return {
    audioContent: undefined,
    pictureContent: undefined,
    style: { mainContentPosition: 'center', textContentPosition: 'bottom-middle' },
    textContent: {
      text,
      position: 'Center',
      style: {
        bold: false,
        italic: false,
        underline: false,
        color: 'black',
        scale: 1,
        fontFamily: defaultFontFamily,
      },
    },
    thumbnailUrl: undefined,
  };
}
