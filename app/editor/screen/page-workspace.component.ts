import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { Button } from 'primeng/button';
import { Tooltip } from 'primeng/tooltip';
import { EditorExitTarget } from '../../core/navigation/editor-exit-target';
import { ScreenShape } from '../../core/platform/browser/screen-shape';
import { areaColorWithoutWhite } from '../../model/boxed-contents/area-palette';
import { EditorSession } from '../editor-session';
import { EditorSaving } from './editor-saving';
import { PageCanvasComponent } from './page-canvas.component';
import { TileColors } from './tile-colors';

/** The canvas, and around it what belongs to the page as a whole. */
@Component({
  selector: 'frontend-page-workspace',
  imports: [Button, PageCanvasComponent, Tooltip],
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

  protected preview(): void {
    void this.saving.save(EditorExitTarget.PagePreview);
  }
}
