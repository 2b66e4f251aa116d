/*
 * Collects the ids of the publicly downloadable attachments, tests each boxed link against them,
 * and copies a page down to its pictures only where a link fails the test; other pages come back
 * as the same objects.
 */
import type { Attachment } from '../../model/board/attachment';
import type { LayoutCell } from '../../model/board/layout-cell';
import type { PanelContentDescriptor } from '../../model/board/panel-content-descriptor';
import type { BoxedLinkContent } from '../../model/contents/boxed-link-content';

/** The pages without boxes that link to a document nobody may download. */
export function withOpenLinks(pages: PanelContentDescriptor[], attachments: Attachment[]): PanelContentDescriptor[] {
  const openIds = new Set(attachments.filter(({ isPubliclyDownloadable }) => isPubliclyDownloadable).map(({ id }) => id));
  // An external link is enough by itself, whatever the attachment. A box with neither kind of
  // link, or whose attachment isn't in the list, counts as closed.
  const isOpen = ({ externalLink, attachmentId }: BoxedLinkContent) =>
    !!externalLink || (attachmentId !== undefined && openIds.has(attachmentId));
  return pages.map((page) => {
    const { cells } = page.layoutContent;
    // A picture without boxes passes, since every() holds for an empty list.
    const hasClosedLink = cells.some(({ content }) =>
      content.pictureWithSubContents.some(({ boxedLinkContents }) => !boxedLinkContents.every(isOpen)),
    );
    if (!hasClosedLink) return page;
    return page.with({ layoutContent: page.layoutContent.with({ cells: cells.map((cell) => withLinks(cell, isOpen)) }) });
  });
}

function withLinks(cell: LayoutCell, isOpen: (link: BoxedLinkContent) => boolean): LayoutCell {
  const pictureWithSubContents = cell.content.pictureWithSubContents.map((picture) =>
    picture.with({ boxedLinkContents: picture.boxedLinkContents.filter(isOpen) }),
  );
  return cell.with({ content: cell.content.with({ pictureWithSubContents }) });
}
