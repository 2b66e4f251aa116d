import type { CompositionContentRequest } from '../../app/model/mappers/records/composition-content.record';
import type { ContentDescriptorRequest, LayoutCellRequest } from '../../app/model/mappers/records/content-descriptor.record';
import type { AudioContentRecord, PictureContentRecord, TextContentRecord } from '../../app/model/mappers/records/media.record';
import type { Store } from '../store/store';
import { type ColorName, tileColor } from './colors';
import { type Picture, picture, speech } from './pictures';

/** A part of a page, or all of it. */
export interface Part {
  picture?: Picture;
  /** Of the place that the picture has, in percent; else it fills it. */
  size?: number;
  text?: string;
  /** Beside a picture, texts stand below it. */
  textAt?: 'Top' | 'Center' | 'Bottom';
  /** 1 is large; long texts leave more room for the picture when they are smaller. */
  textScale?: number;
  /** One sound each, heard in turn; absent: the text; null: nothing. */
  says?: string | string[] | null;
  /** Whatever else there is to see and hear. */
  content?: (store: Store) => Partial<CompositionContentRequest>;
  /** In pages of several parts: the first and the last column line, then those of the rows. */
  area?: [columnStart: number, columnEnd: number, rowStart: number, rowEnd: number];
}

/** A page as the example world writes it down. */
export interface Page extends Part, Partial<Pick<ContentDescriptorRequest, 'interval' | 'displayTime' | 'boxedContentAutoplay'>> {
  columns?: string;
  rows?: string;
  parts?: Part[];
  /** Of a tile that shows this page as its face. */
  color?: ColorName;
}

export function toPages(store: Store, pages: Page[]): ContentDescriptorRequest[] {
  return pages.map(({ columns = '1fr', rows = '1fr', parts, interval, displayTime, boxedContentAutoplay, color, ...whole }, index) => ({
    order: index + 1,
    hasSignificantChanges: false,
    layoutContent: { columnTemplate: columns, rowTemplate: rows, cells: (parts ?? [whole]).map((part) => cell(store, part)) },
    interval,
    displayTime,
    boxedContentAutoplay,
    ...(color && overridingColor(color)),
  }));
}

function overridingColor(name: ColorName) {
  const { normal, hover, down } = tileColor(name);
  return { overridePanelColor_Normal: normal, overridePanelColor_Hover: hover, overridePanelColor_Down: down };
}

function cell(store: Store, part: Part): LayoutCellRequest {
  const [columnStart, columnEnd, rowStart, rowEnd] = part.area ?? [1, 2, 1, 2];
  const { text, textAt = part.picture || part.content ? 'Bottom' : 'Center', says = text ?? null } = part;
  const content = {
    pictureContents: part.picture ? [pictured(store, part.picture, part.size)] : [],
    textContents: text ? [written(text, textAt, part.textScale)] : [],
    audioContents: says === null ? [] : [says].flat().map((words) => said(store, words)),
    pictureWithContents: [],
    videoContents: [],
    pdfContents: [],
    webContents: [],
    gameContents: [],
    youTubeContents: [],
    ...part.content?.(store),
  };
  return { columnStart, columnEnd, rowStart, rowEnd, content };
}

export function pictured(store: Store, name: Picture, size?: number): PictureContentRecord {
  return { file: picture(store, name), style: size ? { scaleType: 1, size } : { scaleType: 2, size: 100 } };
}

export function written(text: string, position: string, scale = 1): TextContentRecord {
  const style = { bold: false, italic: false, underline: false, fontFamily: '"Roboto", sans-serif', scale, color: '#000000' };
  return { text, position, style };
}

export function said(store: Store, text: string): AudioContentRecord {
  const voice = 'de-DE-ConradNeural';
  return { file: speech(store, text, voice), volume: 1, startsAt: 0, transcriptionData: { text, speed: 1, voice } };
}
