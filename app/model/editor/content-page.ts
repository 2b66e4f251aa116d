import type { BoxFileInformation } from '../board/file-information';
import type { PanelColor } from '../board/panel-color';
import type { TranscodingStatus } from '../board/transcoding-status';
import type { ContentType } from '../contents/content-type';
import type { EditorContent } from './editor-content';
import type { CloneFile, NewFile, PendingTaskFiles, StoredFile } from './pending-files';

/** One area of a page under work, changed in place. All records go by content id. */
export class EditorCell {
  /** Boxes included, in the order in which they were added. */
  contents: EditorContent[] = [];
  newFiles: Record<string, NewFile> = {};
  cloneFiles: Record<string, CloneFile> = {};
  newTaskContentFiles: Record<string, PendingTaskFiles> = {};
  /** Ids of stored files of which a task gets copies, wherever it names them: its parts may move or go until then. */
  cloneTaskContentFiles: Record<string, readonly string[]> = {};
  fileInfos: Record<string, BoxFileInformation> = {};
  /** Videos that aren't ready yet. */
  transcodingProgresses: Record<string, TranscodingStatus> = {};

  constructor(
    /** Absent until the area is stored. */
    public id?: number,
    /** Grid lines counted from 1; the end line no longer belongs to the area. */
    public columnStart = 1,
    public columnEnd = 2,
    public rowStart = 1,
    public rowEnd = 2,
  ) {}

  get mainAudio() {
    return this.first('AudioContent');
  }

  get mainPicture() {
    return this.first('PictureContent');
  }

  get mainPdf() {
    return this.first('PdfContent');
  }

  get mainVideo() {
    return this.first('VideoContent');
  }

  get mainText() {
    return this.first('TextContent');
  }

  get mainWeb() {
    return this.first('WebContent');
  }

  get mainGame() {
    return this.first('GameContent');
  }

  get mainMultipleChoice() {
    return this.first('MultipleChoiceContent');
  }

  get mainOrderingTask() {
    return this.first('OrderingTaskContent');
  }

  get mainCategoryAssignmentTask() {
    return this.first('CategoryAssignmentTaskContent');
  }

  get mainSpotTheErrorsTask() {
    return this.first('SpotTheErrorsTaskContent');
  }

  get mainLabelingTask() {
    return this.first('LabelingTaskContent');
  }

  get mainOpenEndedQuestionTask() {
    return this.first('OpenEndedQuestionTaskContent');
  }

  get mainH5pTask() {
    return this.first('H5pTaskContent');
  }

  get mainSurvey() {
    return this.first('SurveyContent');
  }

  get mainWidget() {
    return this.first('WidgetContent');
  }

  get mainList() {
    return this.first('ListContent');
  }

  get mainYouTube() {
    return this.first('YouTubeContent');
  }

  /**
   * Puts a file in the place of the content's own: a new one, or a stored one of which it will get a copy. What was to be
   * stored or copied for it before no longer counts, nor what is known of its old file. The sound of a picture box stands
   * beside the box's picture.
   */
  setFile({ id, type }: Pick<EditorContent, 'id' | 'type'>, file: File | StoredFile, isSoundOfPicture = false): void {
    const key = isSoundOfPicture ? `${id}_audio` : id;
    delete this.newFiles[key];
    delete this.cloneFiles[key];
    // That of a picture box also names its other file.
    if (type !== 'BoxedPictureContent') delete this.fileInfos[id];
    delete this.transcodingProgresses[id];
    const entry = isSoundOfPicture ? { type: 'BoxedAudioContent' as const, referenceId: id } : { type };
    if (file instanceof File) this.newFiles[key] = { ...entry, file };
    else this.cloneFiles[key] = { ...entry, ...file };
  }

  /** The area's main content of a kind is the first one of it. */
  first<Type extends ContentType>(type: Type): EditorContent<Type> | undefined {
    return this.contents.find((content) => content.type === type) as EditorContent<Type> | undefined;
  }
}

export interface EditorLayout {
  /** Absent until the layout is stored. */
  id?: number;
  /** Track sizes in "fr", "%" or "px", separated by single blanks. */
  columnTemplate: string;
  rowTemplate: string;
  cells: EditorCell[];
}

/** A page as the page editor works on it: made from the stored page when the editor opens, changed in place until it is saved. */
export interface ContentPage {
  layout: EditorLayout;
  /** Seconds; absent: the panel's. */
  interval?: number | null;
  /** When the page is shown; null: always. */
  displayTimeString: string | null | undefined;
  /** The id of the next new content. */
  nextContentId: number;
  /** Absent: the panel's setting. */
  boxedContentAutoplay?: boolean | null;
  /** Absent: the panel's setting. */
  enableTaskPictureZoom?: boolean | null;
  /** Colours of the tile while this page is shown. */
  overridePanelcolor?: PanelColor;
  /** What could be read on the page when each of its sounds came, so that speech can follow it. Both by content id. */
  formerTexts: Record<string, Record<string, string>>;
  /** Of documents that others have replaced: what they said, and what the present one says. */
  exchangedTexts: readonly (readonly [before: string, now: string])[];
}

/** A new page with one empty area. */
export function createEditorPage(): ContentPage {
  return {
    layout: { id: undefined, columnTemplate: '1fr', rowTemplate: '1fr', cells: [new EditorCell()] },
    displayTimeString: null,
    nextContentId: 1,
    boxedContentAutoplay: undefined,
    enableTaskPictureZoom: undefined,
    interval: undefined,
    overridePanelcolor: undefined,
    formerTexts: {},
    exchangedTexts: [],
  };
}

export function hasAnyContent(layout: { cells: { contents: unknown[] }[] }): boolean {
  return layout.cells.some((cell) => cell.contents.length > 0);
}
