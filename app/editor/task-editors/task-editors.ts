import { Injectable, type Type, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { Dialogs } from '../../core/dialogs/dialogs';
import type { PanelSettings } from '../../model/board/panel-settings';
import type { ContentRequests } from '../../model/editor/content-requests';
import type { EditorContent } from '../../model/editor/editor-content';
import type { TaskContentFiles } from '../../model/editor/pending-files';

/** Tasks that have an editor of their own; each is registered below. */
export type EditedTaskType = keyof typeof taskEditors;

/** What an editor is opened with. It works on copies: the page stays as it is until the task is applied. */
export interface TaskEditorData<Task = unknown> {
  /** Absent: a new task. */
  content?: Task;
  /** New files of the task that are still to be stored. */
  files?: TaskContentFiles;
  /** The page's own setting; absent: the panel's holds. */
  enablePictureZoom?: boolean | null;
  panelSettings?: Pick<PanelSettings, 'enableTaskPictureZoom' | 'logActivity'>;
}

/** The thumbnail of the task lies in the content. */
export interface TaskEditorResult<Task = unknown> {
  content: Task;
  files: TaskContentFiles;
  enablePictureZoom?: boolean;
}

interface TaskEditor {
  header: string;
  /** Where a new task has another one. */
  newHeader?: string;
  load: () => Promise<Type<unknown>>;
}

export const taskEditors = {
  MultipleChoiceContent: {
    header: 'Multiple Choice Editor',
    load: () => import('./multiple-choice/multiple-choice-editing-dialog.component').then((m) => m.MultipleChoiceEditingDialogComponent),
  },
  OrderingTaskContent: {
    header: 'Sortieraufgabe Editor',
    load: () => import('./ordering/ordering-task-editing-dialog.component').then((m) => m.OrderingTaskEditingDialogComponent),
  },
  CategoryAssignmentTaskContent: {
    header: 'Kategoriezuordnung Editor',
    load: () =>
      import('./category-assignment/category-assignment-task-editing-dialog.component').then(
        (m) => m.CategoryAssignmentTaskEditingDialogComponent,
      ),
  },
  OpenEndedQuestionTaskContent: {
    header: 'Freitext Frage bearbeiten',
    newHeader: 'Freitext Frage erstellen',
    load: () =>
      import('./open-ended-question/open-ended-question-edit-dialog.component').then((m) => m.OpenEndedQuestionEditDialogComponent),
  },
  SpotTheErrorsTaskContent: {
    header: 'Finde die Fehler Editor',
    load: () =>
      import('./spot-the-errors/spot-the-errors-task-editing-dialog.component').then((m) => m.SpotTheErrorsTaskEditingDialogComponent),
  },
  LabelingTaskContent: {
    header: 'Beschriftungsaufgabe Editor',
    load: () => import('./labeling/labeling-task-editing-dialog.component').then((m) => m.LabelingTaskEditingDialogComponent),
  },
} satisfies { [Type in keyof ContentRequests]?: TaskEditor };

export function isEditedTask(content: EditorContent): content is EditorContent<EditedTaskType> {
  return content.type in taskEditors;
}

/** Opens the windows in which tasks are made and changed. */
@Injectable({ providedIn: 'root' })
export class TaskEditors {
  private readonly dialogs = inject(Dialogs);

  /** Gives the task once it is applied; ends without a value when somebody has thought better of it. */
  open<Type extends EditedTaskType>(
    type: Type,
    data: TaskEditorData<ContentRequests[Type]> = {},
  ): Observable<TaskEditorResult<ContentRequests[Type]>> {
    const { header, newHeader = header, load }: TaskEditor = taskEditors[type];
    return this.dialogs.open<TaskEditorResult<ContentRequests[Type]>>(load, {
      header: data.content ? header : newHeader,
      data,
      width: 'max(72vw, min(76rem, 96vw))',
      height: '88dvh',
      maximizable: true,
    });
  }
}
