import type { PanelContentDescriptor } from '../model/board/panel-content-descriptor';

/** The contents of a page whose players must be ready before it can play. */
export function playersOf(page: PanelContentDescriptor | undefined): object[] {
  return (page?.layoutContent.cells ?? []).flatMap(({ content }) => [
    ...content.videoContents,
    ...content.pictureWithSubContents.flatMap((picture) => [
      ...picture.boxedVideoContents.filter(({ videoContent }) => !!videoContent),
      ...picture.boxedWebVideoContents.filter(({ webContent }) => !!webContent?.url),
    ]),
    ...content.webContents,
    ...content.youTubeContents,
    // Its display: what isn't there can't say anything.
    ...(content.widgetContent ? [content] : []),
  ]);
}
