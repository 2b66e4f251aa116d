import { Injectable } from '@angular/core';

/** Where an element lies in a box of three rows and three columns: grid lines "1" to "4". */
interface GridArea {
  gridRowStart: string;
  gridRowEnd: string;
  gridColumnStart: string;
  gridColumnEnd: string;
}

/** Inline style of a box's picture or video. */
export interface MainContentPlacement extends GridArea {
  justifyContent: string;
  alignContent: string;
}

/** Inline style of a box's text. */
export interface TextPlacement extends GridArea {
  textAlign: string;
  justifyContent: string;
}

type Lines = readonly [start: number, end: number];

const WHOLE: Lines = [1, 4];
const ALIGNMENTS = ['start', 'center', 'end'];
const FLEX_ALIGNMENTS = ['flex-start', 'center', 'flex-end'];

/**
 * Shares a box among its picture and its text so that they never overlap. Positions have names such as "top-left",
 * "middle-right" or "center".
 */
@Injectable({ providedIn: 'root' })
export class ContentPositionService {
  getMainContentPosition(mainPosition: string, textPosition: string, hasText: boolean): MainContentPlacement {
    const main = this.indexes(mainPosition);
    const text = this.indexes(textPosition);
    let rows = WHOLE;
    let columns = WHOLE;
    if (hasText) {
      if (text.row > main.row) rows = [1, text.row];
      else if (text.row < main.row) rows = [text.row + 1, 4];
      else if (text.column < main.column) columns = [main.column, 4];
      else if (text.column > main.column) columns = [1, main.column + 1];
    }
    return {
      ...area(rows, columns),
      justifyContent: ALIGNMENTS[main.column - 1],
      alignContent: ALIGNMENTS[main.row - 1],
    };
  }

  getTextContentPosition(mainPosition: string, textPosition: string, hasMainContent: boolean): TextPlacement {
    const main = this.indexes(mainPosition);
    const text = this.indexes(textPosition);
    let rows: Lines;
    let columns = WHOLE;
    if (!hasMainContent) rows = ([[1, 2], WHOLE, [3, 4]] as const)[text.row - 1];
    else if (text.row < main.row) rows = [1, text.row + 1];
    else if (text.row > main.row) rows = [text.row, 4];
    else {
      rows = ([[1, 3], WHOLE, [2, 4]] as const)[text.row - 1];
      columns = text.column < main.column ? [1, main.column] : [main.column + 1, 4];
    }
    return {
      ...area(rows, columns),
      textAlign: ALIGNMENTS[text.column - 1],
      justifyContent: FLEX_ALIGNMENTS[text.column - 1],
    };
  }

  /** 1 top, 2 middle, 3 bottom */
  getVerticalPos(position: string): number {
    if (position.startsWith('top-')) return 1;
    return position.startsWith('bottom-') ? 3 : 2;
  }

  /** 1 left, 2 middle, 3 right */
  getHorizontalPos(position: string): number {
    if (position.endsWith('-left')) return 1;
    return position.endsWith('-right') ? 3 : 2;
  }

  private indexes(position: string): { row: number; column: number } {
    return { row: this.getVerticalPos(position), column: this.getHorizontalPos(position) };
  }
}

function area([rowStart, rowEnd]: Lines, [columnStart, columnEnd]: Lines): GridArea {
  return {
    gridRowStart: `${rowStart}`,
    gridRowEnd: `${rowEnd}`,
    gridColumnStart: `${columnStart}`,
    gridColumnEnd: `${columnEnd}`,
  };
}
