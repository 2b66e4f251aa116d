/*
 * Keeps the list of certificate templates in step with the server and makes filled-in certificates
 * from them. Reading the list puts it into a replaying subject, which `templates$` shows to all
 * subscribers; uploads, renamings and deletions change that list after the server has agreed. To
 * make certificates, a template is chosen from a fresh list, then its document is fetched, sent
 * off with the texts for one participant and saved as a download, one participant after the other.
 * Failures are gathered and told in one message at the end.
 */
import { DOCUMENT, Injectable, inject } from '@angular/core';
import {
  EMPTY,
  type Observable,
  ReplaySubject,
  catchError,
  concatMap,
  defaultIfEmpty,
  from,
  map,
  of,
  switchMap,
  take,
  tap,
  toArray,
} from 'rxjs';
import { fromCertificationTemplateDto } from '../../../model/mappers/template.mapper';
import type { CertificationTemplateAnswer } from '../../../model/mappers/records/template.record';
import type { CertificationTemplate } from '../../../model/templates/certification-template';
import type { TaskResult } from '../../../model/tasks/task-result';
import type { UserDetails } from '../../../model/users/user-details';
import { Dialogs } from '../../dialogs/dialogs';
import { ToastService } from '../../dialogs/toast/toast.service';
import { allSaved, saveFile } from '../../media/files/save-file';
import { mapToVoid } from '../../platform/cache/map-to-void';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { loggedWithRequest } from '../../platform/http/logged-with-request';
import { type Certificate, certificatesFor } from './certificates';

