import type { CompositionContent } from '../../model/contents/composition-content';
import type { ContentPage } from '../../model/editor/content-page';
import type { TaskContentFiles } from '../../model/editor/pending-files';
import type { NameTreeNode } from '../../model/board/name-tree-node';
import type { Panel } from '../../model/board/panel';

const HOUR = 3_600_000;

/** The panel counts as new: fewer whole hours than its marking time have passed since its last significant change. */
export function isMarkedAsNew({ newPanelMarkTime, lastSignificantChange }: NameTreeNode, now = new Date()): boolean {
  const hours = Math.floor((now.getTime() - lastSignificantChange.getTime()) / HOUR);
  return newPanelMarkTime > 0 && hours < newPanelMarkTime;
}

/** Nobody has put anything on the panel or behind it yet. It may have come with an empty page. */
export function isEmpty(panel: Panel): boolean {
  const { panelContentDescriptors, hasPageContent, navigationGridId, linkedPanelId, calendarViewId, panelAction } = panel;
  const isFilled = panelContentDescriptors.some(({ layoutContent }) => layoutContent.cells.some(({ content }) => holdsAnything(content)));
  return !isFilled && !hasPageContent && !navigationGridId && !linkedPanelId && !calendarViewId && !panelAction;
}

function holdsAnything({ id: _id, type: _type, ...contents }: CompositionContent): boolean {
  return Object.values(contents).some((content) => (Array.isArray(content) ? content.length > 0 : !!content));
}

/** Some area of the page was given a file that it didn't have. */
export function hasNewFiles({ layout }: ContentPage): boolean {
  return layout.cells.some(
    ({ newFiles, cloneFiles, newTaskContentFiles }) =>
      Object.keys(newFiles).length > 0 ||
      Object.keys(cloneFiles).length > 0 ||
      Object.values(newTaskContentFiles).some(({ files }) => holdsFile(files)),
  );
}

function holdsFile(files: TaskContentFiles): boolean {
  return [files, ...files.answers, ...files.categories].some(
    (part) => part.pictureContentFile || part.audioContentFile || part.videoContentFile,
  );
}
