import type { ContentType } from '../../model/contents/content-type';
import type { ContentPage } from '../../model/editor/content-page';
import type { EditorContent } from '../../model/editor/editor-content';
import type { WebContentRecord } from '../../model/mappers/records/media.record';
import { spokenWidgetName } from '../../model/widgets/widget-names';

/** What a panel can be named after; the first that isn't empty names it. The last is what a content is, such as a clock. */
export const nameSources = ['text', 'picture', 'video', 'pdf', 'web', 'game', 'h5p', 'audio', 'list', 'kind'] as const;
export type NameSource = (typeof nameSources)[number];
/** Their names come from files. */
export const fileSources: readonly NameSource[] = ['picture', 'video', 'pdf'];

/**
 * The names that the contents of a page could give its panel; a file counts by its name without extension. Without a web
 * content nothing is said of one: a box may have named it.
 * @param saysName speech that says the panel's name can't give it one
 */
export function namesInPage({ layout }: ContentPage, saysName = false): Partial<Record<NameSource, string>> {
  const { cells } = layout;
  const first = <Type extends ContentType>(type: Type): EditorContent<Type> | undefined =>
    cells.map((cell) => cell.first(type)).find((content) => !!content);
  const fileName = (content: EditorContent | undefined) => content && fileNameOf(cells, content.id);
  const web = first('WebContent');
  const audio = first('AudioContent');
  const speech = audio?.content.transcriptionData?.text.trim();
  const widget = first('WidgetContent');
  return {
    text: first('TextContent')?.content.text,
    picture: fileName(first('PictureContent')),
    video: fileName(first('VideoContent')),
    pdf: fileName(first('PdfContent')),
    game: first('GameContent')?.content.name,
    h5p: first('H5pTaskContent')?.content.textContent?.text,
    // A speech's file is called after it, but without umlauts.
    audio: speech && saysName ? undefined : speech?.split('\n')[0] || fileName(audio),
    list: first('ListContent')?.content.name,
    kind: widget ? spokenWidgetName(widget.content) : first('YouTubeContent') && 'Video',
    ...(web && { web: siteName(web.content) ?? fileName(web) }),
  };
}

/** A new file comes first, then one that is being copied; what the service knows of stored files may still be on its way. */
function fileNameOf(cells: ContentPage['layout']['cells'], contentId: string): string | undefined {
  const chosen =
    cells.find(({ newFiles }) => newFiles[contentId])?.newFiles[contentId].file.name ??
    cells.find(({ cloneFiles }) => cloneFiles[contentId])?.cloneFiles[contentId].filename;
  if (chosen !== undefined) return withoutExtension(chosen);
  return cells.find(({ fileInfos }) => fileInfos[contentId])?.fileInfos[contentId].fileName;
}

/** "https://www.example.org/a" is called "example". */
function siteName({ url }: WebContentRecord): string | undefined {
  return url ? withoutExtension(url.replace(/^https?:\/\//, '').replace(/^www\./, '')) : undefined;
}

function withoutExtension(name: string): string {
  return name.replace(/\.[^.]*$/, '');
}
