import type { Observable } from 'rxjs';
import type { ContentRequests, MainType } from '../../model/editor/content-requests';
import type { TaskContentFiles } from '../../model/editor/pending-files';
import type { WebContentRecord } from '../../model/mappers/records/media.record';
import { makeWidget } from '../content-kinds/widget/make-widget';
import type { FileSelection } from '../files/file.service';
import { makeTask } from '../task-editors/make-task';

type NewRecord = {
  [Type in MainType]: {
    type: Type;
    content: ContentRequests[Type];
    /** Of a task: those that are still to be stored. */
    files?: TaskContentFiles;
    /** Of a task: a choice that holds for its whole page. */
    enablePictureZoom?: boolean;
  };
}[MainType];

/** What a dialog has made: the record of a content, a file, or a clip of another site that goes onto the picture. */
export type NewContent = NewRecord | (FileSelection & { asBox?: boolean }) | { clip: WebContentRecord };

/** Asks in a dialog of its own, and ends without a value when somebody cancels. It may inject, also the `EditorSession`. */
export type ContentMaker = () => Observable<NewContent>;

export type ContentMakerName =
  | 'video'
  | 'boxedVideo'
  | 'clip'
  | 'boxedClip'
  | 'webPage'
  | 'htmlPage'
  | 'multipleChoice'
  | 'ordering'
  | 'categoryAssignment'
  | 'spotTheErrors'
  | 'labeling'
  | 'openEndedQuestion'
  | 'h5p'
  | 'game'
  | 'survey'
  | 'weatherWidget'
  | 'dateTimeWidget'
  | 'list';

/** The contents that are made in dialogs. The menu offers those that stand here. */
export const contentMakers: { [Name in ContentMakerName]?: ContentMaker } = {
  multipleChoice: () => makeTask('MultipleChoiceContent'),
  ordering: () => makeTask('OrderingTaskContent'),
  categoryAssignment: () => makeTask('CategoryAssignmentTaskContent'),
  weatherWidget: () => makeWidget('openWeather'),
  dateTimeWidget: () => makeWidget('openDateTime'),
};
