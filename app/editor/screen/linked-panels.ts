/*
 * Carries the contents of a saved panel over to other panels that link to it. Saving first lets
 * people choose among the linking panels they may change, then stores the edited panel, and then
 * has the chosen ones overwritten one by one. A panel whose overwriting failed is remembered here,
 * and as the service is provided in root, this outlasts a single editor.
 */
import { Injectable, inject } from '@angular/core';
import { catchError, concat, defer, firstValueFrom, lastValueFrom, of } from 'rxjs';
import { type LinkingPanel, PanelService } from '../../core/boards/panel.service';
import { Dialogs } from '../../core/dialogs/dialogs';
import { ProgressDialogService } from '../../core/dialogs/progress/progress-dialog.service';
import { UploadService } from '../../core/media/files/upload.service';
import { PolicyHierarchyService } from '../../core/session/rights/policy-hierarchy.service';
import type { ContentPage } from '../../model/editor/content-page';
import { EditorService } from '../editor.service';
import { duplicatePage } from '../pages/copy-page';
import type { SaveRequest } from '../saving/save-request';
import { takeNaming } from '../saving/take-naming';
import type { PanelSettings } from '../../model/board/panel-settings';

/** Other panels lead to the edited one, and may look like it. */
@Injectable({ providedIn: 'root' })
export class LinkedPanels {
  private readonly panelService = inject(PanelService);
  private readonly policyHierarchyService = inject(PolicyHierarchyService);
  private readonly dialogs = inject(Dialogs);
  private readonly editorService = inject(EditorService);
  private readonly uploadService = inject(UploadService);
  private readonly progressDialogService = inject(ProgressDialogService);

  /** Edited panels of which not every chosen one could take over the contents: the next time they are saved, people choose again. */
  private readonly incomplete = new Set<number>();

  /**
   * Lets saving offer the choice again even when nothing has changed since the last time.
   */
  isIncomplete(panelId: number): boolean {
    return this.incomplete.has(panelId);
  }

  /** Asks which of them are to be overwritten; undefined when there are none to ask about. */
  async choose(panelId: number): Promise<LinkingPanel[] | undefined> {
    const linking = await this.findChangeable(panelId);
    // Undefined and an empty list differ for the caller: undefined means that no question was put
    // and overwrite is not called, while an empty list is an answer, after which the edited panel
    // is checked again.
    if (!linking.length) return undefined;
    const chosen$ = this.dialogs.open<LinkingPanel[]>(
      () => import('./linked-panel-dialog.component').then((m) => m.LinkedPanelDialogComponent),
      { header: 'Welche verlinkte Taste soll mit überschrieben werden?', closable: false, data: linking },
    );
    // A dialog that ends without a value counts as choosing none.
    return firstValueFrom(chosen$, { defaultValue: [] });
  }

  /** The others stay as they are. */
  private async findChangeable(panelId: number): Promise<LinkingPanel[]> {
    const linking = await firstValueFrom(this.panelService.getPanelIdsFromLinkedPanelIds(panelId));
    // A panel that can't be fetched becomes undefined instead of failing the whole choice. It
    // keeps its place, so panels[i] still belongs to linking[i].
    const panels = await Promise.all(
      linking.map(({ panelId: id }) => firstValueFrom(this.panelService.getById(id).pipe(catchError(() => of(undefined))))),
    );
    // The rights have to be there before may() is asked below. Panels that are missing add
    // nothing: parents 7, undefined and 9 give [7, 9].
    await this.policyHierarchyService.loadRights(panels.flatMap((panel) => panel?.parentGridId ?? []));
    return linking.filter((_, index) => {
      const panel = panels[index];
      return !!panel && this.policyHierarchyService.may('UpdatePanelContent', panel);
    });
  }

  /** One after the other, each with files of its own. The pages have been stored for the edited panel already. */
  async overwrite(panels: readonly LinkingPanel[], request: SaveRequest): Promise<void> {
    // Noted before the work and removed after it, so an error on the way leaves the mark standing.
    this.incomplete.add(request.panelId);
    // With none chosen there is nothing to show or fetch, and the mark is simply cleared.
    if (panels.length) await this.overwriteEach(panels, request);
    this.incomplete.delete(request.panelId);
  }

  private async overwriteEach(panels: readonly LinkingPanel[], request: SaveRequest): Promise<void> {
    // Read after the edited panel was stored, so these are the settings the service holds for it
    // now.
    const { settings } = await firstValueFrom(this.panelService.getById(request.panelId));
    // Thanks to defer no saving starts while the tasks are created; each begins when its turn
    // comes. The request stays the same except for the panel id.
    const tasks = panels.map(({ panelId, path }) =>
      this.progressDialogService.addTaskOfObservable(
        `Verlinkte Taste ${path.join(' > ')} aktualisieren`,
        defer(() => this.save({ ...request, panelId }, settings)),
      ),
    );
    this.progressDialogService.show('Taste wird aktualisiert', { autoCloseOnSuccess: 0 });
    // Whatever becomes of one, the others get theirs.
    const failures: unknown[] = [];
    // A failure is collected and replaced by an ordinary value, since an error would end concat
    // and the remaining panels would get nothing.
    const attempts = tasks.map((task) => task.pipe(catchError((error: unknown) => of(void failures.push(error)))));
    await lastValueFrom(concat(...attempts));
    // If the second of three fails, the first and third are stored all the same. The caller then
    // gets the first error, and the edited panel stays marked as incomplete.
    if (failures.length) throw failures[0];
  }

  private async save(request: SaveRequest, settings: PanelSettings): Promise<void> {
    this.panelService.markPanelAsSaved(request.panelId);
    // Copied anew for each panel, so that no two share files. The order of the pages is kept,
    // whichever copy is ready first.
    const contentPages = await Promise.all(request.contentPages.map((page) => this.copy(page)));
    await firstValueFrom(this.editorService.save({ ...request, contentPages }));
    // Comes last, so a panel whose contents could not be stored keeps its naming.
    await firstValueFrom(takeNaming(this.panelService, request.panelId, settings));
  }

  private async copy(page: ContentPage): Promise<ContentPage> {
    const { interval, displayTimeString } = page;
    // Spread first, so that the values of the original page win over whatever the duplicate has
    // for these two.
    return { ...(await duplicatePage(page, this.uploadService)), interval, displayTimeString };
  }
}
