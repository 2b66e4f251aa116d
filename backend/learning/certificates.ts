import { strFromU8, strToU8, unzipSync, zipSync } from 'fflate';

/** Word-processor documents keep their text there. */
const textPart = 'word/document.xml';

/** Fills the places `<<name>>` of a document. A paragraph with the place of a list is repeated for each of its texts. */
export function fillDocument(document: Uint8Array, replacements: Record<string, string>, replicas: Record<string, string[]>): Uint8Array {
  const parts = unzipSync(document);
  let text = strFromU8(parts[textPart]!);
  for (const [name, texts] of Object.entries(replicas)) {
    text = text.replace(/<w:p[ >].*?<\/w:p>/gs, (paragraph) =>
      paragraph.includes(placeOf(name)) ? texts.map((each) => paragraph.replaceAll(placeOf(name), () => escape(each))).join('') : paragraph,
    );
  }
  for (const [name, value] of Object.entries(replacements)) text = text.replaceAll(placeOf(name), () => escape(value));
  return zipSync({ ...parts, [textPart]: strToU8(text) });
}

/** Whether places in it can be filled. */
export function isDocument(bytes: Uint8Array): boolean {
  try {
    return textPart in unzipSync(bytes, { filter: ({ name }) => name === textPart });
  } catch {
    return false;
  }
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

function placeOf(name: string): string {
  return escape(`<<${name}>>`);
}

function escape(text: string): string {
  return text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;');
}
