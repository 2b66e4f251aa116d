/*
 * Opens the editor for one kind of widget and maps what it gives to a WidgetContent request.
 */
import { inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import { Dialogs } from '../../core/dialogs/dialogs';
import { TtsService } from '../../core/media/sound/tts.service';
import { toWidgetContentRequest } from '../../model/mappers/widget-content.mapper';
import { WidgetEditorDialogs } from '../../widgets/shared/editor/widget-editor-dialogs';
import type { NewContent } from './content-makers';
import { EditorSession } from '../editor-session';

/** Has staff make a new widget for the open page. */
export function makeWidget(kind: 'openWeather' | 'openDateTime'): Observable<NewContent> {
  // createTtsFunction is handed over detached from its service, so it has to work without being
  // called on it.
  const dialogs = new WidgetEditorDialogs(inject(Dialogs), inject(TtsService).createTtsFunction);
  // The kind is itself the method's name.
  return dialogs[kind](inject(EditorSession).pageMode()).pipe(
    map((widget) => ({ type: 'WidgetContent', content: toWidgetContentRequest(widget) })),
  );
}