/** The documents from which certificates are made. */
@Injectable({ providedIn: 'root' })
export class CertificationService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly dialogs = inject(Dialogs);
  private readonly toast = inject(ToastService);
  private readonly document = inject(DOCUMENT);
  private readonly latestTemplates = new ReplaySubject<CertificationTemplate[]>(1);
  /**
   * Tells whether `latestTemplates` holds a list. Without it, `take(1)` on the empty subject would
   * wait until somebody else reads the templates.
   */
  private isInitialized = false;

  /** Says nothing before the templates were read for the first time. */
  readonly templates$ = this.latestTemplates.asObservable();

  /**
   * A failed reading changes neither the list nor the mark, so the next lazy call tries again.
   */
  getTemplates(): Observable<CertificationTemplate[]> {
    return this.coreHttpService.getAll<CertificationTemplateAnswer[]>('certification-templates').pipe(
      map((answer) => answer.map(fromCertificationTemplateDto)),
      tap((templates) => {
        // Set before the list goes out, so that a subscriber who calls `getTemplatesLazy` in
        // response gets this list and doesn't start another reading.
        this.isInitialized = true;
        this.latestTemplates.next(templates);
      }),
    );
  }

  /** Reads them once; afterwards gives those at hand. */
  getTemplatesLazy(): Observable<CertificationTemplate[]> {
    // Calls made before the first answer each start their own reading.
    return this.isInitialized ? this.templates$.pipe(take(1)) : this.getTemplates();
  }

  getTemplate(id: number): Observable<CertificationTemplate> {
    return this.coreHttpService.get<CertificationTemplateAnswer>(`certification-templates/${id}`).pipe(map(fromCertificationTemplateDto));
  }

  /** A document with places to be filled in; it appears in the list, also when only its answer got lost. */
  uploadTemplate(file: File, name: string): Observable<CertificationTemplate> {
    // Runs after success and after failure, since the server may have stored the file although its
    // answer never came. Its own errors are only logged and leave the result of the upload as it
    // is.
    const readAnew = () => this.getTemplates().subscribe({ error: loggedWithRequest });
    return this.coreHttpService.postForm<CertificationTemplateAnswer>('certification-templates', { file, name }).pipe(
      map(fromCertificationTemplateDto),
      tap((template) => this.changeList((templates) => [...templates, template])),
      tap({ next: readAnew, error: readAnew }),
    );
  }

  editTemplateName(id: number, name: string): Observable<void> {
    // The list changes only once the server has answered; a failed renaming leaves the old name.
    // The template is copied, not altered, so that those who hold the earlier list keep it
    // unchanged.
    return this.coreHttpService.patchData(`certification-templates/${id}`, { name }).pipe(
      mapToVoid(),
      tap(() => this.changeList((templates) => templates.map((template) => (template.id === id ? { ...template, name } : template)))),
    );
  }

  deleteTemplate(id: number): Observable<void> {
    return this.coreHttpService.delete(`certification-templates/delete-fully/${id}`).pipe(
      mapToVoid(),
      tap(() => this.changeList((templates) => templates.filter((template) => template.id !== id))),
    );
  }

  /**
   * Gives the only template there is, or has one chosen; nothing when there is none or nobody wants one. Colleagues may have
   * replaced those at hand.
   */
  selectTemplate(): Observable<CertificationTemplate | undefined> {
    return this.getTemplates().pipe(
      switchMap((templates) => {
        // With an empty list `templates[0]` is undefined, which is the answer for "none"; with one
        // template nobody is asked.
        if (templates.length < 2) return of(templates[0]);
        // A dialog closed without a choice ends without a value, which becomes undefined, so the
        // caller gets an answer in that case too.
        return this.dialogs
          .open<CertificationTemplate>(
            () =>
              import('./certification-template-selection-dialog.component').then((m) => m.CertificationTemplateSelectionDialogComponent),
            { header: 'Vorlage auswählen', data: templates, width: '50vw' },
          )
          .pipe(defaultIfEmpty(undefined));
      }),
    );
  }

  /** Downloads one document for each participant. Says whether all were made; who goes without, has been told then. */
  createCertifications(
    logs: readonly TaskResult[],
    participants: readonly UserDetails[],
    panelNames: ReadonlyMap<number, string>,
    template: CertificationTemplate,
  ): Observable<boolean> {
    // `certificatesFor` silently leaves out participants it doesn't know, so they have to be
    // noticed here. They have no name to show and share one entry, however many there are.
    const isKnown = ({ participantId }: TaskResult) => participants.some(({ id }) => id === participantId);
    const missing = logs.every(isKnown) ? [] : ['Teilnehmer, die es nicht mehr gibt'];
    // Holds the latest error only. Like `missing` it belongs to the call and not to the
    // subscription, so the result should be subscribed to once.
    let reason: unknown;
    // One certificate at a time. A failed one ends empty, which lets the next begin, and `toArray`
    // gives exactly one value even if none could be made, so the message appears once and after
    // all attempts. Without any protocols the answer is true.
    return from(certificatesFor(logs, participants, panelNames)).pipe(
      concatMap((certificate) =>
        this.createCertificate(certificate, template).pipe(
          catchError((error: unknown) => {
            reason = error;
            missing.push(certificate.replacements.fullName);
            return EMPTY;
          }),
        ),
      ),
      toArray(),
      switchMap(() => allSaved()),
      map(() => {
        const failure = 'Die Bescheinigung(en) konnte(n) nicht erstellt werden';
        if (missing.length) this.toast.error('Fehler bei Erstellung', `${failure}: ${missing.join(', ')}`, 10_000, reason);
        return !missing.length;
      }),
    );
  }

  /** A list that nobody has asked for yet is read whole when somebody does. */
  private changeList(change: (templates: CertificationTemplate[]) => CertificationTemplate[]): void {
    // The subject replays its list at once, and `take(1)` ends the subscription before the changed
    // list is sent. Without it, each new list would call `change` again without end.
    if (this.isInitialized) this.templates$.pipe(take(1)).subscribe((templates) => this.latestTemplates.next(change(templates)));
  }

  private createCertificate({ replacements, replicas }: Certificate, { name, fileGuid }: CertificationTemplate): Observable<void> {
    const { firstName, lastName, currentDate } = replacements;
    // The document's bytes go out as a plain array of numbers together with the texts. For the
    // template 'Urkunde', Erika Muster and 10 March 2025, the saved file is
    // `Urkunde_10.03.2025_Muster_Erika.docx`.
    return this.coreHttpService.getBinary(`files/documents/${fileGuid}`).pipe(
      switchMap((document) => document.arrayBuffer()),
      switchMap((bytes) =>
        this.coreHttpService.postDataWithBlobResponse('certifications', {
          file: Array.from(new Uint8Array(bytes)),
          fileName: `${name}.docx`,
          userName: `${lastName} ${firstName}`,
          replacements,
          replicas,
        }),
      ),
      map((filled) => saveFile(this.document, filled, `${name}_${currentDate}_${lastName}_${firstName}.docx`)),
    );
  }
}
