import { saveFile } from './save-file';

export type CsvField = string | number | null | undefined;

export interface CsvFormat {
  separator: string;
  /** Every field stands in quotes, not only those that need them. */
  quoteAll: boolean;
  /** Tells spreadsheets that umlauts are written in UTF-8. */
  byteOrderMark: boolean;
}

const usual: CsvFormat = { separator: ',', quoteAll: true, byteOrderMark: true };

/** Has rows saved as a file that spreadsheets open; the first one usually holds the titles. */
export function saveCsv(document: Document, name: string, rows: readonly (readonly CsvField[])[], format?: Partial<CsvFormat>): void {
  saveFile(document, new Blob([toCsv(rows, format)], { type: 'text/csv;charset=utf-8' }), name);
}

export function toCsv(rows: readonly (readonly CsvField[])[], format?: Partial<CsvFormat>): string {
  const { separator, quoteAll, byteOrderMark } = { ...usual, ...format };
  const mustBeQuoted = (text: string) => quoteAll || [separator, '"', '\n', '\r'].some((sign) => text.includes(sign));
  const toField = (value: CsvField) => {
    const text = typeof value === 'string' ? withoutFormula(value) : String(value ?? '');
    return mustBeQuoted(text) ? `"${text.replaceAll('"', '""')}"` : text;
  };
  return (byteOrderMark ? '\uFEFF' : '') + rows.map((fields) => fields.map(toField).join(separator)).join('\n');
}

/** Spreadsheets would run a name that begins like a formula. */
function withoutFormula(text: string): string {
  return /^[=+\-@\t\r]/.test(text) ? `'${text}` : text;
}
