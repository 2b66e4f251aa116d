/*
 * Lets staff edit the tile of a path and writes it back. Loading is a chain: the route parameter
 * gives the path, the path gives the stored content, and the editor works on a local copy of that.
 * Saving is a chain too: speech is renewed, new files are uploaded, the stored content is read
 * again and compared through the replacement, and the tile is written. Only after this does the
 * screen go back to the management of paths.
 */
import { ChangeDetectionStrategy, Component, inject, input, linkedSignal, numberAttribute, signal, viewChild } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { type Observable, from, map, switchMap } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { Dialogs } from '../../core/dialogs/dialogs';
import { Replacement } from '../../core/dialogs/replacement';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { UploadService } from '../../core/media/files/upload.service';
import { SpeechRenewal } from '../../core/media/sound/speech-renewal';
import { LearningPathCategoryService } from '../../core/resources/learning-paths/learning-path-category.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { LearningPathNavigationService } from '../../core/resources/learning-paths/learning-path-navigation.service';
import { LearningPathService } from '../../core/resources/learning-paths/learning-path.service';
import type { QuestionFile } from '../../editing/simple-contents/question-file';
import { type QuestionContent, createTextQuestionContent } from '../../model/contents/question-content';
import type { LearningPath } from '../../model/learning-paths/learning-path';
import { toQuestionContentRequest, trimQuestionPicture } from '../../model/mappers/question-content.mapper';
import { LoadedDirective } from '../../shell/loading/loaded.directive';
import { AdminScreenComponent } from '../../staff-kit/screen/admin-screen.component';
import { ConfirmCancelFooterComponent } from '../../shell/confirm-dialog/confirm-cancel-footer.component';
import { LearningPathPanelEditorComponent } from './learning-path-panel-editor.component';

