import { DestroyRef, Injectable, inject } from '@angular/core';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { PageTemplateService } from './page-template.service';

/** Milliseconds after the last key. */
const QUIET_TIME = 1000;

/** Stores changes of templates and says how it went. Names are sent once somebody has stopped typing, or closes the list. */
@Injectable()
export class TemplateChanges {
  private readonly pageTemplateService = inject(PageTemplateService);
  private readonly toastService = inject(ToastService);
  private readonly waiting = new Map<number, { name: string; timer: ReturnType<typeof setTimeout> }>();

  constructor() {
    inject(DestroyRef).onDestroy(() => this.waiting.forEach((_, id) => this.sendName(id)));
  }

  rename(id: number, name: string): void {
    clearTimeout(this.waiting.get(id)?.timer);
    this.waiting.set(id, { name, timer: setTimeout(() => this.sendName(id), QUIET_TIME) });
  }

  /** What was to be sent of a template that no longer exists. */
  forget(id: number): void {
    clearTimeout(this.waiting.get(id)?.timer);
    this.waiting.delete(id);
  }

  send(id: number, changes: { name: string } | { isShared: boolean }, failed?: () => void): void {
    this.pageTemplateService.updateTemplate(id, changes).subscribe({
      next: () => this.toastService.success('Vorlage aktualisiert', 'Die Vorlage wurde aktualisiert'),
      error: (error: unknown) => {
        const failure = { summary: 'Aktualisieren fehlgeschlagen', detail: 'Die Vorlage konnte nicht aktualisiert werden' };
        showFailure(this.toastService, failure, error);
        failed?.();
      },
    });
  }

  private sendName(id: number): void {
    const name = this.waiting.get(id)?.name;
    this.forget(id);
    if (name !== undefined) this.send(id, { name });
  }
}
