import { strFromU8, strToU8, unzipSync, zipSync } from 'fflate';
import { Refusal } from '../store/refusal';

/** Word-processor documents keep their text there. */
const textPart = 'word/document.xml';
const partsWithText = /^word\/(document|header\d*|footer\d*|footnotes|endnotes)\.xml$/;
/** Bytes, unpacked: small documents could hold more than the memory. */
const largestDocument = 200_000_000;

/** Fills the places `<<name>>` of a document. A paragraph with the place of a list is repeated for each of its texts. */
export function fillDocument(document: Uint8Array, replacements: Record<string, string>, replicas: Record<string, string[]>): Uint8Array {
  const parts = unpack(document);
  const fill = (paragraph: string) => {
    const list = Object.keys(replicas).find((name) => placesIn(paragraph).some((place) => place.name === name));
    if (!list) return fillParagraph(paragraph, replacements);
    // Cells and text boxes need a paragraph, also where there is nothing to list.
    return replicas[list]!.map((text) => fillParagraph(paragraph, { ...replacements, [list]: text })).join('') || '<w:p/>';
  };
  for (const name of Object.keys(parts).filter((each) => partsWithText.test(each))) {
    parts[name] = strToU8(eachParagraph(strFromU8(parts[name]!), fill));
  }
  return zipSync(parts);
}

/** Whether places in it can be filled. */
export function isDocument(bytes: Uint8Array): boolean {
  try {
    return textPart in unpack(bytes);
  } catch (error) {
    if (error instanceof Refusal) throw error;
    return false;
  }
}

function unpack(document: Uint8Array): Record<string, Uint8Array> {
  let size = 0;
  return unzipSync(document, {
    filter: ({ originalSize }) => {
      size += originalSize;
      if (size > largestDocument) throw new Refusal(413, 'Das Dokument ist zu groß.');
      return true;
    },
  });
}

/** Changes each paragraph by itself: those with a text box hold others. */
function eachParagraph(text: string, change: (paragraph: string) => string): string {
  const inner: string[] = [];
  const open = [''];
  let end = 0;
  for (const { 0: tag, index } of text.matchAll(/<w:p(?: [^>]*)?>|<\/w:p>/g)) {
    open[open.length - 1] += text.slice(end, index);
    end = index + tag.length;
    if (tag.endsWith('/>')) open[open.length - 1] += tag;
    else if (tag !== '</w:p>') open.push(tag);
    else {
      // XML knows no such sign: it holds the place of what has been changed.
      const paragraph = change(open.pop() + tag).replaceAll(/\0(\d+)\0/g, (_, place: string) => inner[Number(place)]!);
      if (open.length > 1) open[open.length - 1] += `\0${inner.push(paragraph) - 1}\0`;
      else open[0] += paragraph;
    }
  }
  return open.join('') + text.slice(end);
}

const texts = /<w:t(?: [^>]*)?>([^<]*)<\/w:t>/g;

/** Word-processors cut a text wherever somebody has paused or a word seems wrong, also in the midst of a place. */
function placesIn(paragraph: string) {
  const whole = [...paragraph.matchAll(texts)].map(([, text]) => text).join('');
  return [...whole.matchAll(/&lt;&lt;(\w+)(?:&gt;|>){2}/g)].map(({ 0: { length }, 1: name, index }) => ({
    name: name!,
    start: index,
    end: index + length,
  }));
}

/** What stands for a place goes where it begins, and looks as that does. */
function fillParagraph(paragraph: string, values: Record<string, string>): string {
  const places = placesIn(paragraph).filter(({ name }) => Object.hasOwn(values, name));
  if (places.length === 0) return paragraph;
  let position = 0;
  return paragraph.replaceAll(texts, (_, text: string) => {
    const start = position;
    const end = (position += text.length);
    let [filled, done] = ['', start];
    for (const place of places.filter((each) => each.start < end && each.end > start)) {
      filled += text.slice(done - start, Math.max(place.start - start, 0));
      if (place.start >= start) filled += escape(values[place.name]!);
      done = Math.min(place.end, end);
    }
    return `<w:t xml:space="preserve">${filled}${text.slice(done - start)}</w:t>`;
  });
}

/** A document with one paragraph for each text. */
export function newDocument(paragraphs: readonly string[]): Uint8Array {
  const types = 'application/vnd.openxmlformats-officedocument.wordprocessingml.document.main+xml';
  const office = 'http://schemas.openxmlformats.org';
  const body = paragraphs.map((text) => `<w:p><w:r><w:t xml:space="preserve">${escape(text)}</w:t></w:r></w:p>`).join('');
  return zipSync({
    '[Content_Types].xml': xml(
      `<Types xmlns="${office}/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Override PartName="/${textPart}" ContentType="${types}"/></Types>`,
    ),
    '_rels/.rels': xml(
      `<Relationships xmlns="${office}/package/2006/relationships"><Relationship Id="text" Type="${office}/officeDocument/2006/relationships/officeDocument" Target="${textPart}"/></Relationships>`,
    ),
    [textPart]: xml(`<w:document xmlns:w="${office}/wordprocessingml/2006/main"><w:body>${body}</w:body></w:document>`),
  });
}

function xml(text: string): Uint8Array {
  return strToU8(`<?xml version="1.0" encoding="UTF-8" standalone="yes"?>${text}`);
}

/** Some control characters, such as line breaks of presentations, can't stand in XML at all. */
function escape(text: string): string {
  const readable = text.replace(/[\0-\x08\x0B\x0C\x0E-\x1F\uFFFE\uFFFF]/g, ' ');
  return readable.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;');
}
