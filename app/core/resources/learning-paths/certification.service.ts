import { Injectable, inject } from '@angular/core';
import { type Observable, ReplaySubject, map, take, tap } from 'rxjs';
import { fromCertificationTemplateDto } from '../../../model/mappers/template.mapper';
import type { CertificationTemplateAnswer } from '../../../model/mappers/records/template.record';
import type { CertificationTemplate } from '../../../model/templates/certification-template';
import { CoreHttpService } from '../../platform/http/core-http.service';

/** The documents from which certificates are made. */
@Injectable({ providedIn: 'root' })
export class CertificationService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly latestTemplates = new ReplaySubject<CertificationTemplate[]>(1);
  private isInitialized = false;

  /** Says nothing before the templates were read for the first time. */
  readonly templates$ = this.latestTemplates.asObservable();

  getTemplates(): Observable<CertificationTemplate[]> {
    return this.coreHttpService.getAll<CertificationTemplateAnswer[]>('certification-templates').pipe(
      map((answer) => answer.map(fromCertificationTemplateDto)),
      tap((templates) => {
        this.isInitialized = true;
        this.latestTemplates.next(templates);
      }),
    );
  }

  /** Reads them once; afterwards gives those at hand. */
  getTemplatesLazy(): Observable<CertificationTemplate[]> {
    return this.isInitialized ? this.templates$.pipe(take(1)) : this.getTemplates();
  }
}
