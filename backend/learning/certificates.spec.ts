/*
 * Checks that filling a certificate yields the expected texts and leaves well-formed XML. One test
 * goes the whole way from newDocument through fillDocument and back out of the zip. The others
 * build paragraphs by hand, as word-processors would store them, and put the same XML into the
 * body and a header.
 */
import { strFromU8, strToU8, unzipSync, zipSync } from 'fflate';
import { expect, it } from 'vitest';
import { fillDocument, newDocument } from './certificates';

it('fills a certificate, with a paragraph for each protocol', () => {
  const template = newDocument(['Für <<fullName>>', '– <<protocol>>', 'Danke!']);
  // The name contains $&, which a plain string replacement would expand to the match; it has to
  // come out literally, with & and < escaped.
  const filled = fillDocument(template, { fullName: 'Erika $& <Muster>' }, { protocol: ['Tee', 'Abwasch & Co'] });
  const text = strFromU8(unzipSync(filled)['word/document.xml']!);
  const paragraphs = [...text.matchAll(/<w:t [^>]*>(.*?)<\/w:t>/g)].map(([, words]) => words);
  expect(paragraphs).toEqual(['Für Erika $&amp; &lt;Muster&gt;', '– Tee', '– Abwasch &amp; Co', 'Danke!']);
});

/**
 * Each text becomes a run of its own, with a spelling mark between them.
 */
const run = (...texts: string[]) => texts.map((text) => `<w:r><w:t>${text}</w:t></w:r>`).join('<w:proofErr/>');

// Bars separate the runs: the name goes into the first of four, the next two end up empty, hence
// three bars in a row.
it.each([
  [
    'cut into pieces',
    `<w:p>${run('Für &lt;', '&lt;full', 'Name&gt;', '&gt; (&lt;&lt;unknown&gt;&gt;)')}</w:p>`,
    'Für Mia||| (&lt;&lt;unknown&gt;&gt;)',
  ],
  [
    'in a text box',
    `<w:p>${run('A')}<w:txbxContent><w:p>${run('&lt;&lt;protocol&gt;&gt;')}</w:p></w:txbxContent>${run('B')}</w:p>`,
    'A|Tee|Saft|B',
  ],
  ['below an empty line', `<w:tc><w:p w:id="1"/><w:p><w:pPr/>${run('&lt;&lt;protocol&gt;&gt;')}</w:p></w:tc>`, 'Tee|Saft'],
])('fills a place %s, also in a header', (_name, text, expected) => {
  const part = strToU8(`<w:hdr>${text}</w:hdr>`);
  const template = zipSync({ 'word/document.xml': part, 'word/header1.xml': part });
  const filled = unzipSync(fillDocument(template, { fullName: 'Mia' }, { protocol: ['Tee', 'Saft'] }));
  for (const each of Object.values(filled)) {
    const xml = strFromU8(each);
    expect([...xml.matchAll(/<w:t(?: [^>]*)?>(.*?)<\/w:t>/g)].map(([, words]) => words).join('|')).toBe(expected);
    expect(unbalanced(xml)).toBe('');
  }
});

/** What is left of a part when each element has found its end. */
function unbalanced(xml: string): string {
  // Takes away childless elements and repeats until nothing changes: <a><b/></a> becomes <a></a>,
  // then nothing. A tag without its partner stays.
  const left = xml.replaceAll(/<[^>]*\/>|<([\w:]+)(?: [^>]*)?>[^<]*<\/\1>/g, '');
  return left === xml ? left : unbalanced(left);
}
