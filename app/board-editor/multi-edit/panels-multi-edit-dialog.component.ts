/*
 * Holds the state of the dialog: the loaded panels, the chosen values and the switches. The panels
 * are loaded on opening, and saving stays disabled until they are there. The editor changes both
 * signals through two-way binding, and saving hands their present values with the panels to the
 * write. Meanwhile the system's font style is fetched and put in as a starting value if the style
 * is still untouched.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { SelectedPanelsService } from '../../core/boards/selected-panels.service';
import { action } from '../../core/dialogs/action';
import { injectDialog } from '../../core/dialogs/dialogs';
import { protectChanges } from '../../core/dialogs/unsaved-changes';
import { SystemVariablesService } from '../../core/resources/system-variables/system-variables.service';
import { loggedWithRequest } from '../../core/platform/http/logged-with-request';
import type { Grid } from '../../model/board/grid';
import { LoadedDirective } from '../../shell/loading/loaded.directive';
import { DialogFrameComponent } from '../../shell/dialog/dialog-frame.component';
import { defaultSettings, nothingSwitchedOn, withFontStyle } from './multi-edit-settings';
import { MultiPanelChanges } from './multi-panel-changes';
import { MultiPanelEditorComponent } from './multi-panel-editor.component';

/** Changes the selected panels of a board together. What isn't ticked stays as each panel has it. */
@Component({
  selector: 'frontend-panels-multi-edit-dialog',
  imports: [DialogFrameComponent, LoadedDirective, MultiPanelEditorComponent],
  template: `
    <frontend-dialog-frame [action]="save" [confirmDisabled]="!panels.hasValue()">
      <frontend-multi-panel-editor
        *frontendLoaded="panels; failure: 'Die Inhalte der Tasten konnten nicht geladen werden.'"
        [(settings)]="settings"
        [(activate)]="activate"
      />
    </frontend-dialog-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PanelsMultiEditDialogComponent {
  private readonly dialog = injectDialog<{ grid: Grid }, true>('Missing Data for PanelsMultiEditDialog');
  private readonly multiPanelChanges = inject(MultiPanelChanges);
  private readonly selectedPanelsService = inject(SelectedPanelsService);

  /**
   * Signals of whole records: the editor replaces them and never alters them in place, which the
   * comparisons in the constructor depend on.
   */
  protected readonly settings = signal(defaultSettings());
  protected readonly activate = signal(nothingSwitchedOn());

  /** The selected ones with their pages. */
  protected readonly panels = rxResource({
    // There are no params, so a selection that changes later doesn't cause another loading.
    stream: () => this.multiPanelChanges.loadPages(this.dialog.data.grid, this.selectedPanelsService.selectedPanelIds),
  });

  /**
   * The signals are read when saving starts, so a second attempt after a refusal takes what is set
   * by then.
   */
  protected readonly save = action(() => this.multiPanelChanges.write(this.panels.value() ?? [], this.settings(), this.activate()), {
    failure: 'Die Tasten konnten nicht geändert werden.',
    done: () => this.dialog.close(true),
  });

  constructor() {
    // The first record serves as the mark for an untouched dialog. Changed values alone don't
    // count as unsaved, since without a tick they wouldn't be written.
    const nothingYet = this.activate();
    protectChanges(() => this.activate() !== nothingYet);
    // Kept for the comparison below. If the user picks bold before the answer arrives, the style
    // is another object and the whole answer is dropped, its color and font included.
    const { style } = this.settings();
    inject(SystemVariablesService)
      .getDefaultFontStyle('panel')
      .subscribe({
        next: (fontStyle) =>
          // Who was quicker keeps what he has chosen.
          this.settings.update((settings) =>
            settings.style === style ? { ...settings, style: withFontStyle(style, fontStyle) } : settings,
          ),
        error: loggedWithRequest, // the usual style stays
      });
  }
}
