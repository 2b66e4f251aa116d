import dayjs from 'dayjs';
import type { Content, CustomTableLayout, TDocumentDefinitions, TableCell } from 'pdfmake/interfaces';
import { writtenText } from './written-text';

/** PDF points. */
const MARGIN = 50;

/** A paragraph of its own. */
export const blankLine = ' ';

/** PDF points, upright. */
const FACT_WIDTH = 320;

/** PDF points. */
export const CELL_MARGIN = { vertical: 2, horizontal: 4 };

/** Tables name one of them. */
export const tableLayouts = {
  facts: { hLineColor: () => 'grey', vLineColor: () => 'grey' },
  cells: {
    paddingTop: () => CELL_MARGIN.vertical,
    paddingBottom: () => CELL_MARGIN.vertical,
    paddingLeft: () => CELL_MARGIN.horizontal,
    paddingRight: () => CELL_MARGIN.horizontal,
  },
  picture: { paddingTop: () => 0, paddingBottom: () => 0, paddingLeft: () => 0, paddingRight: () => 0 },
} satisfies Record<string, CustomTableLayout>;

/** What every page of a protocol has: its margins, the layout's revision, today's date and the logo above, its number below. */
export function protocolFrame(revision: number, logo: string): Omit<TDocumentDefinitions, 'content'> {
  return {
    pageMargins: MARGIN,
    images: { dadez: logo },
    header: {
      margin: [MARGIN, 5, MARGIN, 45],
      layout: 'noBorders',
      table: {
        widths: [95, '*', 95],
        body: [
          [
            { text: `Revision ${revision}`, margin: [0, 13, 0, 0] },
            { text: dayjs().format('DD.MM.YYYY'), alignment: 'center', margin: [0, 13, 0, 0] },
            { image: 'dadez', fit: [100, 40], alignment: 'right' },
          ],
        ],
      },
    },
    // A heading never stands alone at the foot of a page.
    pageBreakBefore: ({ headlineLevel }, { getFollowingNodesOnPage }) =>
      headlineLevel === 1 && !getFollowingNodesOnPage().some(({ image }) => image),
    footer: (page, pages) => ({ text: `Seite ${page} von ${pages}`, alignment: 'right', margin: [MARGIN, 0] }),
  };
}

/** How a protocol begins: its title, and a table of facts. */
export function protocolFacts(title: string, facts: readonly (readonly [name: string, value: string])[]): Content {
  const toCell = (text: string, fillColor?: string): TableCell => ({
    ...writtenText(text.trim() || blankLine, FACT_WIDTH),
    margin: [0, 5],
    color: '#3b3b3b',
    fillColor,
  });
  return [
    { text: title, fontSize: 18, bold: true, alignment: 'left' },
    blankLine,
    {
      layout: 'facts' satisfies keyof typeof tableLayouts,
      table: { widths: [150, '*'], body: facts.map(([name, value]) => [toCell(name, 'lightgrey'), toCell(value)]) },
    },
  ];
}
