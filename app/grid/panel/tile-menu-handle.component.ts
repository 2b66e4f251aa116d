import { ChangeDetectionStrategy, Component } from '@angular/core';

/**
 * Opens the menu of the tile on which it lies, for everybody who wouldn't think of a right click. Keyboards have a key for
 * that, and fingers rest on the tile: it is there for the mouse only.
 */
@Component({
  selector: 'frontend-tile-menu-handle',
  template: '<i class="custom-icon-more-horiz"></i>',
  host: { 'aria-hidden': 'true', title: 'Menü', '(click)': 'askForMenu($event)' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TileMenuHandleComponent {
  protected askForMenu(event: MouseEvent): void {
    event.stopPropagation(); // else the tile opens
    const { clientX, clientY } = event;
    event.target!.dispatchEvent(new MouseEvent('contextmenu', { bubbles: true, cancelable: true, clientX, clientY }));
  }
}
