import { saveFile } from './save-file';

export type CsvField = string | number | null | undefined;

export interface CsvFormat {
  separator: string;
  /** Every field stands in quotes, not only those that need them. */
  quoteAll: boolean;
}

const usual: CsvFormat = { separator: ',', quoteAll: true };
/** Tells spreadsheets that umlauts are written in UTF-8. */
const byteOrderMark = '\uFEFF';
/** As German spreadsheets read it at a double click. */
export const german: Partial<CsvFormat> = { separator: ';' };

/** Has rows saved as a file that spreadsheets open; the first one usually holds the titles. */
export function saveCsv(document: Document, name: string, rows: readonly (readonly CsvField[])[], format?: Partial<CsvFormat>): void {
  saveFile(document, new Blob([toCsv(rows, format)], { type: 'text/csv;charset=utf-8' }), name);
}

export function toCsv(rows: readonly (readonly CsvField[])[], format?: Partial<CsvFormat>): string {
  const { separator, quoteAll } = { ...usual, ...format };
  const mustBeQuoted = (text: string) => quoteAll || [separator, '"', '\n', '\r'].some((sign) => text.includes(sign));
  const toField = (value: CsvField) => {
    const text = typeof value === 'string' ? withoutFormula(value) : String(value ?? '');
    return mustBeQuoted(text) ? `"${text.replaceAll('"', '""')}"` : text;
  };
  return byteOrderMark + rows.map((fields) => fields.map(toField).join(separator)).join('\n');
}

/**
 * Spreadsheets would run a text that begins like a formula, and make the first of February of "1-2". They may take a comma, a
 * semicolon or a line break within it for the end of the cell, whatever stands in quotes, when they expect other separators than
 * the file has. "5,- €" and ";-)" are no formulas.
 */
function withoutFormula(text: string): string {
  return text.replace(/([,;\t\r\n])(?="*[=+\-@\t])(?!-(\)| ?€|$))/g, "$1'").replace(/^(?=[=+\-@\t\r]|\d{1,2} ?[-/.] ?\d{1,2}\.?$)/, "'");
}
