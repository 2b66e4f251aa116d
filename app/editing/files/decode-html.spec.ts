/*
 * Checks that one German page, written in three encodings, is read as the same text.
 */
import { decodeHtml } from './decode-html';

const text = (charset: string) => `<meta charset="${charset}"><p>Grüße</p>`;
const oneByteEach = (letters: string) => Uint8Array.from(letters, (letter) => letter.charCodeAt(0));
/**
 * Low byte first; the leading mark becomes FF FE, and its FF makes decodeHtml choose utf-16le.
 */
const twoBytesEach = (letters: string) =>
  Uint8Array.from([...`\uFEFF${letters}`].flatMap((letter) => [letter.charCodeAt(0) & 255, letter.charCodeAt(0) >> 8]));

it.each([
  ['UTF-8', new TextEncoder().encode(text('utf-8'))],
  ['the letters of old German programs', oneByteEach(text('iso-8859-1'))],
  ['two bytes a letter', twoBytesEach(text('unicode'))],
])('reads web pages written in %s', (_, bytes) => {
  // The charset named in the page is expected to become utf-8, too.
  expect(decodeHtml(bytes.buffer as ArrayBuffer)).toBe(text('utf-8'));
});
