import { Injectable } from '@angular/core';
import type { ContentPage, EditorCell } from '../model/editor/content-page';
import type { ContentType } from '../model/contents/content-type';
import { TEXT_PADDING, type TextBlock, layOutText } from '../model/contents/text-size';
import { boxTypes } from '../model/editor/content-requests';
import type { TextContentRecord } from '../model/mappers/records/media.record';
import type { Size } from '../model/size';
import { areaRectangles } from './geometry/areas';
import { cellConfigs } from './geometry/scaling-configs';

/** Pixels; the width of words grows in proportion to it. */
const MEASURED_SIZE = 100;

/** Sounds aren't drawn, texts have a configuration of their own, and boxes lie on their picture. */
const withoutPlace: readonly ContentType[] = ['AudioContent', 'TextContent', ...boxTypes];

/** Decides where the contents of a page lie on the canvas, so that staff see the page as players lay it out. */
@Injectable({ providedIn: 'root' })
export class KonvaScalingConfigService {
  private readonly context = document.createElement('canvas').getContext('2d');

  /**
   * After every change of a page's contents or texts; the canvas then has to be fitted anew.
   * @param width of the whole canvas, in pixels, as is `height`
   */
  autoSetConfigs(page: ContentPage, width: number, height: number): void {
    const whole = { width, height };
    const areas = areaRectangles(page.layout, whole);
    page.layout.cells.forEach((cell, index) => {
      const text = cell.mainText;
      const contents = mainContentsOf(cell);
      const isAlone = !contents.length || text?.content.position === 'Center';
      const configs = cellConfigs(text?.content, text && this.blockOf(text.content, whole, areas[index], isAlone));
      if (text) text.scalingConfig = configs.text;
      for (const content of contents) content.scalingConfig = configs.contents;
    });
  }

  /** In parts of the area's height. */
  private blockOf({ text, style }: TextContentRecord, whole: Size, area: Size, isAlone: boolean): TextBlock | undefined {
    const { context } = this;
    if (!context || !area.width || !area.height) return undefined;
    context.font = `${style.bold ? 'bold ' : ''}${MEASURED_SIZE}px ${style.fontFamily}`;
    const widthOf = (words: string) => context.measureText(words).width / MEASURED_SIZE;
    const room = area.width - 2 * TEXT_PADDING;
    const { fontSize, height } = layOutText(text, style.scale, { whole, cell: area, room, isAlone }, widthOf);
    return { fontSize: fontSize / area.height, height: height / area.height };
  }
}

/** Of several contents of a kind only the first is laid out. */
function mainContentsOf(cell: EditorCell): EditorCell['contents'] {
  return cell.contents.filter((content) => !withoutPlace.includes(content.type) && cell.first(content.type) === content);
}
