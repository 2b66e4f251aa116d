import { isWebAddress } from '../../core/platform/http/safe-address';

export interface FrameSize {
  width: string;
  height: string;
}

export interface StoredDocument {
  text: string;
  /** Absent: the document fills its cell. */
  size: FrameSize | undefined;
  /** The document holds nothing but a frame with this web address. */
  frameAddress: string | undefined;
}

/** Pixels, where nothing else is said. */
const defaultFontSize = 16;

/**
 * What the page must know of a document that staff have stored, often the embed code of another site. The document is
 * shown in a frame that can't be looked into, so that its scripts can't look out; hence it is read from the text.
 */
export function readDocument(text: string): StoredDocument {
  const { body } = new DOMParser().parseFromString(text, 'text/html');
  const frame = body.querySelector('iframe');
  const size = frame ? sizeOf(frame, body) : undefined;
  const frameAddress = isWebAddress(frame?.src) && isAlone(body) ? frame?.src : undefined;
  // A parsed document that holds a player is never freed, and terminals run for weeks.
  body.querySelectorAll('video, audio').forEach((player) => player.remove());
  return { text, size, frameAddress };
}

/** A frame of fixed size brings a line and a link below it, as embed codes do. */
function sizeOf(frame: HTMLIFrameElement, body: HTMLElement): FrameSize | undefined {
  const height = frame.style.height || frame.getAttribute('height') || '';
  const width = frame.style.width || frame.getAttribute('width') || '100%';
  if (height.endsWith('%')) return { height, width: cssLength(width) };
  if (!parseFloat(height)) return undefined;
  const lineBreak = body.querySelector('br') ? 1.5 * defaultFontSize : 0;
  const link = body.querySelector('a') ? 1.25 * defaultFontSize : 0;
  return { height: `${parseFloat(height) + lineBreak + link + 10}px`, width: cssLength(width) };
}

function cssLength(length: string): string {
  return /^[\d.]+$/.test(length) ? `${length}px` : length;
}

/** Whether its only frame is all that the document shows, but for a link below it. */
function isAlone(body: HTMLElement): boolean {
  body.querySelectorAll('script, style, a, br').forEach((element) => element.remove());
  return !body.textContent?.trim() && body.querySelectorAll('iframe, img, video, audio, object, embed').length === 1;
}
