/*
 * Connects the tools around a tile with the panel held by EditorSession. Whether that panel is
 * linked decides the menu entry, the tooltip and whether the link dialog may open. Settings that
 * come back from their dialog go into the session, whereas a removed link is stored through
 * PanelService first and the panel is then loaded again, which updates what depends on isLinked.
 */
import { ChangeDetectionStrategy, Component, computed, inject, viewChild } from '@angular/core';
import type { MenuItem } from 'primeng/api';
import { Button } from 'primeng/button';
import { Tooltip } from 'primeng/tooltip';
import { firstValueFrom } from 'rxjs';
import { PanelService } from '../../core/boards/panel.service';
import { action } from '../../core/dialogs/action';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import type { PanelSettings } from '../../model/board/panel-settings';
import { EditorSession } from '../editor-session';
import { EditorCanvas } from '../screen/editor-canvas';
import { EditorOrigin } from '../screen/editor-origin';
import { EditorRights } from '../screen/editor-rights';
import { TileColors } from '../screen/tile-colors';
import { AttachmentComponent } from './attachment.component';
import { BackgroundAudioDialogComponent } from './background-audio-dialog.component';
import { PanelLinkDialogComponent } from './panel-link-dialog.component';
import { PanelSettingsDialogComponent } from './panel-settings-dialog.component';

/** What belongs to a tile as a whole, and not to its picture: sound behind its pages, attachments, link and settings. */
@Component({
  selector: 'frontend-panel-tools',
  imports: [AttachmentComponent, BackgroundAudioDialogComponent, Button, PanelLinkDialogComponent, PanelSettingsDialogComponent, Tooltip],
  templateUrl: './panel-tools.component.html',
  styles: `
    :host {
      display: flex;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PanelToolsComponent {
  private readonly panelService = inject(PanelService);
  private readonly toastService = inject(ToastService);
  private readonly editorCanvas = inject(EditorCanvas);
  protected readonly session = inject(EditorSession);
  protected readonly origin = inject(EditorOrigin);
  protected readonly rights = inject(EditorRights);
  protected readonly tileColors = inject(TileColors);

  /**
   * Either kind of link counts: another panel or an action. Without a panel the answer is false,
   * so linkEntry reaches for the panel's id just where a panel was present.
   */
  protected readonly isLinked = computed(() => {
    const panel = this.session.panel();
    return !!panel?.linkedPanelId || !!panel?.panelAction;
  });
  protected readonly panelSettingsTooltip = computed(() =>
    this.isLinked() ? 'Die Einstellungen können bei verlinkten Tasten nicht angepasst werden' : 'Tasteneinstellungen',
  );

  /** For the menu, which has room for its name. */
  readonly linkEntry = computed<MenuItem>(() =>
    this.isLinked()
      ? { label: 'Verlinkung entfernen', icon: 'custom-icon-link-add', command: () => this.unlink.run(this.session.panel()!.id) }
      : { label: 'Verlinkung hinzufügen', icon: 'custom-icon-link', command: () => this.openLinkDialog() },
  );
  /**
   * Not a required query, so it gives undefined while the dialog isn't in the view, and
   * openLinkDialog() then does nothing.
   */
  private readonly linkDialog = viewChild(PanelLinkDialogComponent);

  /**
   * Removes a link by storing neither a linked panel nor an action. The id is passed in when the
   * menu command runs, so it belongs to the panel open at that moment.
   */
  private readonly unlink = action((panelId: number) => this.panelService.link(panelId, undefined, null), {
    failure: { summary: 'Fehler bei entfernen', detail: 'Die Verlinkung konnte nicht entfernt werden' },
    done: () => {
      this.toastService.success('Verlinkung entfernt', 'Die Verlinkung wurde entfernt', 1000);
      // Not awaited, since reloadPanel() turns a failed load into undefined by itself. Without the
      // reload isLinked would still see the old link.
      void this.reloadPanel();
    },
  });

  openLinkDialog(): void {
    // A linked panel has to be unlinked first, so the call is ignored for it, whoever makes it.
    if (!this.isLinked()) this.linkDialog()?.dialogControl.emit(true);
  }

  protected onSettingsApplied(settings: PanelSettings): void {
    this.session.settings.set(settings);
    // Once the page content is inherited, a selection on the canvas is given up.
    if (settings.inheritPageContent) this.editorCanvas.deselect();
  }

  /** Its link may have changed. What is edited stays as it is. */
  protected async reloadPanel(): Promise<void> {
    // Remembers which panel object the request is for, to be compared after the wait.
    const panel = this.session.panel();
    if (!panel) return;
    const loaded = await firstValueFrom(this.panelService.getById(panel.id)).catch(() => undefined);
    // Compares the object and not the id. If another panel was opened meanwhile, or the same one
    // was replaced, the answer is dropped; after a failed load the present panel stays too.
    if (loaded && this.session.panel() === panel) this.session.panel.set(loaded);
  }
}
