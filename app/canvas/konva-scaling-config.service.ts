import { Injectable } from '@angular/core';
import type { ContentPage, EditorCell } from '../model/editor/content-page';
import type { ContentType } from '../model/contents/content-type';
import { boxTypes } from '../model/editor/content-requests';
import { TEXT_BASE_SIZE, cellConfigs } from './geometry/scaling-configs';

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
    for (const cell of page.layout.cells) {
      const text = cell.mainText;
      const style = text?.content.style;
      const lineCount = style ? this.calcTextLines(text.content.text, TEXT_BASE_SIZE * style.scale * height, style.fontFamily, width) : 0;
      const configs = cellConfigs(text?.content, lineCount);
      if (text) text.scalingConfig = configs.text;
      for (const content of mainContentsOf(cell)) content.scalingConfig = configs.contents;
    }
  }

  /** Of a text with line breaks the longest line counts. */
  calcTextLines(text: string, fontSize: number, fontFamily: string, width: number): number {
    if (!this.context) return 1;
    this.context.font = `${fontSize}px ${fontFamily}`;
    const widths = text.split('\n').map((line) => this.context!.measureText(line).width);
    return Math.ceil(Math.max(...widths) / width);
  }
}

/** Of several contents of a kind only the first is laid out. */
function mainContentsOf(cell: EditorCell): EditorCell['contents'] {
  return cell.contents.filter((content) => !withoutPlace.includes(content.type) && cell.first(content.type) === content);
}
