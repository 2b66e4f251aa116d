import DOMPurify from 'dompurify';

/** A text as the rich-text editor writes it, without whatever could run or reach other pages. Colours and alignment stay. */
export function cleanHtml(html: string): string {
  return DOMPurify.sanitize(html, { FORBID_TAGS: ['style', 'form'], ADD_ATTR: ['target'] });
}
