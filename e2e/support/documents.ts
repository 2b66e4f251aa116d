/*
 * Unpacks downloaded spreadsheets and PDFs in memory, so that tests can look at their contents.
 * Spreadsheets are unzipped and their XML parts searched with patterns; of a PDF, pdf.js
 * interprets the first page.
 */
import { readFile } from 'node:fs/promises';
import type { Download } from '@playwright/test';
import { strFromU8, unzipSync } from 'fflate';
import { getDocument, OPS } from 'pdfjs-dist/legacy/build/pdf.mjs';

/** The cells of a spreadsheet's only sheet, row by row. */
export async function readSheet(download: Download): Promise<{ name: string; rows: (string | number)[][] }> {
  const parts = unzipSync(await readFile(await download.path()));
  const part = (name: string) => strFromU8(parts[name] ?? new Uint8Array());
  // `&amp;` has to come last: replaced first, `&amp;lt;` would become `&lt;` and then wrongly `<`.
  const unescape = (text: string) =>
    text
      .replace(/&lt;/g, '<')
      .replace(/&gt;/g, '>')
      .replace(/&quot;/g, '"')
      .replace(/&amp;/g, '&');
  // Text cells hold only an index into this list, so its order has to stay the file's: `t="s"`
  // with the value 2 means the third entry.
  const texts = [...part('xl/sharedStrings.xml').matchAll(/<si>.*?<t[^>]*>(.*?)<\/t>.*?<\/si>/gs)].map(([, text = '']) => unescape(text));
  const rows = [...part('xl/worksheets/sheet1.xml').matchAll(/<row .*?<\/row>/gs)].map(([row]) =>
    [...row.matchAll(/<c ([^>]*)>.*?<v>(.*?)<\/v>/gs)].map(([, type = '', value = '']) =>
      type.includes('t="s"') ? (texts[Number(value)] ?? '') : Number(value),
    ),
  );
  return { name: /<sheet [^>]*name="([^"]*)"/.exec(part('xl/workbook.xml'))?.[1] ?? '', rows };
}

export interface Picture {
  width: number;
  height: number;
  data: Uint8ClampedArray;
}

/** What can be read on a PDF's first page, and its largest picture. */
export async function readPdf(download: Download): Promise<{ text: string; picture?: Picture }> {
  const data = new Uint8Array(await readFile(await download.path()));
  const document = await getDocument({ data, isOffscreenCanvasSupported: false, verbosity: 0 }).promise;
  const page = await document.getPage(1);
  const { items } = await page.getTextContent();
  const { fnArray, argsArray } = await page.getOperatorList();
  const names = fnArray.flatMap((operation, index) => (operation === OPS.paintImageXObject ? [String(argsArray[index][0])] : []));
  // With a callback, `get` waits until the picture is decoded; without one it throws if the
  // picture is not there yet.
  const load = (name: string) => new Promise<Picture>((resolve) => page.objs.get(name, resolve));
  // Width alone decides: 300 × 10 comes before 200 × 200. Without pictures the result's `picture`
  // is undefined.
  const pictures = (await Promise.all(names.map(load))).sort((a, b) => b.width - a.width);
  await document.destroy();
  return { text: items.map((item) => ('str' in item ? item.str : '')).join(' '), picture: pictures[0] };
}
