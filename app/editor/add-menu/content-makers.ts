import { inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import { Dialogs } from '../../core/dialogs/dialogs';
import { TtsService } from '../../core/media/sound/tts.service';
import type { ContentRequests, MainType } from '../../model/editor/content-requests';
import type { TaskContentFiles } from '../../model/editor/pending-files';
import type { WebContentRecord } from '../../model/mappers/records/media.record';
import { toWidgetContentRequest } from '../../model/mappers/widget-content.mapper';
import type { WidgetSettings } from '../../model/widgets/widget-settings';
import { WidgetEditorDialogs } from '../../widgets/shared/editor/widget-editor-dialogs';
import { EditorSession } from '../editor-session';
import type { FileSelection } from '../files/file.service';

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
  dateTimeWidget: makeWidget((dialogs, withSpeech) => dialogs.openDateTime(withSpeech)),
};

/** Tiles don't speak for their widgets. */
function makeWidget(open: (dialogs: WidgetEditorDialogs, withSpeech: boolean) => Observable<WidgetSettings>): ContentMaker {
  return () => {
    const dialogs = new WidgetEditorDialogs(inject(Dialogs), inject(TtsService).createTtsFunction);
    return open(dialogs, inject(EditorSession).pageMode()).pipe(
      map((settings) => ({ type: 'WidgetContent', content: toWidgetContentRequest(settings) })),
    );
  };
}
