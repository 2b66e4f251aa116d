/*
 * Opens the editor for a task type with the settings of the current page and session, and joins
 * the result with that type. It uses `inject`, so it must be called within an injection context.
 */
import { inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import type { NewContent } from '../add-menu/content-makers';
import { EditorSession } from '../editor-session';
import { type EditedTaskType, TaskEditors } from './task-editors';

/** Has a new task made for the open page. */
export function makeTask(type: EditedTaskType): Observable<NewContent> {
  const session = inject(EditorSession);
  const enablePictureZoom = session.currentContentPage()?.enableTaskPictureZoom;
  return inject(TaskEditors)
    .open(type, { enablePictureZoom, panelSettings: session.settings() })
    .pipe(map((made) => ({ type, ...made }) as NewContent));
}
