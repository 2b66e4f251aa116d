import { LayoutCell } from '../model/board/layout-cell';
import { LayoutContent } from '../model/board/layout-content';
import { PanelContentDescriptor } from '../model/board/panel-content-descriptor';
import { CompositionContent } from '../model/contents/composition-content';
import { PictureWithSubContent } from '../model/contents/picture-with-sub-content';
import { TextContent } from '../model/contents/text-content';

/** A page of a panel; each given content is a cell. */
export function aPage(contents: Partial<CompositionContent>[], page: Partial<PanelContentDescriptor> = {}): PanelContentDescriptor {
  const cells = contents.map((content, index) => {
    const composition = Object.assign(new CompositionContent(index + 1), content);
    return new LayoutCell(index + 1, composition, index + 1, index + 2, 1, 2);
  });
  const layout = new LayoutContent(1, contents.map(() => '1fr').join(' '), '1fr', cells);
  const plain = new PanelContentDescriptor(0, 0, null, null, undefined, undefined, undefined, undefined, layout);
  return Object.assign(plain, page);
}

/** Only the named boxes lie on it. */
export function aPictureWithBoxes(boxes: Partial<PictureWithSubContent>): PictureWithSubContent {
  return Object.assign(new PictureWithSubContent(undefined, [], [], [], [], [], [], []), boxes);
}

export function aText(text: string, position = 'Center'): TextContent {
  const style = { bold: false, italic: false, underline: false, fontFamily: 'Arial', scale: 1, color: 'black' };
  return new TextContent(text, position, style);
}
