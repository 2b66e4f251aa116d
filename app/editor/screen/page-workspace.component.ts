import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { Button } from 'primeng/button';
import { Popover } from 'primeng/popover';
import { Tooltip } from 'primeng/tooltip';
import { EditorExitTarget } from '../../core/navigation/editor-exit-target';
import { ScreenShape } from '../../core/platform/browser/screen-shape';
import { areaColorWithoutWhite } from '../../model/boxed-contents/area-palette';
import { EditorSession } from '../editor-session';
import { PanelColorPickerComponent } from '../panel-settings/panel-color-picker.component';
import { EditorSaving } from './editor-saving';
import { PageCanvasComponent } from './page-canvas.component';
import { PageZonesComponent } from './page-zones.component';
import { TileColors } from './tile-colors';

/** The canvas, and around it what belongs to the page as a whole. */
@Component({
  selector: 'frontend-page-workspace',
  imports: [Button, PageCanvasComponent, PageZonesComponent, PanelColorPickerComponent, Popover, Tooltip],
  templateUrl: './page-workspace.component.html',
  styleUrl: './page-workspace.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PageWorkspaceComponent {
  private readonly saving = inject(EditorSaving);
  protected readonly tileColors = inject(TileColors);
  protected readonly session = inject(EditorSession);
  protected readonly isPortrait = inject(ScreenShape).isPortrait;

  protected readonly areaColor = computed(() => areaColorWithoutWhite(this.session.cellIndex()));
  /** The tile shows its first page in place of what is edited here. */
  protected readonly isReplaced = computed(() => !this.session.pageMode() && !!this.session.settings()?.inheritPageContent);

  protected readonly isDragging = signal(false);

  protected leave({ currentTarget, relatedTarget }: DragEvent): void {
    // On the way from one area to the next, the files are still over the page.
    const isInside = relatedTarget instanceof Node && (currentTarget as Element).contains(relatedTarget);
    if (!isInside) this.isDragging.set(false);
  }

  protected preview(): void {
    void this.saving.save(EditorExitTarget.PagePreview);
  }
}
