/*
 * Draws the marks from the panel and from state that all tiles share: the selection in
 * SelectedPanelsService, and the clipboard and editing rights in TileSurroundings. A tick is
 * written back to that selection. PanelComponent finds the box by `.selection input` and clicks it
 * when the whole tile is touched, so both ways end in `onCheckboxClick`.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { SelectedPanelsService } from '../../core/boards/selected-panels.service';
import type { Panel } from '../../model/board/panel';
import { ClickBadgeComponent } from './click-badge.component';
import { SavedInClipboardOverlayComponent } from './saved-in-clipboard-overlay.component';
import { TileMenuHandleComponent } from './tile-menu-handle.component';
import { TileSurroundings } from './tile-surroundings';

/** What only staff see on a tile: its clicks, its sound, the box that selects it, and that it was cut or copied. */
@Component({
  selector: 'frontend-staff-marks',
  imports: [ClickBadgeComponent, SavedInClipboardOverlayComponent, TileMenuHandleComponent],
  template: `
    <span class="corner">
      @if (isSelectable()) {
        <label class="selection">
          <input
            #box
            type="checkbox"
            [attr.aria-label]="panel().name + ' auswählen'"
            [checked]="isSelected()"
            (change)="onCheckboxClick(box.checked)"
          />
        </label>
      }
      @if (showStatistic() && panel().clickStatistics; as statistics) {
        <frontend-click-badge [statistics]="statistics" />
      }
      @if (hasAudio()) {
        <i class="custom-icon-audio"></i>
      }
    </span>
    @if (surroundings.canEdit() && !isSelectable() && !panel().meta?.isReadonly) {
      <frontend-tile-menu-handle />
    }
    @if (clipboardIcon(); as icon) {
      <frontend-saved-in-clipboard-overlay [icon]="icon" />
    }
  `,
  styleUrl: './staff-marks.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StaffMarksComponent {
  private readonly selectedPanelsService = inject(SelectedPanelsService);
  protected readonly surroundings = inject(TileSurroundings);

  readonly panel = input.required<Panel>();
  readonly selectMode = input(false);
  readonly showStatistic = input(false);

  /**
   * A read-only panel never gets the box, whichever of the two ways selection was started.
   */
  protected readonly isSelectable = computed(
    () => (this.selectMode() || this.selectedPanelsService.selectionActive) && !this.panel().meta?.isReadonly,
  );
  /**
   * Looks at the first cell of the first descriptor only; where either is missing the answer is
   * false.
   */
  protected readonly hasAudio = computed(
    () => !!this.panel().panelContentDescriptors[0]?.layoutContent.cells[0]?.content.audioContents.length,
  );
  protected readonly clipboardIcon = computed(() => {
    const entry = this.surroundings.clipboard();
    // An empty clipboard has no id and ends here too.
    if (entry?.id !== this.panel().id) return undefined;
    return entry.isCut ? 'content_cut' : 'content_copy';
  });

  protected isSelected(): boolean {
    return this.selectedPanelsService.selectedPanelIds.includes(this.panel().id);
  }

  protected onCheckboxClick(isChecked: boolean): void {
    const panel = this.panel();
    // Changes the panel object itself; the `selected` class of PanelComponent reads this field.
    panel.selected = isChecked;
    // Taking the id out first keeps it from standing there twice: with [7, 3], ticking 7 gives [3,
    // 7] and unticking it gives [3].
    const others = this.selectedPanelsService.selectedPanelIds.filter((id) => id !== panel.id);
    this.selectedPanelsService.selectedPanelIds = isChecked ? [...others, panel.id] : others;
  }
}
