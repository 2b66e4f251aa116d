import type { QuestionContent } from '../../model/contents/question-content';

/** One item of a task or survey. Its sound and its video belong to the host, which decides what a touch does. */
export type ItemContent = Pick<QuestionContent, 'pictureContent' | 'textContent' | 'audioContent' | 'style'>;

interface GridLines {
  gridRowStart: string;
  gridRowEnd: string;
  gridColumnStart: string;
  gridColumnEnd: string;
}

/** The value of `grid-area`. */
export function areaOf({ gridRowStart, gridColumnStart, gridRowEnd, gridColumnEnd }: GridLines): string {
  return [gridRowStart, gridColumnStart, gridRowEnd, gridColumnEnd].join(' / ');
}
