import type { Attachment } from '../../model/board/attachment';
import { LayoutCell } from '../../model/board/layout-cell';
import { LayoutContent } from '../../model/board/layout-content';
import type { PanelContentDescriptor } from '../../model/board/panel-content-descriptor';
import type { BoxedLinkContent } from '../../model/contents/boxed-link-content';
import { PictureWithSubContent } from '../../model/contents/picture-with-sub-content';

/** The pages without boxes that link to a document nobody may download. */
export function withOpenLinks(pages: PanelContentDescriptor[], attachments: Attachment[]): PanelContentDescriptor[] {
  const openIds = new Set(attachments.filter(({ isPubliclyDownloadable }) => isPubliclyDownloadable).map(({ id }) => id));
  const isOpen = ({ externalLink, attachmentId }: BoxedLinkContent) =>
    !!externalLink || (attachmentId !== undefined && openIds.has(attachmentId));
  return pages.map((page) => {
    const { id, columnTemplate, rowTemplate, cells } = page.layoutContent;
    const hasClosedLink = cells.some(({ content }) =>
      content.pictureWithSubContents.some(({ boxedLinkContents }) => !boxedLinkContents.every(isOpen)),
    );
    if (!hasClosedLink) return page;
    const openCells = cells.map((cell) => withLinks(cell, isOpen));
    return page.withLayoutContent(new LayoutContent(id, columnTemplate, rowTemplate, openCells));
  });
}

function withLinks(cell: LayoutCell, isOpen: (link: BoxedLinkContent) => boolean): LayoutCell {
  const pictureWithSubContents = cell.content.pictureWithSubContents.map(
    (picture) =>
      new PictureWithSubContent(
        picture.pictureContent,
        picture.boxedAudioContents,
        picture.boxedVideoContents,
        picture.boxedPictureContents,
        picture.checkboxContents,
        picture.inputboxContents,
        picture.boxedWebVideoContents,
        picture.boxedLinkContents.filter(isOpen),
      ),
  );
  const content = cell.content.with({ pictureWithSubContents });
  return new LayoutCell(cell.id, content, cell.columnStart, cell.columnEnd, cell.rowStart, cell.rowEnd);
}
