/*
 * Builds the pdfmake definition of a participant's protocol: a summary, then numbered tasks, then
 * framed pictures, where an empty section loses its heading too. Text is measured through the
 * countLines function that is passed in, because the frame around a task needs its height before
 * pdfmake lays out the rows. Tables name their layouts, which have to be registered where the PDF
 * is made.
 */
import dayjs from 'dayjs';
import type { Content, TDocumentDefinitions, TableCell } from 'pdfmake/interfaces';
import { CELL_MARGIN, blankLine, protocolFacts, type tableLayouts } from '../../core/media/pdf/protocol-layout';
import { writtenText } from '../../core/media/pdf/written-text';
import type { TaskResult } from '../../model/tasks/task-result';
import { pointsText } from '../results/points-text';
import type { TaskBlock } from './task-blocks';

/** Of this document's layout. */
export const REVISION = 3;
/** Sizes are PDF points. */
const LINE_HEIGHT = 12;
/**
 * Counts above and below a text and between its lines, see blockHeight.
 */
const TEXT_GAP = 2;
const usableWidth = 495.28;
const USABLE_HEIGHT = 741.89;

/**
 * Typed by status, so a new status does not compile until it has a text here.
 */
const statusTexts: Record<TaskResult['status'], string> = { started: 'Angefangen', ended: 'Abgeschlossen', canceled: 'Abgebrochen' };

export interface ProtocolParts {
  participantName: string;
  panelName: string;
  log: TaskResult;
  tasks: readonly TaskBlock[];
  /** Data addresses of PNG pictures. */
  images: readonly string[];
  /** Lines (of the protocol's typeface) that a text needs at this width. */
  countLines(text: string, width: number): number;
}

export function protocolDocument(parts: ProtocolParts): TDocumentDefinitions {
  const { tasks, images, countLines } = parts;
  return {
    content: [
      summary(parts),
      [blankLine, blankLine, blankLine],
      tasks.length > 0
        ? ['Aufgaben:', blankLine, ...tasks.flatMap((task, index) => [toBlock(task, index + 1, countLines), blankLine])]
        : [],
      blankLine,
      images.length > 0
        ? [{ text: 'Eingaben:', headlineLevel: 1 }, blankLine, ...images.flatMap((image) => [toFramedImage(image), blankLine])]
        : [],
    ],
  };
}

function summary({ participantName, panelName, log }: ProtocolParts): Content {
  // A run without an end is measured up to now, so its duration grows from one call to the next.
  const { startedAt, endedAt = new Date(), status, gainedPoints, totalPoints } = log;
  return protocolFacts('Teilnehmerprotokoll', [
    ['Teilnehmer', participantName],
    ['Taste', panelName],
    ['Startdatum', dayjs(startedAt).format('DD.MM.YYYY, HH:mm')],
    ['Status', statusTexts[status]],
    ['Dauer', durationText(endedAt.getTime() - startedAt.getTime())],
    ['Ergebnis', totalPoints ? `${percentOf(gainedPoints, totalPoints)}%` : '-'],
    ['Punktzahl', totalPoints ? `${pointsText(gainedPoints)}/${pointsText(totalPoints)}` : 'Keine Punkte vergeben'],
  ]);
}

/** Rounded as in the list of protocols. Six digits are enough to tell 66.49999999999999 from 66.4. */
function percentOf(gained: number, total: number): number {
  // toFixed makes 66.500000 of 66.49999999999999, which rounds to 67, while 66.4 still rounds to
  // 66.
  return Math.round(Number(((100 * gained) / total).toFixed(6)));
}

/**
 * Units are cut off, not rounded: 4,325,000 ms are 1 hour, then 725,000 ms are left for 12 minutes
 * and 5 seconds. Hours do not turn into days, so 25 hours stay 25.
 */
export function durationText(milliseconds: number): string {
  const hours = Math.floor(milliseconds / 3_600_000);
  const minutes = Math.floor((milliseconds % 3_600_000) / 60_000);
  const seconds = Math.floor((milliseconds % 60_000) / 1000);
  return `${hours > 0 ? `${hours} Std. ` : ''} ${minutes} Min. ${seconds} Sek.`;
}

/** Two rows in a rounded frame. The frame is drawn last, upwards from where the rows end. */
function toBlock({ title, kind, figures }: TaskBlock, number: number, countLines: ProtocolParts['countLines']): Content {
  const heading = title || `Aufgabe ${number}`;
  const numberWidth = 10 * String(number).length;
  // For a number of one digit: 495.28 - 18 - 138 - 8 = 331.28. The line count, and with it the
  // height of the frame, depends on this width.
  const headingWidth = usableWidth - (numberWidth + 8) - 138 - 8;
  const height = blockHeight(countLines(heading, headingWidth));
  // Kept on one page, as the frame reaches back over the rows by its negative y. Widths must match
  // the cells in number: four figures get 120, '*', '*' and 130, a single one the whole row.
  return {
    unbreakable: true,
    stack: [
      toRow([`${number}.`, writtenText(heading, headingWidth - 5), kind], [numberWidth, '*', figures.length > 1 ? 130 : 150], true),
      toRow(figures, figures.length > 1 ? [120, ...figures.slice(2).map(() => '*'), 130] : ['*'], false),
      { canvas: [{ type: 'rect', x: 0, y: -height, w: usableWidth, h: height, r: 4 }] },
    ],
  };
}

/** An estimate. */
export function blockHeight(lines: number): number {
  // Each line after the first adds 14: its height of 12 and a gap of 2.
  return LINE_HEIGHT * lines + 2 * CELL_MARGIN.vertical + 2 * TEXT_GAP + TEXT_GAP * (lines - 1) + 20;
}

/** Lines stand between neighbouring cells, and below the row where that is wanted. */
function toRow(texts: readonly (string | ReturnType<typeof writtenText>)[], widths: (number | string)[], isUnderlined: boolean): Content {
  const body = texts.map((text, index): TableCell => {
    const isLast = index === texts.length - 1;
    // The order is left, top, right, bottom. In a row of three, the first two cells draw their
    // right side and the last its left; a single cell has no side lines.
    return { ...(typeof text === 'string' ? { text } : text), border: [isLast && index > 0, false, !isLast, isUnderlined] };
  });
  // satisfies lets the compiler check the name against the known layouts.
  return { layout: 'cells' satisfies keyof typeof tableLayouts, table: { widths, body: [body] } };
}

/**
 * Pictures are scaled in proportion to fit 493.28 by 739.89 points.
 */
function toFramedImage(image: string): Content {
  return {
    unbreakable: true,
    layout: 'picture' satisfies keyof typeof tableLayouts,
    // Less the lines: what is higher than a page could never be placed.
    table: { body: [[{ image, fit: [usableWidth - 2, USABLE_HEIGHT - 2] }]] },
  };
}
