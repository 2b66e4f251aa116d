import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import type { ContextMenu } from 'primeng/contextmenu';
import type { Observable } from 'rxjs';
import type { ContextMenuDeference } from '../../core/boards/context-menu-deference';
import { NavigationService } from '../../core/boards/navigation.service';
import type { ColorConfig } from '../../model/board/color-config';
import type { NameTreeNode } from '../../model/board/name-tree-node';
import type { Panel, PanelAction } from '../../model/board/panel';
import { NavigationMode } from '../../model/options/navigation-mode';
import { NavigationOrigin } from '../../model/options/navigation-origin';
import { SecureSrcDirective } from '../../shell/pictures/secure-src.directive';

/** One tile of a board. */
@Component({
  selector: 'frontend-panel',
  imports: [SecureSrcDirective],
  template: `
    @if (picture(); as address) {
      <img [secureSrc]="address" alt="" />
    }
    <span>{{ panel().name }}</span>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      align-items: center;
      justify-content: center;
      min-height: 0;
      border: 1px solid var(--line);
      border-radius: var(--radius-tile);
      background: var(--surface);
      font-size: var(--font-size-display);
      cursor: pointer;
    }
    img { flex: 1; min-height: 0; object-fit: contain; }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    role: 'button',
    '[style.grid-column]': 'panel().column + 1',
    '[style.grid-row]': 'panel().row + 1',
    '(click)': 'follow()',
    '(keydown.enter)': 'follow()',
  },
})
export class PanelComponent {
  private readonly navigationService = inject(NavigationService);

  readonly panel = input.required<Panel>();
  readonly contextMenu = input<ContextMenu>();
  readonly disabled = input(false);
  readonly origin = input(NavigationOrigin.GRID);
  readonly selectMode = input(false);
  readonly preview = input(false);
  readonly isInEditingSpace = input(false);
  readonly showStatistic = input(false);
  readonly isDeletedPanel = input(false);
  readonly disablePositioning = input(false);
  readonly rowPadding = input(0);
  readonly columnPadding = input(0);
  readonly resizeText$ = input<Observable<unknown>>();
  readonly currentGridId = input<number>();
  readonly colorConfig = input<ColorConfig>();
  readonly isFocused = input(false);
  readonly tinyMode = input(false);
  readonly tree = input<NameTreeNode>();

  readonly panelUpdated = output<void>();
  readonly panelRemoved = output<void>();
  readonly clickedForNavigationID = output<number>();
  readonly clickedForNavigationAction = output<PanelAction>();
  readonly hasTimings = output<void>();
  readonly contextMenuDeference = output<ContextMenuDeference>();

  protected readonly picture = computed(
    () => this.panel().panelContentDescriptors[0]?.layoutContent.cells[0]?.content.pictureContents[0]?.filePath,
  );

  async onKeyboardClick(): Promise<void> {
    this.follow();
  }

  async onMagicClick(): Promise<void> {
    this.follow();
  }

  protected follow(): void {
    const { id, hasPageContent, navigationGridId } = this.panel();
    if (hasPageContent) void this.navigationService.navigateToPanel(id, this.origin());
    else if (navigationGridId) void this.navigationService.navigateToGrid(navigationGridId, NavigationMode.NAVIGATION_PUSH);
  }
}