/** Staff change what shows a learning path on boards. */
@Component({
  selector: 'learningpath-edit-learning-path-panel',
  imports: [AdminScreenComponent, ConfirmCancelFooterComponent, LearningPathPanelEditorComponent, LoadedDirective],
  template: `
    <frontend-admin-screen
      [heading]="path.hasValue() ? 'Tastenbearbeitung für &quot;' + path.value().name + '&quot;' : 'Tastenbearbeitung'"
    >
      <ng-container *frontendLoaded="path; failure: 'Der Lernpfad konnte nicht geladen werden.'">
        <div class="place" *frontendLoaded="stored; failure: 'Der Inhalt der Taste konnte nicht geladen werden.'">
          <learningpath-learning-path-panel-editor [inert]="save.isRunning()" [(content)]="content" [(files)]="files" />
        </div>
      </ng-container>
      <ui-confirm-cancel-footer
        footer
        [confirmDisabled]="!stored.hasValue() || !!editor()?.isBusy()"
        [isRunning]="save.isRunning()"
        (cancel)="navigation.learningpathManagement()"
        (confirm)="save.run()"
      />
    </frontend-admin-screen>
  `,
  styles: `
    ui-confirm-cancel-footer {
      margin-left: auto;
    }
    .place {
      width: min(100%, 48rem);
      height: min(100%, 36rem);
      margin: auto;
      padding: var(--space-3);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditLearningPathPanelComponent {
  private readonly categoryService = inject(LearningPathCategoryService);
  private readonly learningPathService = inject(LearningPathService);
  private readonly uploadService = inject(UploadService);
  private readonly speechRenewal = inject(SpeechRenewal);
  private readonly dialogs = inject(Dialogs);
  protected readonly navigation = inject(LearningPathNavigationService);
  private readonly navigationService = inject(NavigationService);

  /** Route parameter. */
  readonly learningPathId = input(undefined, { transform: (id: unknown) => numberAttribute(id, 0) || undefined });

  /**
   * A parameter that is no number, or is 0, becomes undefined, and then nothing is requested.
   */
  protected readonly path = rxResource({
    params: () => this.learningPathId(),
    stream: ({ params: id }) => this.readPath(id),
  });
  /**
   * As long as the path has no value, the parameters are undefined and this resource waits.
   */
  protected readonly stored = rxResource({
    params: () => (this.path.hasValue() ? this.path.value() : undefined),
    stream: ({ params: path }) => this.learningPathService.getLearningPathPanelContent(path),
  });
  protected readonly content = linkedSignal(() => (this.stored.hasValue() ? this.stored.value() : createTextQuestionContent('Lernpfad')));
  /**
   * Undefined until both resources are loaded, because the template doesn't draw the editor
   * before.
   */
  protected readonly editor = viewChild(LearningPathPanelEditorComponent);
  protected readonly files = signal<readonly QuestionFile[]>([]);
  private readonly isSaved = signal(false);
  private readonly replacement = new Replacement<QuestionContent>(this.dialogs, (content) =>
    trimQuestionPicture(toQuestionContentRequest(content)),
  );

  /**
   * The content is read inside store, which is called once the renewal has emitted; what the
   * renewal changes in it is therefore saved as well.
   */
  protected readonly save = action(() => this.renewSpeech().pipe(switchMap(() => this.store())), {
    failure: 'Die Taste konnte nicht gespeichert werden.',
    done: () => {
      // Set before navigating: from here on the condition given to protectChanges is false, though
      // the content still differs from the value loaded at the start.
      this.isSaved.set(true);
      // If the user is already on his way to another page, that navigation isn't overridden.
      if (!this.navigationService.isLeaving()) void this.navigation.learningpathManagement();
    },
  });

  constructor() {
    // Objects are compared by identity. Any new content object counts as a change, even one with
    // equal fields, and untouched content is the very object that was loaded.
    protectChanges(() => !this.isSaved() && this.stored.hasValue() && this.content() !== this.stored.value(), {
      isSaving: this.save.isRunning,
    });
  }

  private renewSpeech(): Observable<void> {
    const editor = this.editor();
    return from(this.speechRenewal.renew(editor ? [editor.soundInPlace()] : []));
  }

  /** New files come first, so that the panel never names one that isn't there. */
  private store(): Observable<void> {
    // Undefined when no file of this type was chosen.
    const fileOf = (type: QuestionFile['type']) => this.files().find((file) => file.type === type)?.file;
    // Sound and picture are taken out to be put back with the uploaded ids. An upload that gives
    // no id leaves the file as the content names it, and a content without sound or picture stays
    // without. The uploads run one after the other, so when the sound fails, neither the picture
    // nor the tile is sent.
    const { audioContent, pictureContent, ...content } = this.content();
    return this.uploadService.tryPostFile('AudioContent', fileOf('audio')).pipe(
      switchMap((audioId) =>
        this.uploadService.tryPostFile('PictureContent', fileOf('picture')).pipe(
          map((pictureId) => ({
            ...content,
            audioContent: audioContent && { ...audioContent, file: audioId ?? audioContent.file },
            pictureContent: pictureContent && { ...pictureContent, filePath: pictureId ?? pictureContent.filePath },
          })),
        ),
      ),
      switchMap((uploaded) => this.replace(uploaded)),
    );
  }

  /** Somebody else may have made another tile for the path meanwhile. */
  private replace(content: QuestionContent): Observable<void> {
    // Both values are there by now: the confirm button is disabled until the stored content is
    // loaded, and that needs the path.
    const { id } = this.path.value()!;
    // The path is read afresh as well, since the content is requested by means of the whole path
    // and not just its id.
    const stored = this.readPath(id).pipe(switchMap((path) => this.learningPathService.getLearningPathPanelContent(path)));
    // A function, so that nothing is written until the replacement has had the fresh content, the
    // one loaded at first and the new one to compare.
    const write = () => this.learningPathService.putLearningPathPanel(id, toQuestionContentRequest(content));
    return this.replacement.store(stored, this.stored.value()!, content, write);
  }

  /**
   * Used for the first loading and again before writing, so both go by the same kind of path,
   * built with the current categories.
   */
  private readPath(id: number): Observable<LearningPath> {
    return this.categoryService
      .getAllCategories()
      .pipe(switchMap((categories) => this.learningPathService.getLearningPathById(id, categories, [])));
  }
}
