/*
 * Shows the certificate templates and lets them be uploaded, renamed and deleted. Added files
 * enter one queue, where each is checked, named in a dialog and uploaded before the next has its
 * turn. A deletion first looks up which learning paths use the template and puts them into the
 * question. The displayed list comes from the certification service's templates$, so no method
 * here edits it directly.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { Tooltip } from 'primeng/tooltip';
import { EMPTY, type Observable, Subject, catchError, concatMap, defer, finalize, of, switchMap, tap } from 'rxjs';
import { action } from '../../core/dialogs/action';
import { Dialogs } from '../../core/dialogs/dialogs';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { CertificationService } from '../../core/resources/learning-paths/certification.service';
import { LearningPathService } from '../../core/resources/learning-paths/learning-path.service';
import type { CertificationTemplate } from '../../model/templates/certification-template';
import { inSlices } from '../../shell/loading/in-slices';
import { LoadedDirective } from '../../shell/loading/loaded.directive';
import { askForName } from '../../staff-kit/name-dialog/ask-for-name';
import { DragAndDropDirective } from '../../shell/file-drop/drag-and-drop.directive';
import { SettingsCardComponent } from '../settings/settings-card.component';

/** The documents from which certificates are made. Files can be chosen, or dropped anywhere on the card. */
@Component({
  selector: 'frontend-certification-settings',
  imports: [Button, DragAndDropDirective, InputText, LoadedDirective, SettingsCardComponent, Tooltip],
  templateUrl: './certification-settings.component.html',
  styleUrl: './certification-settings.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CertificationSettingsComponent {
  private readonly certificationService = inject(CertificationService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly dialogs = inject(Dialogs);
  private readonly learningPathService = inject(LearningPathService);
  private readonly toastService = inject(ToastService);
  private readonly queue = new Subject<File>();

  protected readonly templates = rxResource({
    // The result of the request itself is dropped; it decides when the list may be shown and
    // whether loading failed. From then on the resource follows templates$ and takes over each
    // list emitted there.
    stream: () => this.certificationService.getTemplates().pipe(switchMap(() => this.certificationService.templates$)),
  });
  /**
   * hasValue() is asked first, so that loading and failure both give an empty list.
   */
  protected readonly knownTemplates = computed(() => (this.templates.hasValue() ? this.templates.value() : []));
  protected readonly shownTemplates = inSlices(this.knownTemplates);
  /** Name of the document that is on its way. */
  protected readonly uploading = signal('');

  /**
   * The deletion hangs on mayGo() emitting at all; the emitted value isn't looked at. When it
   * completes without a value, nothing is deleted.
   */
  protected readonly remove = action(
    (template: CertificationTemplate) => this.mayGo(template).pipe(switchMap(() => this.certificationService.deleteTemplate(template.id))),
    { failure: 'Die Vorlage konnte nicht gelöscht werden.' },
  );

  constructor() {
    // One after the other, since each gets a name. What is on its way when the screen is left still arrives.
    this.queue.pipe(concatMap((file) => this.take(file))).subscribe();
    // Completing the queue, unlike unsubscribing, lets concatMap finish the file it is working on.
    this.destroyRef.onDestroy(() => this.queue.complete());
  }

  protected add(files: Iterable<File>): void {
    for (const file of files) this.queue.next(file);
  }

  /**
   * A blank entry puts the old name back into the field, and neither a blank nor an unchanged name
   * is sent. The name isn't trimmed: ' B' is sent with its space.
   */
  protected renameFromField(template: CertificationTemplate, field: HTMLInputElement): void {
    const name = field.value;
    if (!name.trim()) field.value = template.name;
    if (!name.trim() || name === template.name) return;
    this.certificationService.editTemplateName(template.id, name).subscribe({
      next: () => this.toastService.success('Name angepasst', 'Der Name der Vorlage wurde angepasst'),
      error: (error: unknown) => {
        const failure = { summary: 'Fehler bei Namensänderung', detail: 'Der Name der Vorlage konnte nicht geändert werden' };
        showFailure(this.toastService, failure, error);
      },
    });
  }

  protected showVariables(): void {
    this.dialogs
      .open(() => import('./certification-template-help-dialog.component').then((m) => m.CertificationTemplateHelpDialogComponent), {
        header: 'Vorlagen Variablen',
        width: 'max(50vw, min(44rem, 96vw))',
        dismissable: true,
      })
      .subscribe();
  }

  /** Names the learning paths that make certificates of it. */
  private mayGo({ id, name }: CertificationTemplate): Observable<unknown> {
    // If the learning paths can't be read, the list counts as empty, and the question is asked
    // without naming any.
    return this.learningPathService.getLearningPaths().pipe(
      catchError(() => of([])),
      switchMap((paths) => {
        const needing = paths.filter(({ actions }) => actions.some(({ certificateAction }) => certificateAction?.certificate.id === id));
        // The empty first entry becomes a blank line once joined. If the paths P and Q use the
        // template, the text is the question, a blank line, the warning, P and Q, each on its own
        // line; if none does, it is the question alone.
        const losses = needing.length
          ? ['', 'Diese Lernpfade stellen dann keine Bescheinigung mehr aus:', ...needing.map((path) => path.name)]
          : [];
        const question = `Soll die Vorlage "${name}" unwiderruflich gelöscht werden?`;
        return this.dialogs.confirm({ caption: 'Vorlage löschen', description: [question, ...losses].join('\n') });
      }),
    );
  }

  private take(file: File): Observable<unknown> {
    // Files that were still waiting when the screen was left get here afterwards and are dropped,
    // so no dialog opens for them.
    if (this.destroyRef.destroyed) return EMPTY;
    // Upper and lower case both pass. A wrong file ends in EMPTY and not in an error, because an
    // error would end the subscription of the queue and later files would be ignored.
    if (!/\.docx$/i.test(file.name)) {
      this.toastService.error('Falsches Format', 'Es können nur .docx Dateien als Vorlagen hochgeladen werden');
      return EMPTY;
    }
    // The check above guarantees the ending, so cutting five characters is enough: 'Kurs.DOCX' is
    // suggested as 'Kurs'.
    const request = { name: file.name.slice(0, -'.docx'.length), confirmLabel: 'Hochladen', withIcons: true, maxLength: 100 };
    return askForName(this.dialogs, 'Vorlagenname', request, '400px').pipe(concatMap((name) => this.upload(file, name)));
  }

  private upload(file: File, name: string): Observable<unknown> {
    // Deferred so that the name is set when the upload is subscribed to. Its counterpart is
    // finalize, which clears the name after success, failure and cancellation alike.
    return defer(() => {
      this.uploading.set(name);
      return this.certificationService.uploadTemplate(file, name);
    }).pipe(
      tap(() => this.toastService.success('Vorlage hochgeladen', `Die Vorlage '${name}' wurde erfolgreich hochgeladen`)),
      catchError((error: unknown) => {
        const failure = { summary: 'Fehler beim Hochladen', detail: `Das Template '${name}' konnte nicht hochgeladen werden` };
        showFailure(this.toastService, failure, error);
        // The failure has been shown by now; swallowing it lets the queue go on with the next
        // file.
        return EMPTY;
      }),
      finalize(() => this.uploading.set('')),
    );
  }
}
