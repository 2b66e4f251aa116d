import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IconComponent } from '../icon/icon.component';
import type { MenuEntry } from '../menu-entry';

/** Draws a path. Plain elements only: it works in old browsers, and boards needn't load the control kit for it. */
@Component({
  selector: 'frontend-legacy-breadcrumb',
  imports: [IconComponent],
  templateUrl: './breadcrumb.component.html',
  styleUrl: './breadcrumb.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BreadcrumbComponent {
  /** Shown as a house; its position is 0, like that of the first entry. */
  readonly home = input<MenuEntry>();
  readonly model = input<readonly MenuEntry[]>([]);

  protected choose(originalEvent: Event, index: number, item: MenuEntry): void {
    item.command?.({ originalEvent, index, item });
  }
}
