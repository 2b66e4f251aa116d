import { inject } from '@angular/core';
import type { Observable } from 'rxjs';
import type { ContentRequests, MainType } from '../../model/editor/content-requests';
import type { TaskContentFiles } from '../../model/editor/pending-files';
import type { WebContentRecord } from '../../model/mappers/records/media.record';
import { makeBoxedClip, makeClip } from '../clips/make-clip';
import { makeList } from './make-list';
import { linkSurvey } from './link-survey';
import { makeWidget } from './make-widget';
import type { FileSelection } from '../../editing/files/file.service';
import { makeGame } from '../games/make-game';
import { makeH5pTask } from '../h5p/make-h5p-task';
import { makeTask } from '../task-editors/make-task';
import { recordVideo } from '../videos/record-video';
import { WebPages } from '../web-pages/web-pages';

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

/** What a dialog has made: the record of a content, a file, a clip of another site that goes onto the picture, or an HTML document. */
export type NewContent = NewRecord | (FileSelection & { asBox?: boolean }) | { clip: WebContentRecord } | { htmlPage: File };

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
  clip: makeClip,
  boxedClip: makeBoxedClip,
  game: makeGame,
  h5p: makeH5pTask,
  multipleChoice: () => makeTask('MultipleChoiceContent'),
  ordering: () => makeTask('OrderingTaskContent'),
  categoryAssignment: () => makeTask('CategoryAssignmentTaskContent'),
  video: () => recordVideo(),
  boxedVideo: () => recordVideo(true),
  webPage: () => inject(WebPages).makePage(),
  htmlPage: () => inject(WebPages).makeDocument(),
  spotTheErrors: () => makeTask('SpotTheErrorsTaskContent'),
  survey: linkSurvey,
  labeling: () => makeTask('LabelingTaskContent'),
  openEndedQuestion: () => makeTask('OpenEndedQuestionTaskContent'),
  weatherWidget: () => makeWidget('openWeather'),
  dateTimeWidget: () => makeWidget('openDateTime'),
  list: makeList,
};
