import { strFromU8, unzipSync } from 'fflate';
import { expect, it } from 'vitest';
import { fillDocument, newDocument } from './certificates';

it('fills a certificate, with a paragraph for each protocol', () => {
  const template = newDocument(['Für <<fullName>>', '– <<protocol>>', 'Danke!']);
  const filled = fillDocument(template, { fullName: 'Erika $& <Muster>' }, { protocol: ['Tee', 'Abwasch & Co'] });
  const text = strFromU8(unzipSync(filled)['word/document.xml']!);
  const paragraphs = [...text.matchAll(/<w:t [^>]*>(.*?)<\/w:t>/g)].map(([, words]) => words);
  expect(paragraphs).toEqual(['Für Erika $&amp; &lt;Muster&gt;', '– Tee', '– Abwasch &amp; Co', 'Danke!']);
});
